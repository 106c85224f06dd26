// The simulated player: his save, his battles, his skills. Against the packed tables.
#include "Classes/Debug/Data/DataPoolTest.h"
#include "Classes/Debug/DummyResponseData.h"
#include "engine/storage/Files.h"
#include "net/ZKNetConnection.h"
#include "tests/device/DeviceTest.h"
#include "util/comController.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

// The player and the working root are shared by the whole process. The save is therefore made anew
// before each test and the root emptied after it.
class DataPoolTestTest : public device::DeviceTest {
protected:
	DataPoolTestTest()
	{
		// A relative path: the tests have to be started from the folder that holds "content".
		// Setting it here also undoes the folder that MissingEntriesAreEmpty leaves behind.
		files::setPackedFolder("content/packed");
		player.resetAlphaSaveData();
	}
	~DataPoolTestTest() override { root->clear(); }

	template <class... Keys>
	std::string get(Keys... path) const
	{
		// A missing entry reads as "none", which keeps it apart from one that is there but empty.
		return comController::getDictParamString(root, path...).value_or("none");
	}
	static std::vector<std::string> toTexts(const Array* array)
	{
		std::vector<std::string> texts;
		// A null array gives an empty list.
		for (int i = 0; array && i < array->size(); ++i)
			texts.push_back(textOf(array->get(i)));
		return texts;
	}

	DataPoolTest& player = DataPoolTest::sharedInstance();
	Dictionary* const root = ZKNetConnection::getInstance().workingRoot;
	LogCatcher log;
};

TEST_F(DataPoolTestTest, KeepsThePlayerInAFile)
{
	EXPECT_TRUE(DataPoolTest::isExistSaveData());
	const Ref<Array> cards = getCardFixDataAll();
	// A new player owns three of every card in the table. Entries 1 and 3 are thus the same card,
	// and 4 is the first of the next.
	const int owned = 3 * cards->size();
	EXPECT_GT(owned, 0);
	EXPECT_EQ(get("pc", "card_all_num"), std::to_string(owned));
	EXPECT_EQ(comController::getDictParamDict(root, "pc", "cards")->size(), owned);
	EXPECT_EQ(get("pc", "cards", "3", "id"), get("pc", "cards", "1", "ID"));
	EXPECT_NE(get("pc", "cards", "4", "id"), get("pc", "cards", "1", "ID"));
	EXPECT_EQ(get("pc", "name"), "α版テストユーザー");

	// 5 and 4 make the 9 expected below. The boss is left with 11000 after losing 1000, so a new
	// save gives him 12000.
	player.setHelmSKillPoint(5);
	player.addHelmSKillPoint(4);
	player.addCastleBattleData(-1000);
	// With the root emptied, the values checked next can come only from the file.
	root->clear();
	player.readAlphaSaveData();
	EXPECT_EQ(get("helmskill", "helm_point"), "9");
	EXPECT_EQ(get("raidbattle", "raidboss_data", "hp"), "11000");

	// A file that can't be read as a save no longer counts as one, but what is in the root stays
	// as it was.
	files::write(DataPoolTest::getSaveDataPath(), "no list");
	player.readAlphaSaveData();
	EXPECT_FALSE(player.getAlphaSaveData());
	EXPECT_FALSE(DataPoolTest::isExistSaveData());
	EXPECT_EQ(get("helmskill", "helm_point"), "9") << "the player goes on";
}

TEST_F(DataPoolTestTest, OpensASkillOnce)
{
	// 7 is added twice and listed once. The 3 stands behind it, so the order is that of opening
	// and not of size.
	for (int i = 0; i < 2; ++i)
		player.addOpenHelmSKillDataID(7);
	player.addOpenHelmSKillDataID(3);
	EXPECT_THAT(toTexts(comController::getDictParamArray(root, "helmskill", "clearIDList")), ElementsAre("7", "3"));
	EXPECT_TRUE(log.has("ADD=7 dpindex=0"));
}

