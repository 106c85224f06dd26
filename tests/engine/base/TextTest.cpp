/*
 * Tests number parsing, formatting, text splitting, UTF-8 conversion and the log, largely through
 * tables of input and expected result. Bad input has a defined outcome throughout: numbers
 * saturate or become 0, broken bytes become marker values, and control codes are written out in
 * hex. The locale is changed for one test and put back. Log catchers can be nested, and lines
 * written while both exist reach the inner and the outer one.
 */
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Utf8.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <clocale>
#include <limits>
#include <thread>

using namespace engine;
using testing::ElementsAre;

TEST(Strings, ParseTheLeadingNumber)
{
	const double huge = std::numeric_limits<double>::max();
	const struct {
		const char* text;
		// Parsing stops at the first character that does not fit: "1e3" is 1 as a whole number but
		// 1000 as a real one, and "0x10" is the 0 before the x.
		std::int64_t whole;
		double real;
	} cases[] = {
	    {"", 0, 0},
	    {"abc", 0, 0},
	    {"12abc", 12, 12},
	    {" \t\n+7", 7, 7},
	    {"-7.25", -7, -7.25},
	    {"+-7", 0, 0},
	    {"- 7", 0, 0},
	    {".5", 0, 0.5},
	    {"1,5", 1, 1},
	    {"1e3", 1, 1000},
	    {"nan", 0, 0},
	    {"inf", 0, 0},
	    {"-infinity", 0, 0},
	    {"0x10", 0, 0},
	    {"99999999999999999999", INT64_MAX, 1e20},
	    {"-99999999999999999999", INT64_MIN, -1e20},
	    {"1e999 2e-5", 1, huge},
	    {"-1e999", -1, -huge},
	    {"1e-999", 1, 0},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(each.text);
		EXPECT_EQ(parseInt64(each.text), each.whole);
		// The same text saturates again at 32 bits: twenty nines give INT64_MAX above and
		// INT32_MAX here.
		EXPECT_EQ(parseInt(each.text), int(std::clamp<std::int64_t>(each.whole, INT32_MIN, INT32_MAX)));
		EXPECT_EQ(parseDouble(each.text), each.real);
	}
	// The view ends after two characters and has no terminator there; reading on would give 1234.
	EXPECT_EQ(parseInt(std::string_view("1234", 2)), 12);
	// 400 zeros after the point make about 1e-401, too small for a double.
	EXPECT_EQ(parseDouble(format("0.%0400d1", 0)), 0);
	EXPECT_EQ(parseDouble(std::string(400, '1')), huge);
}

TEST(Strings, NumbersLookAlikeInEveryLocale)
{
	// Copied, because the next setlocale call may overwrite the text this points to.
	const std::string before = std::setlocale(LC_ALL, nullptr);
	const char* const comma = std::setlocale(LC_ALL, "de_DE.UTF-8"); // where the machine has it
	// The width counts bytes: the letter takes three of the nine, which leaves six spaces.
	EXPECT_EQ(format("%f|%02d|%9s|%ld|%s", 1.5, 7, "あ", -5L, ""), "1.500000|07|      あ|-5|");
	EXPECT_EQ(parseDouble("1.5"), 1.5);
	if (comma) {
		EXPECT_STREQ(std::localeconv()->decimal_point, ","); // the program's own locale is back
	}
	std::setlocale(LC_ALL, before.c_str());
	EXPECT_EQ(format("%s", std::string(5000, 'x').c_str()).size(), 5000u);
}

TEST(Strings, SplitTrimReplace)
{
	EXPECT_THAT(split("a,b,,c,", ","), ElementsAre("a", "b", "", "c", ""));
	EXPECT_THAT(split("", ","), ElementsAre(""));
	EXPECT_THAT(split("a,b", ""), ElementsAre("a,b"));
	EXPECT_THAT(split("a--b-c", "--"), ElementsAre("a", "b-c"));
	EXPECT_EQ(trim(" \t a b\r\n"), "a b");
	EXPECT_EQ(trim(" \n"), "");
	EXPECT_EQ(replaceAll("a\\nb\\n", "\\n", "\n"), "a\nb\n");
	// Text that was put in is not searched again, or this would never end.
	EXPECT_EQ(replaceAll("aaa", "a", "aa"), "aaaaaa");
	EXPECT_EQ(replaceAll("aaa", "", "x"), "aaa");
}

