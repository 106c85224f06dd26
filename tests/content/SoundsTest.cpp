// Scores go in, banks that the game plays come out.
#include "content/maker/sounds/Sounds.h"
#include "content/maker/film/Script.h"
#include "content/maker/sounds/Score.h"

#include <cmath>
#include <gmock/gmock.h>

using namespace content;
using testing::HasSubstr;

namespace {

// Each text is read under the same file name and with one phrase, "theme", so messages can be
// checked for "sounds/music.txt:2:" and notes can use $theme.
std::vector<Piece> readText(const std::string& text)
{
	return readScores(text, "sounds/music.txt", {{"theme", "4-56"}});
}

/// Start, length and half tones above the D in the middle, one after another.
std::string describe(const Piece& piece)
{
	std::string text;
	for (const Piece::Event& event : piece.events) {
		// An octave is 12 half tones and doubles the pitch, and 293.665 Hz is that D. A pitch of
		// 440 gives 12 * log2(1.498), which rounds to 7.
		char one[64];
		std::snprintf(one, sizeof one, "%.1f+%.2g:%g ", event.start, event.note.length,
		              std::round(12 * std::log2(event.note.pitch / 293.665)));
		text += one;
	}
	return text;
}

TEST(ScoreTest, NotesSayWhenAndWhatSounds)
{
	// At tempo 60 with one step to the beat a step lasts one second, so the starts and lengths
	// below can be read as steps.
	const std::string head = "tempo 60; steps 1; scale D yo\n1 test | koto: ";
	struct {
		const char *notes, *sound;
	} const cases[] = {
	    {"1-.3", "0.0+2:0 3.0+1:5 "},
	    {"6'|1,#", "0.0+1:24 1.0+1:-11 "},
	    {"(14)-2", "0.0+2:0 0.0+2:7 2.0+1:2 "},
	    {"{12}-3", "0.0+0.5:0 0.5+1.5:2 2.0+1:5 "},
	    {"[1.]2 5", "0.0+1:0 2.0+1:0 4.0+1:9 "},
	    {"$theme", "0.0+2:7 2.0+1:9 3.0+1:12 "},
	};
	// A dash lengthens what stands before it, so in {12}-3 two notes share the first step and the
	// second goes on to the end of the next: 0.5+1.5. The scale has five tones, so 6 is an octave
	// above 1, and the mark ' adds another: 24.
	for (const auto& one : cases)
		EXPECT_EQ(describe(readText(head + one.notes).at(0)), one.sound) << one.notes;
}

TEST(ScoreTest, DeepDrumsAreTunedToThePiece)
{
	for (const std::string root : {"C", "D", "E", "G", "A"}) {
		const Piece piece = readText("scale " + root + " in\n1 test | koto: 1; odaiko: 9; taiko: 9; clapper: 9").at(0);
		for (const int drum : {1, 2}) {
			// The 120 only keeps the number positive, because % gives negative remainders below
			// zero. A drum 17 half tones under the koto gives 103, and 103 % 12 is 7, the fifth.
			const double halfTones =
			    120 + 12 * std::log2(piece.events.at(drum).note.pitch / piece.events[0].note.pitch);
			EXPECT_NEAR(halfTones, std::round(halfTones), 1e-6) << root;
			EXPECT_THAT(std::lround(halfTones) % 12, testing::AnyOf(0, 7)) << root;
		}
		EXPECT_EQ(piece.events[3].note.pitch, 1250) << "no tone is heard in it";
	}
}

TEST(ScoreTest, SectionsFollowInOrderAndShortPartsRepeatInALoop)
{
	const auto pieces =
	    readText("tempo 60; steps 1\n"
	             "1 song\n loop\n section a\n  koto: 1111\n  taiko: 9.\n section b\n  koto: 2\n order b a\n"
	             "2 call | koto: 12; taiko: 9");
	ASSERT_EQ(pieces.size(), 2u);
	// Section b has one step and a has four. The two steps of the taiko are repeated to fill a,
	// which makes the 1 + 4 + 2 events.
	EXPECT_EQ(pieces[0].length, 5);
	EXPECT_EQ(pieces[0].events.size(), 1u + 4 + 2);
	// Without a loop the shorter taiko sounds once: two notes and one beat.
	EXPECT_EQ(pieces[1].events.size(), 3u);
	EXPECT_FALSE(pieces[1].loops);
}

TEST(ScoreTest, MistakesAreNamedWithFileAndLine)
{
	struct {
		const char *text, *message;
	} const cases[] = {
	    {"1 a\n koto: 12x", "sounds/music.txt:2: what is 'x'?"},
	    {"1 a\n lute: 12", ":2: no instrument 'lute'"},
	    {"1 a\n koto: {12", ":2: '{' without its '}'"},
	    {"1 a\n koto: $thema", ":2: no phrase '$thema'"},
	    {"1 a\n loop\n koto: 123\n bass: 12\n2 b | koto: 1", ":4: 2 steps don't go into the section's 3"},
	    {"1 a\n scale H in", ":2: no tone 'H'"},
	    {"1 a\n koto: 1\n order b", "no section 'b'"},
	};
	for (const auto& one : cases)
		try {
			readText(one.text);
			// Reached only when the mistake was accepted, since a Failure leaves the block before
			// it.
			ADD_FAILURE() << one.text;
		} catch (const Failure& failure) {
			EXPECT_THAT(failure.what(), HasSubstr(one.message));
		}
}

TEST(WaveTest, ComesOutAsLoudAsAskedAndLoopsWithoutASeam)
{
	// Tempo 120 with two steps to the beat makes a step 0.25 s, so eight steps last the 2 s
	// expected below. The taiko has four and comes twice.
	const Piece piece =
	    readText("tempo 120; steps 2; loop\n1 a | koto: 1346 8643; strings: (14)-------; taiko: 9...").at(0);
	const Wave wave = render(piece, 2, -20);
	EXPECT_EQ(wave.getLength(), std::size_t(soundRate * 2));
	EXPECT_NEAR(getLoudness(wave, true), -20, 0.5);
	float largest = 0, peak = 0;
	for (std::size_t i = 1; i < wave.getLength(); ++i) {
		largest = std::max(largest, std::abs(wave.left[i] - wave.left[i - 1]));
		peak = std::max(peak, std::abs(wave.left[i]));
	}
	// The step from the last sample back to the first may be no bigger than the biggest one inside
	// the wave, or the loop would click.
	EXPECT_LE(std::abs(wave.left.front() - wave.left.back()), largest);
	EXPECT_LT(peak, 1);
}

TEST(ScriptTest, ReadsShotsAndNamesMistakes)
{
	const Script script = readScript("tempo 90\nshot 4\n hill x 10>-20 zoom 2 at 1\nshot 2\n sea dash\n", "film.txt");
	ASSERT_EQ(script.shots.size(), 2u);
	EXPECT_EQ(script.shots[1].start, 4);
	EXPECT_TRUE(script.shots[1].layers[0].dashes);
	const Layer& hill = script.shots[0].layers[0];
	// Half way from 10 to -20 is 10 - 15 = -5.
	EXPECT_EQ(hill.x.at(0.5), -5);
	EXPECT_EQ(hill.zoom.at(1), 2);
	EXPECT_EQ(hill.start, 1);
	// One mistake each: a layer before any shot, an unknown word, a shot without length and a
	// missing number.
	for (const char* text : {"hill x 1", "shot 2\n hill z 1", "shot 0", "shot 2\n hill x"})
		EXPECT_THROW(readScript(text, "film.txt"), Failure) << text;
}

} // namespace
