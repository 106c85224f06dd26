/*
 * Checks the helpers of AppUtil and the parser PicoJson: numbers and dates, cutting and measuring
 * of texts, sorting, copying and printing of object trees, JSON, and files on a device. Most tests
 * compare a result with one written out by hand. For sorting, records are parsed from JSON and
 * their names are joined into one word, so that an order can be read at a glance. Trees are
 * compared by the text that print makes of them. The tests at the end use the DeviceTest fixture,
 * because they need an account and folders.
 */
#include "util/AppUtil.h"

#include "engine/scene/Node.h"
#include "engine/storage/Files.h"
#include "tests/device/DeviceTest.h"
#include "tests/engine/base/TimeZone.h"
#include "util/PicoJson.h"
#include "util/utf8_string.h"

namespace {

TEST(AppUtilTest, CountsFramesAndSteps)
{
	// There are 30 frames to a second, and a part of a frame is dropped: 0.99 * 30 = 29.7 gives
	// 29.
	EXPECT_EQ(AppUtil::secondToFrame(0.99f), 29);
	EXPECT_EQ(AppUtil::frameToSecond(45), 1.5f);
	EXPECT_FLOAT_EQ(AppUtil::radianToDegree(AppUtil::degreeToRadian(30)), 30);

	// From 0 to 100, at step 5 of 10. Kind 0 is a straight line and gives 50.
	EXPECT_EQ(AppUtil::calcPosNum(0, 100, 5, 10, 0), 50);
	// Kind 1 starts slowly: 100 * (1 - cos 45°) = 29.289.
	EXPECT_FLOAT_EQ(AppUtil::calcPosNum(0, 100, 5, 10, 1), 29.289322f);
	// Kind 2 starts fast: 100 * sin 45° = 70.711.
	EXPECT_FLOAT_EQ(AppUtil::calcPosNum(0, 100, 5, 10, 2), 70.710678f);
	// A step behind the last stays at the end, and a length of 0 gives the end too instead of
	// dividing by it.
	EXPECT_EQ(AppUtil::calcPosNum(0, 100, 20, 10, 0), 100);
	EXPECT_EQ(AppUtil::calcPosNum(0, 100, 1, 0, 1), 100);
	// An unknown kind gives 0.
	EXPECT_EQ(AppUtil::calcPosNum(0, 100, 5, 10, 3), 0);
}

TEST(AppUtilTest, WritesDates)
{
	// The dates are written in local time. In UTC this moment is still Saturday the 8th, 23:05, so
	// without the zone both day and weekday would differ.
	const TimeZone japan("Asia/Tokyo");
	constexpr std::int64_t sunday = 1'294'527'900; // 9 January 2011, 08:05 there
	EXPECT_EQ(AppUtil::dateToString(sunday), "01/09(日)");
	EXPECT_EQ(AppUtil::dateToString2(sunday), "2011/01/09 (日) 08:05");
	EXPECT_EQ(AppUtil::dateToString3(sunday), "1月9日(日)08:05");
}

TEST(AppUtilTest, CutsTextsByCharacter)
{
	EXPECT_EQ(AppUtil::getStringLength("焔政a"), 3);
	EXPECT_EQ(AppUtil::substring("焔政a", 1, 2), "政a");
	EXPECT_EQ(AppUtil::substringWithPeriod("あいうえお", 5), "あいうえお");
	// The limit is 4 and the text has 5 characters, so 3 remain and the dots stand for the rest.
	EXPECT_EQ(AppUtil::substringWithPeriod("あいうえお", 4), "あいう...");
	// A limit of 0 gives nothing at all, not even the dots.
	EXPECT_EQ(AppUtil::substringWithPeriod("あ", 0), "");

	// A text that ends inside a character, places outside it, and stray bytes, which the two ways of counting take for
	// one byte or for six.
	EXPECT_EQ(AppUtil::getStringLength("a\xE3\x81"), 2);
	EXPECT_EQ(AppUtil::substring("a\xE3\x81", 1, 9), "\xE3\x81");
	EXPECT_EQ(AppUtil::substring("ab", 5, 1), "");
	EXPECT_EQ(AppUtil::substring("ab", -1, -1), "");
	// Counted byte by byte there are 4 characters, more than the 3 allowed, so the text is cut.
	// The cut itself takes a stray byte for the start of a long character and so keeps them all.
	EXPECT_EQ(AppUtil::substringWithPeriod("\x80\x80\x80\x80", 3), "\x80\x80\x80\x80...");
}

TEST(AppUtilTest, SplitsTexts)
{
	using Pieces = std::vector<std::string>;
	EXPECT_EQ(AppUtil::stringSplit("a,,b", ","), (Pieces{"a", "", "b"}));
	// An empty piece at the front is kept, one behind the last separator is not.
	EXPECT_EQ(AppUtil::stringSplit(",a,", ","), (Pieces{"", "a"}));
	EXPECT_EQ(AppUtil::stringSplit("", ","), Pieces());
}

TEST(AppUtilTest, MeasuresWidths)
{
	// Three letters of one byte and two kana of two: 3 + 4 = 7.
	EXPECT_EQ(AppUtil::getLengthWithSJISByteLength("abcかな"), 7);
	EXPECT_EQ(AppUtil::getLengthWithSJISByteLength("é"), 1);
	// か takes 2 of the 3 bytes. な would make it 4, so it is left out whole rather than halved.
	EXPECT_EQ(AppUtil::substringWithSJISByteLength("かなa", 3), "か");
	EXPECT_EQ(AppUtil::substringWithSJISByteLength("😀a", 3), "😀a");
	EXPECT_EQ(AppUtil::substringWithSJISByteLength("a", 0), "");
}

TEST(AppUtilTest, TellsKindsOfCharacters)
{
	EXPECT_TRUE(AppUtil::isEmoji("☀"));
	EXPECT_TRUE(AppUtil::isEmoji("😀"));
	EXPECT_FALSE(AppUtil::isEmoji("A"));
	EXPECT_FALSE(AppUtil::isEmoji("あ"));
	EXPECT_TRUE(AppUtil::isCombining("\u20E3"));
	// A flag is a pair of regional indicators, so both texts have to be one.
	EXPECT_TRUE(AppUtil::isRegionalIndicator("🇯", "🇵"));
	EXPECT_FALSE(AppUtil::isRegionalIndicator("🇯", "P"));
	EXPECT_TRUE(AppUtil::isNormalString(0x4E00));
	EXPECT_TRUE(AppUtil::isNormalString(0x1B0FF));
	// U+2600 is the sun that isEmoji accepts above.
	EXPECT_FALSE(AppUtil::isNormalString(0x2600));
	EXPECT_FALSE(AppUtil::isNormalString(-1));
}

TEST(AppUtilTest, JoinsTextsThatLieInTheBuffer)
{
	std::string buffer = "ab";
	// The target is also both sources, so they must be read before the buffer is overwritten.
	EXPECT_EQ(&AppUtil::combineStr(buffer, buffer, buffer), &buffer);
	EXPECT_EQ(buffer, "abab");
	// What has been put in is not searched again; otherwise each new "a" would be replaced without
	// end.
	EXPECT_EQ(replaceString("aaa", "a", "aa"), "aaaaaa");
}

// --- sorting ---------------------------------------------------------------------------------------------------------

/// Sorts records that are written as JSON and tells their names in order.
template <class Sort>
std::string sort(const char* json, Sort sort)
{
	const Ref<Array> array = PicoJson::parseArray(json);
	AppUtil::Records records;
	for (const auto record : *array)
		records.push_back(as<Dictionary>(record));
	sort(records);
	std::string names;
	for (const auto& record : records)
		names += textOf(record->get("n"));
	return names;
}

TEST(AppUtilTest, SortsByNumbersOfAnyKind)
{
	constexpr char records[] = R"([{"n":"a","x":3},{"n":"b","x":2.7},{"n":"c","x":"10"},{"n":"d"},{"n":"e","x":null}])";
	// Order 1 is ascending. A missing value and null count as 0, and the text "10" counts as a
	// number: 0, 0, 2.7, 3, 10.
	EXPECT_EQ(sort(records, [](auto& all) { AppUtil::sortList(all, 1, "x"); }), "debac");
	// Descending, yet d stays before e: equal records keep their input order in both directions.
	EXPECT_EQ(sort(records, [](auto& all) { AppUtil::sortList(all, 0, "x"); }), "cabde");
}

TEST(AppUtilTest, SortsBySeveralKeys)
{
	constexpr char records[] =
	    R"([{"n":"a","x":1,"y":1},{"n":"b","x":1,"y":2},{"n":"c","x":2,"y":1},{"n":"d","x":2,"y":2}])";
	const struct {
		int order, secondOrder;
		// For the second key 1 is ascending, while 0 and 2 are both descending.
		const char* names;
	} cases[] = {{1, 1, "abcd"}, {1, 2, "badc"}, {0, 0, "dcba"}, {0, 1, "cdab"}};
	for (const auto& c : cases)
		EXPECT_EQ(sort(records, [&](auto& all) { AppUtil::sortList2Ex(all, c.order, "x", c.secondOrder, "y"); }),
		          c.names);
	EXPECT_EQ(sort(records, [](auto& all) { AppUtil::sortList2(all, 0, "x", "y"); }), "dcba");

	const Ref<Array> keys = Array::create({Text::create("x"), Text::create("y")});
	// Here the numbers mean the reverse of those in sortList: 1 sorts x descending and 0 sorts y
	// ascending, which gives "cdab".
	const Ref<Array> orders = Array::create({Integer::create(1), Integer::create(0)});
	EXPECT_EQ(sort(records, [&](auto& all) { AppUtil::sortListN(all, keys, orders); }), "cdab");
	// With fewer orders than keys, or without keys, nothing is sorted and the records stay as they
	// came.
	orders->removeLast();
	EXPECT_EQ(sort(records, [&](auto& all) { AppUtil::sortListN(all, keys, orders); }), "abcd");
	EXPECT_EQ(sort(records, [&](auto& all) { AppUtil::sortListN(all, nullptr, orders); }), "abcd");
}

// --- trees -----------------------------------------------------------------------------------------------------------

std::string print(const Object* object)
{
	std::string text;
	AppUtil::getObjectText(object, text);
	return text;
}

TEST(AppUtilTest, CopiesToTheLeaves)
{
	const Ref<Dictionary> tree = PicoJson::parseObject(R"({"a":[{"b":1.5},null,true],"t":"x"})");
	const Ref<Dictionary> copy = AppUtil::deepCopy(tree.get());
	EXPECT_EQ(print(copy), "{a=[{b=1.500000},null,true],t=x}");
	EXPECT_TRUE(is<Null>(copy->get<Array>("a")->get(1)));
	// Both changes are made inside the original, one of them two levels down. A copy that shared
	// any of these objects would show it.
	tree->get<Array>("a")->get<Dictionary>(0)->set("b", 2);
	tree->get<Text>("t")->set("y");
	EXPECT_EQ(print(copy), "{a=[{b=1.500000},null,true],t=x}");

	// deepCopy gives back dictionaries and nothing for other kinds; deepCopyEx turns a number into
	// a text.
	EXPECT_EQ(AppUtil::deepCopy(Null::create().get()), nullptr);
	EXPECT_TRUE(is<Text>(AppUtil::deepCopyEx(Integer::create(5))));
}

TEST(AppUtilTest, ReadsAndWritesJson)
{
	EXPECT_EQ(print(AppUtil::decodeJson(R"({"b":5,"a":0.5,"c":[1,true,null,"x"]})")), "{a=0.5,b=5,c=[1,true,null,x]}");
	// Text that breaks off is closed as it stands, with null for the value that is missing.
	EXPECT_EQ(print(AppUtil::decodeJson(R"([1,[2,)")), "[1,[2,null]]");
	EXPECT_EQ(print(AppUtil::decodeJson("")), "null");
	// 1e999 is too large for a double and becomes null, while its neighbour survives.
	EXPECT_EQ(print(AppUtil::decodeJson("[1,1e999]")), "[1,null]");

	const Ref<Dictionary> dictionary = Dictionary::create();
	dictionary->set("b", "\"焔政\"\n");
	dictionary->set("a", "x");
	dictionary->set("number", 1);
	dictionary->set("none", Null::create());
	// Just the texts are written: the number and the null are left out. Quotes and line breaks are
	// escaped, and the keys come sorted.
	EXPECT_EQ(AppUtil::createJsonString(dictionary), R"({"a":"x","b":"\"焔政\"\n"})");
	EXPECT_EQ(AppUtil::createJsonString(nullptr), "{}");
}