TEST(Utf8, CountsCutsAndDecodes)
{
	const struct {
		std::string text;
		// One unit for each character, with 0xFFFF for bytes that form none. The lead byte \xE3
		// claims three bytes, so it swallows A and B and leaves only C.
		std::vector<std::uint16_t> units;
	} cases[] = {
	    {"", {}},
	    {"aあb", {'a', 0x3042, 'b'}},
	    {"\U0001F600!", {0xF600, '!'}},             // keeps the low 16 bits
	    {"\x81\xFE\xFF", {0xFFFF, 0xFFFF, 0xFFFF}}, // stray bytes count one each
	    {"\xE3"
	     "ABC",
	     {0xFFFF, 'C'}},              // the first byte alone gives the length
	    {"a\xE3\x81", {'a', 0xFFFF}}, // cut inside a character
	    {"a\xF0", {'a', 0xFFFF}},
	    {"\xFD\xBF\xBF\xBF\xBF\xBF", {0xFFFF}}, // the old six-byte form
	    {std::string("a\0b", 3), {'a', 0, 'b'}},
	};
	for (const auto& each : cases) {
		SCOPED_TRACE(testing::PrintToString(each.text));
		EXPECT_EQ(utf8::toUtf16(each.text), each.units);
		EXPECT_EQ(utf8::count(each.text), int(each.units.size()));
		// Cutting out everything returns the bytes unchanged, even ill-formed ones.
		EXPECT_EQ(utf8::cut(each.text, 0, 100), each.text);
	}
	EXPECT_EQ(utf8::cut("aあbい", 1, 2), "あb");
	EXPECT_EQ(utf8::cut("aあ", 5, 2), "");
	EXPECT_EQ(utf8::cut("aあ", -1, -1), "");
	EXPECT_EQ(utf8::cut("xa\xE3\x81", 2, 1), "\xE3\x81");

	const std::size_t limits[] = {0, 1, 3, 4, 5, 10};
	// The text has 1 + 3 + 1 bytes. Three bytes hold only the "a", as a character counts only when
	// it fits whole.
	const int within[] = {0, 1, 1, 2, 3, 3};
	for (int i = 0; i < 6; ++i)
		EXPECT_EQ(utf8::countWithin("aあb", limits[i]), within[i]);

	EXPECT_EQ(utf8::decodeFull("\U0001F600"), U'\U0001F600');
	// Unlike the 16-bit conversion, this reports broken input as U+FFFD.
	EXPECT_EQ(utf8::decodeFull("\xE3\x81"), 0xFFFDu);
	EXPECT_EQ(utf8::decodeFull("\xED\xA0\x80"), 0xFFFDu); // a surrogate
}

TEST(Utf8, EncodesPairsAndOldForms)
{
	const std::uint16_t smile[] = {'a', 0xD83D, 0xDE00};
	EXPECT_EQ(utf8::fromUtf16(smile, 3), "a\U0001F600");
	EXPECT_EQ(utf8::getSizeOfUtf16(smile, 3), 5u);
	// A low half alone, a high half before a letter and a high half at the end. One such error
	// discards the whole text, including the valid 'a'.
	const std::uint16_t broken[][2] = {{0xDC00, 'a'}, {0xD800, 'a'}, {'a', 0xD800}};
	for (const auto& units : broken) {
		EXPECT_EQ(utf8::getSizeOfUtf16(units, 2), 0u);
		EXPECT_EQ(utf8::fromUtf16(units, 2), "");
	}
	const std::pair<char32_t, std::size_t> lengths[] = {
	    {0x7F, 1},     {0x80, 2},      {0x7FF, 2},      {0x800, 3},      {0xFFFF, 3},    {0x10000, 4},
	    {0x200000, 5}, {0x4000000, 6}, {0x7FFFFFFE, 6}, {0x7FFFFFFF, 0}, {0xFFFFFFFF, 0}};
	for (const auto& [character, length] : lengths) {
		std::string text;
		utf8::append(text, character);
		EXPECT_EQ(text.size(), length);
		// Without a buffer, encode only measures. Zero means that the value cannot be encoded,
		// which begins at 0x7FFFFFFF.
		EXPECT_EQ(utf8::encode(character, nullptr), length);
		if (length > 0) {
			// decode keeps the low 16 bits, so 0x10000 comes back as 0.
			EXPECT_EQ(utf8::decode(text), std::uint16_t(character));
		}
	}
}

