/*
 * Checks how values are read from a server's reply, and the small helpers for digits, lines and
 * screen points beside it. A reply is a tree of dictionaries and arrays, and a getter follows a
 * path of keys through it and converts what it finds. Missing or unsuitable values give 0, null or
 * no value instead of failing, and the tests pin down which. The screen tests work with a usable
 * area of 640 by 960.
 */
#include "util/comController.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

/// {pc: {level: 2.9, name: "焔政", gift: null, items: [7, "12abc"]}, flag: true}
Ref<Dictionary> makeReply()
{
	const Ref<Dictionary> player = Dictionary::create(), reply = Dictionary::create();
	player->set("level", 2.9);
	player->set("name", "焔政");
	player->set("gift", Null::create());
	player->set("items", Array::create({Integer::create(7), Text::create("12abc")}));
	reply->set("pc", player);
	reply->set("flag", true);
	return reply;
}

TEST(comControllerTest, WalksAPathOfKeys)
{
	const Ref<Dictionary> reply = makeReply();
	// The level is 2.9; the fraction is dropped.
	EXPECT_EQ(comController::getDictParamInt(reply, "pc", "level"), 2);
	EXPECT_EQ(comController::getDictParamString(reply, "pc", "name"), "焔政");
	EXPECT_EQ(comController::getDictParamArray(reply, "pc", "items")->size(), 2);
	EXPECT_EQ(comController::getDictParamDict(reply, "pc"), reply->get("pc"));

	const LogCatcher log;
	EXPECT_EQ(comController::getDictParamInt(reply, "pc", "guild", "level"), 0);
	// The walk stops at the first key that is missing, so "level" behind it is not reported as
	// well.
	EXPECT_EQ(log.getLines(), std::vector<std::string>{"not found key (guild)"});
	// "level" is a number and has nothing below it, so the path ends without a value.
	EXPECT_EQ(comController::getDictParamString(reply, "pc", "level", "deeper"), std::nullopt);
	EXPECT_EQ(comController::getDictParamObject(nullptr, "pc"), nullptr);
}

TEST(comControllerTest, GivesNoContainerOfAnotherKind)
{
	const Ref<Dictionary> reply = makeReply();
	// A container is not converted: asking for the wrong kind gives null, as does a null in the
	// reply.
	EXPECT_EQ(comController::getDictParamArray(reply, "pc"), nullptr);
	EXPECT_EQ(comController::getDictParamDict(reply, "pc", "items"), nullptr);
	EXPECT_EQ(comController::getDictParamDict(reply, "pc", "gift"), nullptr);
	EXPECT_EQ(comController::getArrayParamDict(comController::getDictParamArray(reply, "pc", "items"), 0), nullptr);
}

