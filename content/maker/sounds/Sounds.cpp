/*
 * Plans a sound bank for each piece of the four scores, and for each score a list of the bank
 * names in order. addSounds reads the scores itself, while rendering and encoding stand in the
 * functions it gives to the plan, where makeBank does them. renderPiece reads in the same way but
 * returns the samples, and it also knows the film's music, for which no bank is planned.
 */
#include "content/maker/sounds/Sounds.h"

#include "content/maker/sounds/Score.h"
#include "sound/tools/BankWriter.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <iterator>

namespace content {

namespace {

const char* const phraseFile = "sounds/phrases.txt";

struct Kind {
	const char *score, *list, *pattern;
	int channels;
	double loudness;
	double quality; ///< of Vorbis
};

const Kind kinds[] = {
    {"music", "bgmlist", "B%03d.akb", 2, -20, 3},
    {"effects", "selist", "S%03d.akb", 1, -18, 3},
    {"jingles", "jinglelist", "J%03d.akb", 2, -17, 3},
    {"voices", "voicelist", "V%03d.akb", 1, -17, 3},
};

/// What is shorter, in seconds, stays plain samples: it has no header worth its size, and counters repeat without a
/// seam.
constexpr double longestPlain = 0.75;

/// The music of the movie stands beside its pictures.
const Kind film{"film", "", "", 2, -18, 0};

std::vector<Piece> readKind(const fs::path& sources, const Kind& kind)
{
	// Compared by address, so film itself must be passed, not a copy of it.
	const std::string path = &kind == &film ? "film/music.txt" : "sounds/" + std::string(kind.score) + ".txt";
	return readScores(read(sources / path), path, readPhrases(read(sources / phraseFile), phraseFile));
}

std::string makeBank(const Piece& piece, const Kind& kind)
{
	const Wave wave = render(piece, kind.channels, kind.loudness);
	const bool isPlain = double(wave.getLength()) < longestPlain * soundRate;
	auto material = bankWriter::readAudioFile(isPlain ? toWav(wave) : toOgg(wave, kind.quality));
	if (!material)
		throw Failure(std::string(kind.score) + " " + std::to_string(piece.number) + ": no sound came out");
	// The loop spans all frames as they were read back from the encoded sound; render has already
	// laid the ringing end over the start.
	if (piece.loops)
		bankWriter::setLoop(*material, 0, material->frames);
	return bankWriter::writeBank({.materials = {*material}});
}

} // namespace

void addSounds(Plan& plan)
{
	const std::string folder = "served/gamesoundlist/";
	for (const Kind& kind : kinds) {
		std::string list;
		int number = 0;
		for (const Piece& piece : readKind(plan.getSources(), kind)) {
			const std::string name = engine::format(kind.pattern, piece.number);
			// Numbers must run 1, 2, 3 without a gap. A second 2 is refused as well, since 3 is
			// expected by then.
			if (piece.number != ++number)
				throw Failure("sounds/" + std::string(kind.score) + ".txt: " + std::to_string(number) +
				              " is missing: a piece's number is its place");
			list += name + "\n";
			// The function gets its own copies of the piece and the path, which end with the loop.
			// A reference is enough for kind, which lies in a static array.
			plan.add(
			    {kind.score + (" " + std::to_string(piece.number)),
			     {"maker/sounds"},
			     piece.text,
			     [piece, &kind, path = folder + name](Output& output) { output.write(path, makeBank(piece, kind)); }});
		}
		plan.add(
		    {kind.list, {}, list, [path = folder + kind.list, list](Output& output) { output.write(path, list); }});
	}
}

Wave renderPiece(const fs::path& sources, const std::string& score, int number)
{
	const Kind* kind =
	    std::find_if(std::begin(kinds), std::end(kinds), [&](const Kind& one) { return score == one.score; });
	if (kind == std::end(kinds)) {
		if (score != film.score)
			throw Failure("no scores '" + score + "'");
		kind = &film;
	}
	for (const Piece& piece : readKind(sources, *kind))
		if (piece.number == number)
			return render(piece, kind->channels, kind->loudness);
	throw Failure("no " + score + " " + std::to_string(number));
}

} // namespace content
