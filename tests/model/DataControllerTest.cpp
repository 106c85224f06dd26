/*
 * Checks the lookups that DataController makes in JSON tables and in the data pool, and its
 * conversions from JSON text. The fixture points the packed folder into the test's folder, and
 * tests write their tables there or into the download folder before they ask. Results are compared
 * as text through print() and list(), so one line covers a whole record or the order of a list.
 * Lookups that find nothing answer empty objects, not null, and some also log an error that
 * LogCatcher picks up.
 */
#include "model/DataController.h"

#include "engine/storage/Files.h"
#include "net/QVDataPool.h"
#include "net/QVJsonParser.h"
#include "tests/device/DeviceTest.h"
#include "util/AppUtil.h"

namespace {

class DataControllerTest : public device::DeviceTest {
protected:
	DataControllerTest() { files::setPackedFolder(folder + "/packed"); }
	// The packed folder and the pool outlive the fixture, so both are reset here for the tests
	// that follow.
	~DataControllerTest() override
	{
		files::setPackedFolder("");
		dataPool().clear();
	}

	static void writeTable(const char* file, const char* json)
	{
		files::write(device::folders::getDownload() + "/jsondata/" + file, json);
	}
	static std::string print(const Object* object)
	{
		std::string text;
		AppUtil::getObjectText(object, text);
		return text;
	}
	/// One member of each record.
	static std::string list(const Array* records, const char* key)
	{
		std::string text;
		// A space follows each value, the last one too, so the expected texts end in one.
		for (const auto record : *records)
			text += textOf(as<Dictionary>(record)->get(key)) + " ";
		return text;
	}
};

TEST_F(DataControllerTest, FindsDialogMessages)
{
	const LogCatcher log;
	EXPECT_EQ(print(DataController::getDialogMessageFromID(51)), "{}");
	// The same ID was asked for before the table existed. That miss must not be remembered, or the
	// next line would still get an empty record.
	writeTable("DialogMessageData.json", R"({"51":{"dialog_type":1,"title":"警告"}})");
	EXPECT_EQ(print(DataController::getDialogMessageFromID(51)), "{dialog_type=1,title=警告}");
	EXPECT_EQ(print(DataController::getDialogMessageFromID(52)), "{}");
	EXPECT_TRUE(log.has("getDialogMessageFromID() ERROR!!! ret is NULL id=52"));
}

TEST_F(DataControllerTest, PutsTalksInOrder)
{
	dataPool().assign(QVJsonParser::parse(
	    R"({"st":{"adventure_data":{"5":{"a":{"ID":3,"n":"a"},"b":{"ID":1,"n":"b"},"c":{"ID":2,"n":"c"},
	    "d":{"ID":1,"n":"d"}}},"tutorial":{"adventure_data":{"6":{"a":{"ID":2,"n":"x","chara_id":[1]}}}}}})"));
	// Sorted by ID: b and d share ID 1 and keep their order, then c with 2 and a with 3.
	EXPECT_EQ(list(DataController::getAdventureDataArrayFromID(5), "n"), "b d c a ");
	EXPECT_EQ(list(DataController::getTutorialAdventureDataArrayFromID(6), "n"), "x ");
	const LogCatcher log;
	// Talk 6 exists only under tutorial, and the ordinary lookup doesn't fall back to it.
	EXPECT_TRUE(DataController::getAdventureDataArrayFromID(6)->isEmpty());
	EXPECT_TRUE(log.has("getAdventureFixBattleData() ERROR!!! ret is NULL id=6"));
	EXPECT_TRUE(DataController::IDSortArray(nullptr)->isEmpty());
}

TEST_F(DataControllerTest, FindsTheScenariosOfASection)
{
	writeTable("ScenarioData.json", R"({
		"1":{"ID":1,"scenario_type":1,"chapter_id":1,"section_id":1,"scenario_id":10},
		"2":{"ID":2,"scenario_type":1,"chapter_id":1,"section_id":1,"scenario_id":10},
		"3":{"ID":3,"scenario_type":1,"chapter_id":1,"section_id":1,"scenario_id":11},
		"4":{"ID":4,"scenario_type":1,"chapter_id":2,"section_id":1,"scenario_id":12}})");
	// Stage 3 is listed although its scenario_id is 11: chapter and section decide here. Stage 4
	// is left out for its chapter 2.
	EXPECT_EQ(list(DataController::getSameScenarioStageList(2), "ID"), "1 2 3 ");
	// One stage for each scenario_id of the section, the first one: 1 stands for scenario 10, 3
	// for scenario 11.
	EXPECT_EQ(list(DataController::getSameSectionScenarioList(2), "ID"), "1 3 ");
	EXPECT_TRUE(DataController::getSameScenarioStageList(9)->isEmpty());
	EXPECT_EQ(DataController::getLastQuest(), 101);
}

TEST_F(DataControllerTest, PlacesPrincessCards)
{
	EXPECT_EQ(DataController::getHimeCardID(7), 0);
	writeTable("PuruAnimeData.json", R"({"7":{"ID":70,"move_X":-12.5,"move_Y":3}})");
	// The table is searched by its key 7, and the answer is the ID inside that record.
	EXPECT_EQ(DataController::getHimeCardID(7), 70);
	EXPECT_EQ(DataController::getHimeCardPos(7), (Point{-12.5f, 3}));
	EXPECT_EQ(DataController::getHimeCardPos(8), Point());
}

TEST_F(DataControllerTest, KeepsMembersAsJson)
{
	EXPECT_EQ(print(DataController::convartPICOJSONSTR2CCDICTIONARY(R"({"b":1,"a":"x","c":{"d":[1,2]}})")),
	          R"({a="x",b=1,c={"d":[1,2]}})");
	EXPECT_EQ(print(DataController::convartPICOJSONSTR2CCARRAY(R"(["x",1.5,true,null])")), "[x,1.5,true,null]");
	const LogCatcher log;
	EXPECT_EQ(print(DataController::convartPICOJSONSTR2CCDICTIONARY("[1]")), "{}");
	// Both a wrong outermost type and broken JSON end in an empty container.
	EXPECT_EQ(print(DataController::convartPICOJSONSTR2CCARRAY("[1,")), "[]");
	EXPECT_EQ(print(DataController::jsonDataLoad("")), "{}");
	EXPECT_EQ(print(DataController::jsonDataLoad("none.json")), "{}");
	EXPECT_TRUE(log.has("DataController::jsonDataLoad ERROR! fileName is NULL"));
	EXPECT_TRUE(log.has("DataController::jsonDataLoad ERROR! fileContents is NULL fileName=none.json"));
}

TEST_F(DataControllerTest, ReadsBattleTablesOnce)
{
	const std::string path = folder + "/packed/ViewerData/jsondata/UnitData.json";
	files::write(path, R"({"3":{"ID":3}})");
	DataController& controller = DataController::sharedController();
	EXPECT_EQ(print(controller.getUnitFromID(3)), "{ID=3}");
	// With the file gone, the next call can only answer from the table the controller has kept.
	files::remove(path);
	EXPECT_EQ(controller.getData(DataController::unit)->size(), 1);
	EXPECT_EQ(print(controller.getUnitFromID(4)), "{}");
}

} // namespace