TEST(Utf8, WideTexts)
{
	std::vector<std::uint16_t> text{'a', 0x3000, 0x20};
	// The result is an index: 0x3000 at 1 is the last unit that differs from 0x20. trimEnd goes
	// further and also drops the wide space.
	EXPECT_EQ(utf8::findLastNot(text, 0x20), 1);
	utf8::trimEnd(text);
	EXPECT_THAT(text, ElementsAre('a'));
	text = {0x20, 0x2003};
	utf8::trimEnd(text);
	EXPECT_TRUE(text.empty());
	EXPECT_EQ(utf8::findLastNot(text, 'a'), -1);
	EXPECT_TRUE(utf8::isValid(U'あ'));
	// A surrogate, three noncharacters and the first value past the end of Unicode.
	for (const char32_t none : {0xD800u, 0xFDD0u, 0xFFFFu, 0x1FFFEu, 0x110000u})
		EXPECT_FALSE(utf8::isValid(none));
}

TEST(Log, KeepsControlCodesFromTheTerminal)
{
	// Tabs and whole letters pass unchanged. \xC2\x9B is well-formed UTF-8, but for a control code
	// that can start a terminal command, so it is escaped too.
	const std::pair<std::string, const char*> cases[] = {
	    {"赤嶺\t焔政 😀", "赤嶺\t焔政 😀"},
	    {"a\nerror: b", "a\n  error: b"}, // no line of its own
	    {"\x1B[2J\r\x7F\a", "\\x1B[2J\\x0D\\x7F\\x07"},
	    {"\xC2\x9B"
	     "2J",
	     "\\xC2\\x9B2J"},
	    {"\x9B"
	     "2J",
	     "\\x9B2J"},
	    {"\xC0\x9B \xE3\x1B[2J", "\\xC0\\x9B \\xE3\\x1B\\x5B2J"}, // hidden in ill-formed letters
	    {"cut \xE3\x81", "cut \\xE3\\x81"},
	};
	for (const auto& [text, shown] : cases) {
		testing::internal::CaptureStderr();
		LOG_ERROR("%s", text.c_str());
		EXPECT_EQ(testing::internal::GetCapturedStderr(), std::string("error: ") + shown + "\n");
	}
}

TEST(Log, CatchesLinesOfAllLevelsAndThreads)
{
	const char* const volatile none = nullptr; // unknown to the compiler, which would warn
	int asked = 0;
	{
		const LogCatcher outer;
		// While a catcher exists, debug lines are on and their arguments are evaluated, so asked
		// becomes 1.
		LOG_DEBUG("赤嶺 %s %d", none, ++asked);
		{
			const LogCatcher inner;
			LOG_WARNING("inner");
			log::writeOnce(LogLevel::info, "once %d", 1);
			log::writeOnce(LogLevel::info, "once %d", 1);
			// Repeats are recognised by the finished text, so the new number makes this a second
			// line.
			log::writeOnce(LogLevel::info, "once %d", 2);
			EXPECT_EQ(inner.count("once"), 2);
			EXPECT_FALSE(inner.has("赤嶺"));
		}
		std::vector<std::thread> threads;
		for (int i = 0; i < 4; ++i)
			threads.emplace_back([] {
				for (int line = 0; line < 100; ++line)
					LOG_INFO("line %d of a thread", line);
			});
		for (std::thread& thread : threads)
			thread.join();
		EXPECT_EQ(outer.getLines().front(), "赤嶺 (null) 1");
		// 4 threads with 100 lines each: none is lost when they write at once.
		EXPECT_EQ(outer.count("of a thread"), 400);
		EXPECT_TRUE(outer.has("inner"));
	}
	LOG_DEBUG("off: its arguments are not evaluated %d", ++asked);
	EXPECT_EQ(asked, 1);
}