TEST(comControllerTest, ConvertsEveryKindOfValue)
{
	// A text gives the number it begins with, or 0. Fractions are cut towards zero, so -2.9
	// becomes -2. Containers count as 0 and give a fixed phrase as text.
	const struct {
		Ref<Object> value;
		std::int64_t whole;
		double real;
		const char* text;
	} cases[] = {
	    {Text::create("12abc"), 12, 12, "12abc"},
	    {Text::create("abc"), 0, 0, "abc"},
	    {Text::create("3000000000"), 3'000'000'000, 3e9, "3000000000"},
	    {Integer::create(5), 5, 5, "5"},
	    {Double::create(-2.9), -2, -2.9, "-2.900000"},
	    {Float::create(1.5f), 1, 1.5, "1.500000"},
	    {Boolean::create(true), 1, 1, "true"},
	    {Null::create(), 0, 0, "null"},
	    {Array::create(), 0, 0, "an array"},
	    {Dictionary::create(), 0, 0, "a dictionary"},
	};
	for (const auto& c : cases) {
		SCOPED_TRACE(c.text);
		const Ref<Dictionary> record = Dictionary::create();
		record->set("key", c.value);
		const Ref<Array> array = Array::create({c.value});
		// The getters for int stop at the largest int instead of wrapping around: 3000000000 is
		// read as 2147483647, while the long ones give it in full.
		const int whole = int(std::min<std::int64_t>(c.whole, std::numeric_limits<int>::max()));

		// The same value is read from a dictionary, from an array and by itself, and all ways must
		// agree.
		EXPECT_EQ(comController::getDictParamInt(record, "key"), whole);
		EXPECT_EQ(comController::getDictObjectInt(c.value), whole);
		EXPECT_EQ(comController::getArrayParamInt(array, 0), whole);
		EXPECT_EQ(comController::getDictParamLongLongInt(record, "key"), c.whole);
		EXPECT_EQ(comController::getArrayParamLongLongInt(array, 0), c.whole);
		EXPECT_EQ(comController::getDictParamDouble(record, "key"), c.real);
		EXPECT_EQ(comController::getDictParamString(record, "key"), c.text);
		EXPECT_EQ(comController::getDictObjectString(c.value), c.text);
		EXPECT_EQ(comController::getArrayParamString(array, 0), c.text);
	}
}

TEST(comControllerTest, ReadsNothingOutsideAnArray)
{
	const Ref<Array> array = Array::create({Integer::create(7)});
	const LogCatcher log;
	// Just before, just behind and far below the one element.
	for (const int index : {-1, 1, std::numeric_limits<int>::min()}) {
		EXPECT_EQ(comController::getArrayParamInt(array, index), 0);
		EXPECT_EQ(comController::getArrayParamString(array, index), std::nullopt);
		EXPECT_EQ(comController::getArrayParamArray(array, index), nullptr);
	}
	// Unlike a missing key, an index outside the array is not logged.
	EXPECT_TRUE(log.getLines().empty());
	EXPECT_EQ(comController::getDictObjectString(nullptr), "");
}

TEST(comControllerTest, GroupsDigits)
{
	EXPECT_EQ(comController::addComma(0), "0");
	EXPECT_EQ(comController::addComma(999), "999");
	EXPECT_EQ(comController::addComma(1234567), "1,234,567");
	EXPECT_EQ(comController::addComma(-1234), "-1,234");
	// The smallest number has no positive counterpart in 64 bits, so simply dropping its sign
	// would overflow.
	EXPECT_EQ(comController::addComma(std::numeric_limits<std::int64_t>::min()), "-9,223,372,036,854,775,808");
	EXPECT_EQ(comController::addCommaAndPlus(1000), "+1,000");
	// Zero gets no sign.
	EXPECT_EQ(comController::addCommaAndPlus(0), "0");
	EXPECT_EQ(comController::addCommaForDgFont(1000), "1/000");
}

TEST(comControllerTest, BreaksLines)
{
	// The input holds a backslash and an "n" as two characters, which become one line break.
	EXPECT_EQ(comController::replaceKaiGyouString("a\\nb\\n"), "a\nb\n");
	const Ref<Array> lines = comController::getSeparateTextOneLine("a\n\nb\n");
	// Empty lines count, also the one behind the last break: "a", "", "b", "".
	ASSERT_EQ(lines->size(), 4);
	EXPECT_EQ(textOf(lines->get(2)), "b");
	EXPECT_EQ(textOf(lines->get(3)), "");
	EXPECT_EQ(comController::getSeparateTextOneLine("")->size(), 1);
}

TEST(comControllerTest, KnowsTheUsableScreen)
{
	EXPECT_EQ(comController::getUsableScreenSize(), (Size{640, 960}));
	EXPECT_EQ(comController::getUsableScreenOffset(), (Point{0, 0}));
	EXPECT_EQ(comController::getUsableScreenCenter(), (Point{320, 480}));
	// The y axis is turned over: 960 - 100 = 860. x stays.
	EXPECT_EQ(comController::convartScreenPoint({10, 100}, {640, 960}), (Point{10, 860}));
	// Half the width is added and the height is counted from the other edge: 100 + 20 / 2 = 110
	// and 960 - 50 - 40 / 2 = 890.
	EXPECT_EQ(comController::getScreenCoordinatesPointByCartesian({100, 50}, {20, 40}), (Point{110, 890}));
	// The same point, measured from the centre: 110 - 320 = -210 and 890 - 480 = 410.
	EXPECT_EQ(comController::getScreenCoordinatesPointByCartesianCenter({100, 50}, {20, 40}), (Point{-210, 410}));

	// The sizes act as diameters: the circles meet up to a distance of (4 + 6) / 2 = 5, and
	// touching counts. 3 and 4 give exactly 5.
	EXPECT_TRUE(comController::CheckCircleInCircle({0, 0}, {3, 4}, 4, 6));
	EXPECT_FALSE(comController::CheckCircleInCircle({0, 0}, {3, 4.1f}, 4, 6));
	// Distances along y are stretched by the ratio: 5 / 0.5 = 10 just reaches (10 + 10) / 2, and 6
	// / 0.5 = 12 doesn't.
	EXPECT_TRUE(comController::CheckCircleInCircleWithYRatio({0, 0}, {0, 5}, 10, 10, 0.5f));
	EXPECT_FALSE(comController::CheckCircleInCircleWithYRatio({0, 0}, {0, 6}, 10, 10, 0.5f));
	// A ratio of 0 can't be divided by and gives false, even for the same point.
	EXPECT_FALSE(comController::CheckCircleInCircleWithYRatio({0, 0}, {0, 0}, 10, 10, 0));
}

} // namespace
