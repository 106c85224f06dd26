/*
 * Checks how texts are measured, broken into lines, shared and drawn. Many tests need no screen:
 * they set a text and compare its size, counting on a full-width character being as wide as the
 * font size, 20 by default. The others draw on a hidden screen and look for ink in the capture.
 * Settings and drawn letters are shared between tests, so some of these pick sizes or characters
 * of their own or purge first.
 */
#include "Pictures.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Typeset.h"

using namespace engine;

namespace {

Size measure(std::string_view text, TextStyle style = {})
{
	return Typeset::create(text, style)->getSize();
}

/// The columns and rows that a drawn text takes of the screen; the canvas stands at `at`.
Rect findInk(const Image& image)
{
	// The limits start the wrong way round, so that the first pixel with ink sets all four.
	int left = 640, right = 0, top = 960, bottom = 0;
	for (int y = 0; y < 960; ++y)
		for (int x = 0; x < 640; ++x)
			if (image.at(x, y) != black) {
				left = std::min(left, x), right = std::max(right, x + 1);
				top = std::min(top, y), bottom = std::max(bottom, y + 1);
			}
	// Rows of the capture count downward but the canvas counts upward, so the last inked row gives
	// the lower edge.
	return {float(left), float(960 - bottom), float(right - left), float(bottom - top)};
}

} // namespace

TEST(Typeset, SizeFollowsTheText)
{
	const float line = getLineHeight("", 20);
	EXPECT_EQ(line, getLineHeight("no such font", 20));
	EXPECT_EQ(measure("戦国"), (Size{40, line}));
	EXPECT_EQ(measure("戦国\n武"), (Size{40, 2 * line}));
	// A break at the very end still opens a line, which makes three.
	EXPECT_EQ(measure("a\n\n").height, 3 * line);
	EXPECT_EQ(measure("").height, line);
	// The height must not depend on which characters a line holds, or lines would jump as a text
	// changes.
	EXPECT_EQ(measure("A").height, measure("漢字😀").height);
	EXPECT_EQ(measure("戦国", {.size = 40}).width, 80);
	// A zero in the box leaves that direction to the text.
	EXPECT_EQ(measure("戦国", {.box = {300, 0}}), (Size{300, line}));
	EXPECT_EQ(measure("戦国", {.box = {300, 200}}), (Size{300, 200}));
	for (const float odd : {0.f, -5.f, 1e9f, std::numeric_limits<float>::quiet_NaN()})
		EXPECT_GT(measure("戦国", {.size = odd}).width, 0) << odd;
}

TEST(Typeset, SignsOfSeveralCharactersAreOne)
{
	for (const char* sign : {"🇯🇵", "1️⃣", "1⃣", "👍🏽", "👨‍👩‍👧", "か\u3099"})
		EXPECT_EQ(measure(sign).width, 20) << sign;
	// Regional letters pair up from the left: four of them are two flags, and a single one still
	// takes the room of one sign.
	EXPECT_EQ(measure("🇯🇵🇫🇷").width, 40);
	EXPECT_EQ(measure("🇯").width, 20);

	std::string endless = "👍";
	for (int i = 0; i < 1000; ++i)
		endless += "\u200D👍";
	// Joined without limit, these 1,001 thumbs would be one sign 20 wide. The chain has to be
	// split somewhere.
	EXPECT_GT(measure(endless).width, 1000);
}

TEST(Typeset, LettersHaveABudgetTogether)
{
	Screen::Options options;
	options.hidden = options.software = true;
	const auto screen = Screen::open(options);
	const auto countSeen = [&](int first) {
		std::string text;
		// Writes the code as three bytes of UTF-8, which holds from 0x800 to 0xFFFF: 0x5000
		// becomes E5 80 80.
		for (int code = first; code < first + 800; ++code)
			text += {char(0xE0 | code >> 12), char(0x80 | (code >> 6 & 0x3F)), char(0x80 | (code & 0x3F))};
		// 6400 units hold 32 letters of 200, so 800 letters make 25 lines. Drawn at a tenth, each
		// letter takes 20 pixels and a line fills the 640 of the screen.
		const Ref<Typeset> typeset = Typeset::create(text, {.size = 200, .box = {6400, 0}});
		Canvas& canvas = screen->begin();
		canvas.setTransform({0.1f, 0, 0, 0.1f, 0, 0});
		typeset->draw(canvas, {255, 255, 255}, 255);
		screen->end();
		const Image image = screen->capture();
		int seen = 0;
		for (int i = 0; i < 800; ++i) {
			// The 25 lines of 24 pixels stand on the lower edge and so begin at row 360. Letter 33
			// is the second of the second line, at column 20 and row 384.
			const Image letter = image.cut(i % 32 * 20, 960 - 25 * 24 + i / 32 * 24, 20, 24);
			const Image::Pixel* const pixels = letter.getRow(0);
			seen += std::any_of(pixels, pixels + 20 * 24, [](Image::Pixel pixel) { return pixel.r > 60; });
		}
		return seen;
	};
	const LogCatcher log;
	const int seen = countSeen(0x5000);
	EXPECT_GT(seen, 300);
	EXPECT_LT(seen, 800);
	// Hundreds of letters may be missing, but they are reported once.
	EXPECT_EQ(log.getLines().size(), 1u);
	mainThread::run();
	// This range shares no letter with the first, which ends at 0x531F, so these letters need room
	// of their own.
	EXPECT_GT(countSeen(0x6000), 300); // the others have made room
}

