/*
 * Checks the pool that holds the merged replies of the server. A reply is parsed and assigned,
 * then read back by path or printed as one line. The tests cover the merging rules, which
 * containers stay the same objects, how odd paths and values read, and the master tables that come
 * from a file. The pool is shared by the whole process, so the fixture empties it before and after
 * each test.
 */
#include "net/QVDataPool.h"

#include "engine/base/Clock.h"
#include "engine/storage/Files.h"
#include "engine/storage/PropertyList.h"
#include "net/GQNull.h"
#include "net/QVJsonParser.h"
#include "tests/device/DeviceTest.h"
#include "util/AppUtil.h"

#include <limits>

namespace {

class QVDataPoolTest : public device::DeviceTest {
protected:
	QVDataPoolTest() { pool.clear(); }
	~QVDataPoolTest() override { pool.clear(); }

	void assign(const char* reply) { pool.assign(QVJsonParser::parse(reply)); }
	/// The pool on one line, numbers without decimals.
	std::string print() const
	{
		std::string text;
		AppUtil::getObjectText(pool.getPoolDictionary(), text);
		// Whole numbers are printed with six zeros, so "a=1.000000" becomes "a=1".
		return replaceAll(text, ".000000", "");
	}

	QVDataPool& pool = dataPool();
};

TEST_F(QVDataPoolTest, Merges)
{
	// Dictionaries merge key by key, and a replaced key moves to the end of the line, hence b
	// before a in the first case. A "#" before the name replaces the whole dictionary, but an
	// empty one changes nothing even then. Null removes a key, and an empty name merges its
	// content into the level around it.
	const struct {
		// Lists are replaced as a whole, also by an empty one. Inside a list an empty dictionary
		// is dropped and null stays. Of a key with dots the last part counts: "a.b" is stored as
		// b, and "c.#d" as d.
		const char *before, *reply, *after;
	} cases[] = {
	    {R"({"pc":{"a":1,"b":2}})", R"({"pc":{"a":5}})", "{pc={b=2,a=5}}"},
	    {R"({"pc":{"a":1,"b":2}})", R"({"#pc":{"a":5}})", "{pc={a=5}}"},
	    {R"({"pc":{"a":1}})", R"({"pc":null})", "{}"},
	    {R"({"pc":{"a":1}})", R"({"pc":{}})", "{pc={a=1}}"},
	    {R"({"pc":{"a":1}})", R"({"#pc":{}})", "{pc={a=1}}"},
	    {R"({"pc":{"a":1}})", R"({"pc":{"a":null,"c":[]}})", "{pc={c=[]}}"},
	    {R"({"pc":{"a":1}})", R"({"pc":"x"})", "{pc=x}"},
	    {R"({"a":1})", R"({"":{"b":2}})", "{a=1,b=2}"},
	    {R"({"pc":1})", R"({"pc":{"a":1}})", "{pc={a=1}}"},
	    {R"({"list":[1,2,3]})", R"({"list":[4]})", "{list=[4]}"},
	    {R"({"list":[1,2,3]})", R"({"list":[]})", "{list=[]}"},
	    {R"({"list":[1,2,3]})", R"({"#list":[4]})", "{list=[4]}"},
	    {R"({"list":{"a":1}})", R"({"list":[4]})", "{list=[4]}"},
	    {"{}", R"({"list":[{},{"a":1,"b":null},[{}],null,1]})", "{list=[{a=1},[],null,1]}"},
	    {"{}", R"({"a.b":1,"x":{"c.#d":{"e":2}}})", "{b=1,x={d={e=2}}}"},
	    {R"({"x":{"d":{"a":1}}})", R"({"x":{"c.d":{"e":2}}})", "{x={d={a=1,e=2}}}"},
	};
	for (const auto& c : cases) {
		SCOPED_TRACE(c.reply);
		pool.clear();
		// The starting state goes through assign too, so it follows the same rules.
		assign(c.before);
		assign(c.reply);
		EXPECT_EQ(print(), c.after);
	}
	EXPECT_FALSE(pool.assign(nullptr));
	EXPECT_TRUE(pool.assign(Dictionary::create()));
}

TEST_F(QVDataPoolTest, KeepsItsContainersAndNeverTheRepliesOwn)
{
	assign(R"({"pc":{"cards":{"1":{"level":1}},"deck":[1]},"list":[{"a":1}]})");
	// Held from before the second reply, to tell a container that was updated from one that was
	// exchanged.
	const Ref<Dictionary> card = pool.getDictionary("pc.cards.1"), element = pool.getDictionary("list[0]");
	const Ref<Array> deck = pool.getArray("pc.deck");

	const Ref<Dictionary> reply =
	    QVJsonParser::parse(R"({"pc":{"cards":{"1":{"level":2}},"deck":[5,6]},"list":[{"a":2}],"new":{"b":[1]}})");
	pool.assign(reply);
	// Dictionaries and the deck's list keep their identity, so whoever holds them sees the new
	// values. An element of a list is a new object, and the one held before keeps its 1.
	EXPECT_EQ(pool.getDictionary("pc.cards.1"), card);
	EXPECT_EQ(intOf(card->get("level")), 2);
	EXPECT_EQ(pool.getArray("pc.deck"), deck);
	EXPECT_EQ(deck->size(), 2);
	EXPECT_NE(pool.getDictionary("list[0]"), element);
	EXPECT_EQ(intOf(element->get("a")), 1);

	pool.assign(reply); // once more, as a retry does
	// Emptying the pool's list must not reach the reply, or assigning that reply again would bring
	// less.
	pool.getArray("new.b")->clear();
	EXPECT_EQ(reply->get<Dictionary>("new")->get<Array>("b")->size(), 1);
	EXPECT_EQ(deck->size(), 2);

	// This reply is given away, but its list and an inner dictionary are still held here. The pool
	// must copy them all the same, as the clears below show.
	Ref<Dictionary> movedIn = QVJsonParser::parse(R"({"list":[{"a":3},{"b":[1,{"c":4}]}]})");
	const Ref<Array> list = movedIn->get<Array>("list");
	const Ref<Dictionary> inner = list->get<Dictionary>(1)->get<Array>("b")->get<Dictionary>(1);
	pool.assign(std::move(movedIn));
	pool.getDictionary("list[0]")->clear();
	pool.getDictionary("list[1].b[1]")->clear();
	EXPECT_EQ(list->get<Dictionary>(0)->size(), 1);
	EXPECT_EQ(inner->size(), 1);
}

TEST_F(QVDataPoolTest, ReadsPaths)
{
	assign(R"({"pc":{"cards":[{"id":7},{"id":8},{"id":9}],"name":"焔政"},"cards":[1,2],"x":5})");
	const struct {
		// Anything that leads nowhere reads as 0: an index out of range, an index too large for an
		// int, an empty step, or a container in place of a number. Empty brackets count as index
		// 0, so pc.cards[].id gives 7.
		const char* path;
		int number;
	} cases[] = {
	    {"pc.cards[2].id", 9},
	    {"cards[1]", 2},
	    {"x", 5},
	    {"pc.cards[9].id", 0},
	    {"pc.cards[2]", 0},
	    {"cards[-1]", 0},
	    {"x[0]", 0},
	    {"x.y", 0},
	    {"pc.none.id", 0},
	    {"", 0},
	    {".", 0},
	    {"pc.", 0},
	    {"pc..cards", 0},
	    {"[0]", 0},
	    {"pc.cards[].id", 7},
	    {"pc.cards]0[", 0},
	    {"cards[99999999999]", 0},
	};
	for (const auto& c : cases)
		EXPECT_EQ(pool.getInt(c.path), c.number) << c.path;

	EXPECT_EQ(pool.getString("pc.name"), "焔政");
	// A number isn't turned into text; there is no value.
	EXPECT_EQ(pool.getString("x"), std::nullopt);
	EXPECT_EQ(pool.getDictionary("cards"), nullptr);
	EXPECT_EQ(pool.getArray("pc"), nullptr);
	pool.getPoolDictionary()->set("a.b", 3);
	// With false the path is one key, dot included. Without it the path is split into a and b and
	// finds nothing.
	EXPECT_EQ(intOf(pool.get("a.b", false)), 3);
	EXPECT_EQ(pool.get("a.b"), nullptr);
}

TEST_F(QVDataPoolTest, ReadsNumbersFromEveryKind)
{
	const struct {
		// Fractions are cut toward zero, so -2.9 gives -2. A text counts up to its first character
		// that isn't part of a number. 1e12 is held at the largest int but fits the wide type. A
		// boolean reads as 0, even when true.
		Ref<Object> value;
		int whole;
		double real;
		std::int64_t wide;
	} cases[] = {
	    {Double::create(-2.9), -2, -2.9, -2},
	    {Integer::create(7), 7, 7, 7},
	    {Text::create("12abc"), 12, 12, 12},
	    {Double::create(1e12), std::numeric_limits<int>::max(), 1e12, 1'000'000'000'000},
	    {Boolean::create(true), 0, 0, 0},
	    {GQNull::create(), 0, 0, 0},
	    {Array::create(), 0, 0, 0},
	};
	for (const auto& c : cases) {
		// Set directly in the dictionary, past the merging rules of assign.
		pool.getPoolDictionary()->set("x", c.value);
		EXPECT_EQ(pool.getInt("x"), c.whole);
		EXPECT_EQ(pool.getDouble("x"), c.real);
		EXPECT_EQ(pool.getLongLong("x"), c.wide);
	}
}

TEST_F(QVDataPoolTest, ReadsJsonInsideTexts)
{
	assign(R"({"token":"{\"id\":\"a\"}","broken":"{","x":1})");
	EXPECT_EQ(textOf(pool.getJsonDictionary("token")->get("id")), "a");
	const LogCatcher log;
	// Broken JSON and a value that isn't a text both give null.
	EXPECT_EQ(pool.getJsonDictionary("broken"), nullptr);
	EXPECT_EQ(pool.getJsonDictionary("x"), nullptr);
}

TEST_F(QVDataPoolTest, TellsWhatTheLastReplySaid)
{
	EXPECT_EQ(pool.getErrorCode(), -2);
	// The code has to be a number; the text "0" reads like no code at all, which is -2.
	assign(R"({"error_code":"0"})");
	EXPECT_EQ(pool.getErrorCode(), -2);
	assign(R"({"error_code":0,"current_time":1100,"league_type":2,"enable_recommend_guild":1,"is_review":3})");
	EXPECT_TRUE(pool.isSuccess());
	EXPECT_TRUE(pool.isMugen());
	EXPECT_FALSE(pool.isTenka());
	EXPECT_TRUE(pool.isRecommendedActive());
	EXPECT_EQ(pool.isReview(), 3);
	EXPECT_EQ(pool.getGameTime(), 1100);
	clock::setUnixSeconds(1000);
	// Server time 1100 less the fixed clock's 1000.
	EXPECT_EQ(pool.getServerTimeDiff(), 100);
	clock::setUnixSeconds(std::nullopt);
}

TEST_F(QVDataPoolTest, ShowsSomeThingsOnce)
{
	// Asking is what uses up the first view. A reply with 0 allows it once more.
	EXPECT_TRUE(pool.firstView());
	EXPECT_FALSE(pool.firstView());
	assign(R"({"is_infomation_dialog_view":0})");
	EXPECT_TRUE(pool.firstView());

	assign(R"({"check_sokkobattle_confirm_time":820})");
	// More than 180 seconds must have passed: 1000 - 820 is 180 and not enough, 1001 is. That
	// success becomes the new start, so 1181 is again just 180 later.
	EXPECT_FALSE(pool.checkSokkoBattleConfirm(1000));
	EXPECT_TRUE(pool.checkSokkoBattleConfirm(1001));
	EXPECT_FALSE(pool.checkSokkoBattleConfirm(1181));
}

TEST_F(QVDataPoolTest, TakesTheMasterTables)
{
	const std::string path = device::folders::getDownload() + "/jsondata/init_datapool.json";
	pool.commitLocalDP();
	EXPECT_EQ(print(), "{}");

	files::write(path, R"({"card_data":{"1":{"flag":true,"none":null}},"map_data":{}})");
	const LogCatcher log;
	pool.commitLocalDP();
	// The file's tables land under st. Unlike in a reply, null and an empty table are kept, while
	// the boolean is left out.
	EXPECT_EQ(print(), "{st={card_data={1={none=null}},map_data={}}}");
	EXPECT_TRUE(log.has("DICCOUNT=2"));
	EXPECT_TRUE(log.has("TESTTIMEDIFF COMMIT_DP "));

	// A file that is empty or cut off leaves the tables of the last good one in place.
	for (const char* broken : {"", "{\"card_data\":"}) {
		files::write(path, broken);
		pool.commitLocalDP();
		EXPECT_TRUE(pool.getDictionary("st.card_data"));
	}
	files::write(path, R"({"card_data":{"2":{"a":1}}})");
	pool.testDP();
	// The new tables replace the old ones: card 1 and map_data are gone.
	EXPECT_EQ(print(), "{st={card_data={2={a=1}}}}");
}

TEST_F(QVDataPoolTest, ServesDevelopers)
{
	// One folder serves as both, so the test's file is found as packed data and the pool's output
	// lands beside it.
	files::setPackedFolder(folder);
	files::setWritableFolder(folder);
	files::write(folder + "/jsondata/CardData.json", R"({"1":{"ID":1}})");
	pool.loadDummyStatic();
	// The table's name is the file's name without its ending.
	EXPECT_EQ(pool.getInt("st.CardData.1.ID"), 1);
	pool.write();
	EXPECT_TRUE(propertyList::read(folder + "/test.plist")->has("st"));

	assign(R"({"list":[1,[2,{"a":3}]],"castle_hp":40})");
	// Containers don't count, just the values in them: 1, 2, 3 and 40 from the reply, and the ID
	// from the table loaded above.
	EXPECT_EQ(QVDataPool::countObject(pool.getPoolDictionary()), 5);
	EXPECT_EQ(pool.getDummyCastleList()->size(), 2);
	EXPECT_EQ(pool.getDummyCastleHP(), 40);
	const LogCatcher log;
	pool.testArrayFix();
	EXPECT_TRUE(log.has("COUNT 5"));
	// Cuts at the last dot; without one nothing is left.
	EXPECT_EQ(QVDataPool::parseDirectory("a.b.c"), "a.b");
	EXPECT_EQ(QVDataPool::parseDirectory("a"), "");
	// These folders aren't part of the fixture and would stay set for later tests.
	files::setPackedFolder("");
	files::setWritableFolder("");
}

} // namespace