TEST_F(DataPoolTestTest, StartsBattles)
{
	player.getSukettoListTest();
	const Dictionary* const helper = DataPoolTest::searchHelpers("20000013");
	ASSERT_TRUE(helper);
	EXPECT_TRUE(helper->has("card_atk"));

	player.setQuestBattleStartDataTest(101, "20000013");
	EXPECT_EQ(get("battle", "battle_type"), "1");
	EXPECT_EQ(get("battle", "map_change_rate"), "0");
	EXPECT_EQ(get("battle", "helper_info", "name"), "鉄心");
	const Array* const units = comController::getDictParamArray(root, "battle", "my");
	// Six places: the player's card is in the first, the second is an empty dictionary, and the
	// helper is in the last.
	ASSERT_EQ(units->size(), 6);
	const auto* const first = units->get<Dictionary>(0);
	EXPECT_EQ(comController::getDictParamInt(first, "card_id"), 101);
	EXPECT_TRUE(comController::getDictParamString(first, "unit", "special_dat", "name"));
	EXPECT_EQ(comController::getDictParamArray(first, "unit", "passive_dat")->size(), 1);
	EXPECT_TRUE(units->get<Dictionary>(1)->isEmpty());
	EXPECT_EQ(comController::getDictParamString(units->get<Dictionary>(5), "helper_id"), "20000013");
	// The one card on the field is unit 0, and -1 marks a free place. The helper at 5 isn't placed
	// by this list.
	EXPECT_THAT(toTexts(comController::getDictParamArray(root, "battle", "formation")),
	            ElementsAre("0", "-1", "-1", "-1", "-1", "-1"));
	const Array* const wave = comController::getDictParamArray(root, "battle", "wave");
	ASSERT_GT(wave->size(), 0);
	EXPECT_TRUE(comController::getDictParamString(wave->get<Dictionary>(0), "unit", "name"));
	// Asked before the battles with an unknown helper below, so that it speaks for the complete
	// battle alone.
	EXPECT_FALSE(log.has("ERROR!!!"));

	// An unknown helper doesn't keep the battle from starting; its helper_info just has no name.
	player.setQuestBattleStartDataTest(103, "nobody");
	EXPECT_EQ(get("battle", "battle_type"), "2") << "on the map of the guild war";
	EXPECT_EQ(get("battle", "helper_info", "name"), "none");
	player.setCastleBattleStartDataTest(1, "nobody");
	EXPECT_EQ(get("battle", "battle_type"), "3");
	EXPECT_EQ(get("battle", "scenario", "name"), "黒鉄砦");
}

TEST_F(DataPoolTestTest, MissingEntriesAreEmpty)
{
	EXPECT_TRUE(DataPoolTest::getCardFixBattleData(0)->isEmpty());
	// Id 0 stands for no card and is passed over silently, while 99 is reported. This check has to
	// come first, as the log keeps the later error.
	EXPECT_FALSE(log.has("ERROR!!!"));
	EXPECT_TRUE(DataPoolTest::getCardFixBattleData(99)->isEmpty());
	EXPECT_TRUE(log.has("getCardFixBattleData() ERROR!!! ret is NULL id=99"));
	// Without the tables the getters give empty containers instead of null, so callers can ask for
	// their size.
	files::setPackedFolder("nowhere");
	EXPECT_TRUE(getCardFixDataAll()->isEmpty());
	EXPECT_TRUE(getWaveFixBattleData(1)->isEmpty());
	EXPECT_EQ(getDummyHelpersDataCount(), 0);
}

TEST_F(DataPoolTestTest, ListsQuests)
{
	// Three quests: 101 and 102 belong to scenario 1, and 201 belongs to scenario 2.
	const std::string table = R"({"101": {"ID": 101, "scenario_id": 1, "scenario_type": 1, "chapter_id": 1,
		"section_id": 1, "stage_name": "first"}, "102": {"ID": 102, "scenario_id": 1, "scenario_type": 1,
		"chapter_id": 1, "section_id": 1}, "201": {"ID": 201, "scenario_id": 2, "scenario_type": 1, "chapter_id": 2,
		"section_id": 1}})";
	// Written to the download folder, from where it is used in place of the packed table.
	files::write(device::folders::getDownload() + "/jsondata/ScenarioData.json", table);
	player.getQuestListTest();
	EXPECT_EQ(comController::getDictParamDict(root, "pc", "chapter_list")->size(), 3);
	EXPECT_EQ(comController::getDictParamDict(root, "pc", "scenario_list")->size(), 1);
	EXPECT_EQ(get("pc", "scenario_list", "1", "scenario_id"), "101");
	// Just the two quests of the first scenario are offered at the start. After the update with
	// 201 the list holds one.
	EXPECT_EQ(comController::getDictParamDict(root, "pc", "quest_list")->size(), 2);
	EXPECT_EQ(get("pc", "quest_list", "101", "stage_name"), "first");
	player.updateQuestListTest(201);
	EXPECT_EQ(comController::getDictParamDict(root, "pc", "quest_list")->size(), 1);
}

TEST_F(DataPoolTestTest, HasCannedReplies)
{
	// Every id from 0 to 50 has a reply that parses and reports no error. The ids next to either
	// end give an empty text.
	for (int id = 0; id <= 50; ++id) {
		const Ref<Dictionary> reply = ZKNetConnection::parseJson(DummyResponseData::dummyResponse(id));
		ASSERT_TRUE(reply) << id;
		EXPECT_EQ(textOf(reply->get("error_code")), "0") << id;
	}
	EXPECT_EQ(DummyResponseData::dummyResponse(51), "");
	EXPECT_EQ(DummyResponseData::dummyResponse(-1), "");
}

} // namespace