TEST(Typeset, ALetterThatFoundNoRoomComesLater)
{
	Screen::Options options;
	options.hidden = options.software = true;
	const auto screen = Screen::open(options);
	// No other test here asks for this size, so the letter can't have been drawn already.
	const Ref<Typeset> typeset = Typeset::create("龍", {.size = 61});
	const auto isSeen = [&] {
		typeset->draw(screen->begin(), {255, 255, 255}, 255);
		screen->end();
		const Image image = screen->capture();
		const Image::Pixel* const pixels = image.getRow(0);
		return std::any_of(pixels, pixels + image.getWidth() * image.getHeight(),
		                   [](Image::Pixel pixel) { return pixel.r > 60; });
	};
	purgeTypesets(); // or those of other tests would make room
	const LogCatcher log;
	std::vector<Ref<Texture>> held;
	// Takes the largest pictures that still fit and halves the side at each refusal. When the loop
	// ends, not even 8 by 8 pixels found room.
	for (int side = 4096; side > 4;)
		if (const Ref<Texture> texture = Texture::create(Image(side, side)))
			held.push_back(texture);
		else
			side /= 2;
	EXPECT_FALSE(isSeen());
	held.clear();
	// The same setting is drawn again, so it must not remember that its letter failed.
	EXPECT_TRUE(isSeen());
}

TEST(Typeset, ACutCharacterIsLeftOut)
{
	const std::string text = "戦😀";
	// The first character has three bytes and the second four. Lengths 3 to 6 leave none to three
	// bytes of the second, and none of them may take up width.
	for (std::size_t length = 3; length < text.size(); ++length)
		EXPECT_EQ(measure(std::string(text, 0, length)).width, 20) << length;
	EXPECT_EQ(measure("\xFF\x80戦\r").width, 20);
}

TEST(Typeset, LinesBreakWhereReadersExpectIt)
{
	const struct {
		const char* text;
		float width;
		int lines;
	} cases[] = {
	    {"戦国武将", 80, 1},                         // exactly fits
	    {"戦国武将", 79, 2},     {"戦国武将", 5, 4}, // never less than one
	    {"戦国武将。", 80, 2},                       // the full stop takes 将 with it
	    {"戦国「武将」", 60, 3},                     // 戦国 / 「武 / 将」
	    {"戦国武将  ", 80, 1},                       // blanks hang over the edge
	    {"戦国\n武将", 80, 2},   {"iiii iiii", 40, 2},
	    {"WWWWWWWWWWWW", 60, 4}, // a word that is too long breaks all the same
	};
	for (const auto& each : cases) {
		const Ref<Typeset> typeset = Typeset::create(each.text, {.box = {each.width, 0}});
		// How many W fit into 60 depends on the font, so the count is a lower bound.
		if (std::string_view(each.text).starts_with("WW"))
			EXPECT_GE(typeset->getLineCount(), each.lines) << each.text;
		else
			EXPECT_EQ(typeset->getLineCount(), each.lines) << each.text << ' ' << each.width;
		EXPECT_EQ(typeset->getSize().height, getLineHeight("", 20) * float(typeset->getLineCount()));
	}
}

TEST(Typeset, EqualTextsShareOneSetting)
{
	const Ref<Typeset> first = Typeset::create("同じ文", {});
	EXPECT_EQ(Typeset::create("同じ文", {}), first);
	EXPECT_NE(Typeset::create("同じ文", {.size = 21}), first);
	EXPECT_NE(Typeset::create("同じ文", {.align = Align::right}), first);
	purgeTypesets();
	// The purge spares what is still held, and equal texts go on sharing it.
	EXPECT_EQ(Typeset::create("同じ文", {}), first);
}

TEST(Typeset, StandsInItsBoxAndOnWholePixels)
{
	Screen::Options options;
	options.hidden = true;
	const auto screen = Screen::open(options);
	const auto draw = [&](const TextStyle& style, Point at) {
		Canvas& canvas = screen->begin();
		canvas.setTransform({1, 0, 0, 1, at.x, at.y});
		Typeset::create("国国", style)->draw(canvas, {255, 255, 255}, 255);
		screen->end();
		return screen->capture();
	};
	// The box reaches from 100 to 300 both ways and the text is 40 wide and 24 high. At the left
	// its middle is 100 + 20 = 120, at the top 300 - 12 = 288.
	const struct {
		Align align;
		VerticalAlign verticalAlign;
		Point middle;
	} cases[] = {
	    {Align::left, VerticalAlign::top, {120, 288}},
	    {Align::center, VerticalAlign::middle, {200, 200}},
	    {Align::right, VerticalAlign::bottom, {280, 112}},
	};
	for (const auto& each : cases) {
		const Rect ink =
		    findInk(draw({.box = {200, 200}, .align = each.align, .verticalAlign = each.verticalAlign}, {100, 100}));
		EXPECT_NEAR(ink.getCenter().x, each.middle.x, 2);
		EXPECT_NEAR(ink.getCenter().y, each.middle.y, 2);
		EXPECT_NEAR(ink.height, 18, 2);
	}

	// Between two pixels a text isn't smeared: it looks exactly as it does on them.
	const Image sharp = draw({}, {100, 100}), moved = draw({}, {100.3f, 99.7f});
	// 100.3 and 99.7 both round to 100, so the pixels have to be equal, not merely similar.
	EXPECT_TRUE(std::equal(sharp.getRow(0), sharp.getRow(959), moved.getRow(0)));
}
