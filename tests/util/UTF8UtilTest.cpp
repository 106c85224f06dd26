/*
 * Checks the conversion between UTF-8 and UTF-16 and the counting and trimming of such texts. The
 * cases lie mostly at the edges: limits that fall inside a character, broken bytes, halves of
 * surrogate pairs and missing text.
 */
#include "util/UTF8Util.h"

#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <vector>

namespace zorv {
namespace {

TEST(UTF8UtilTest, CountsWholeCharactersWithinALimit)
{
	// The limit is in bytes and -1 means none. あ takes three, so in "aあb" a limit of 3 ends inside
	// it and counts 1, while 4 reaches its end and counts 2.
	const struct {
		const char* text;
		int limit, count;
	} cases[] = {
	    {"aあb", -1, 3}, {"aあb", 5, 3},      {"aあb", 10, 3}, {"aあb", 3, 1},       {"aあb", 4, 2},
	    {"aあb", 0, 0},  {"\x80\xFE", -1, 2}, {nullptr, 5, 0}, {"a\xE3\x81", -1, 2},
	};
	for (const auto& c : cases)
		EXPECT_EQ(UTF8Util::strlenWithUTF8(c.text, c.limit), c.count) << c.limit;
}

TEST(UTF8UtilTest, ReadsNothingBehindTheLimit)
{
	const std::vector<char> bytes = {'a', '\xE3', '\x81', '\x82', '\xE3'}; // no zero follows
	int count = 0;
	const auto units = UTF8Util::convertUTF8ToUTF16(bytes.data(), int(bytes.size()), &count);
	// The last byte announces two more that lie behind the limit, so it is dropped and not
	// completed from there.
	EXPECT_EQ(count, 2);
	EXPECT_EQ(UTF8Util::createVectorWithUTF16String(units.get()), (UTF8Util::WideString{'a', 0x3042}));
}

TEST(UTF8UtilTest, DecodesToSixteenBits)
{
	// The character is U+1F600; only its lower 16 bits remain.
	EXPECT_EQ(UTF8Util::_convertUTF8CodeToU16Code("😀"), 0xF600);
	// The literal is split because "\xE3A" would be read as a single escape.
	EXPECT_EQ(UTF8Util::_convertUTF8CodeToU16Code("\xE3"
	                                              "A"),
	          0xFFFF);
	const engine::LogCatcher log;
	EXPECT_EQ(UTF8Util::_convertUTF8CodeToU16Code(nullptr), 0xFFFF);
	EXPECT_TRUE(log.has("Illigal Argument, str is NULL"));
}

TEST(UTF8UtilTest, EncodesPairsAsOneCharacter)
{
	const UTF8Util::Unit pair[] = {0xD83D, 0xDE00, 0}, alone[] = {'a', 0xDC00, 0}, cut[] = {0xD83D, 0};
	int read = 0, written = 0;
	EXPECT_STREQ(UTF8Util::convertUTF16ToUTF8(pair, -1, &read, &written).get(), "😀");
	// Two units make one character of four bytes; the closing zero is not counted.
	EXPECT_EQ(read, 2);
	EXPECT_EQ(written, 4);

	const engine::LogCatcher log;
	// Three broken texts, one message each: a low half alone, a high half at the end, and a pair
	// cut by the limit of 1.
	EXPECT_EQ(UTF8Util::_getUtf16ByteSizeWithUTF8(alone), 0);
	EXPECT_EQ(UTF8Util::convertUTF16ToUTF8(cut), nullptr);
	EXPECT_EQ(UTF8Util::convertUTF16ToUTF8(pair, 1), nullptr);
	EXPECT_EQ(log.count("Illigal Argument, str is not utf16!"), 3);
}

TEST(UTF8UtilTest, TrimsTheEnd)
{
	UTF8Util::WideString text = {'a', 0x3000, ' '};
	// The wide space at index 1 is not ' ', so the search stops there; trimming removes both
	// kinds.
	EXPECT_EQ(UTF8Util::findLastNotChar(text, ' '), 1);
	UTF8Util::trimWideString(&text);
	EXPECT_EQ(text, UTF8Util::WideString{'a'});
	// The index is the length to keep: 1 changes nothing here, 0 empties the text.
	UTF8Util::_trimUTF8WithIndex(&text, 1);
	EXPECT_EQ(text.size(), 1u);
	UTF8Util::_trimUTF8WithIndex(&text, 0);
	EXPECT_EQ(UTF8Util::findLastNotChar(text, ' '), -1);
}

} // namespace
} // namespace zorv