TEST(PicoJsonTest, RefusesWhatIsNestedTooDeep)
{
	const LogCatcher log;
	std::string json;
	for (int i = 0; i < 100000; ++i)
		json += R"({"a":)";
	// The depth has to be limited before the parser descends, or so many levels could exhaust the
	// stack.
	EXPECT_FALSE(PicoJson::parseObject(json));
	// Braces inside a text are no nesting, not even behind an escaped quote.
	EXPECT_TRUE(PicoJson::parseObject(R"({"a":"\")" + std::string(1000, '{') + R"("})"));
}

TEST(PicoJsonTest, KeepsTruthAndSortsKeys)
{
	// PicoJson makes every number a double, hence 1.000000 where decodeJson keeps whole numbers
	// whole.
	EXPECT_EQ(print(PicoJson::parseObject(R"({"b":1,"a":true,"c":null})")), "{a=true,b=1.000000,c=null}");
	EXPECT_EQ(PicoJson::parseObject("[1]"), nullptr);
	EXPECT_EQ(PicoJson::parseArray("7"), nullptr);

	const LogCatcher log;
	EXPECT_EQ(PicoJson::parseObject("{\"token\":\"secret\n"), nullptr);
	EXPECT_EQ(PicoJson::parseObject(std::string(100'000, '[')), nullptr);
	EXPECT_EQ(log.count("json parse error"), 2);
	// The log tells that parsing failed but doesn't repeat the text, which may hold private data.
	EXPECT_FALSE(log.has("secret"));
}

// --- the device ------------------------------------------------------------------------------------------------------

using AppUtilDeviceTest = device::DeviceTest;

TEST_F(AppUtilDeviceTest, KnowsTheAccount)
{
	EXPECT_FALSE(AppUtil::hasUserID());
	const std::string id = AppUtil::createUserID();
	// Creating an id doesn't store it. The account exists once the id has been written to the
	// device.
	EXPECT_FALSE(AppUtil::hasUserID());
	device::manager::writeUUID(id);
	EXPECT_EQ(AppUtil::getUserID(), id);
}

TEST_F(AppUtilDeviceTest, ListsFilesAndEmptiesFolders)
{
	const std::string root = device::folders::getDownload();
	files::write(root + "/a/b/c.txt", "x");
	files::write(root + "/d.txt", "x");
	const Ref<Array> paths = Array::create();
	AppUtil::getFileList(root, paths);
	// Files are listed with their full paths, at any depth; the folders themselves are not.
	EXPECT_EQ(print(paths), "[" + root + "/a/b/c.txt," + root + "/d.txt]");

	const LogCatcher log;
	AppUtil::removeDir(root);
	EXPECT_TRUE(log.has("remove res=0,path=" + root + "/a/b/c.txt"));
	// The folder is emptied but stays.
	EXPECT_TRUE(std::filesystem::is_empty(root));
	AppUtil::removeDir(root + "/none");
	EXPECT_TRUE(log.has(root + "/none NULL"));
}

} // namespace
