// The models that hold one record each. Their getters are one line; here stand those that do more than read their key.
#include "model/Records.h"
#include "model/ChapterListData.h"
#include "model/ExchangeMedalData.h"
#include "model/ItemData.h"
#include "model/LoginBonusData.h"
#include "model/MapDataOther.h"
#include "model/PcMapData.h"
#include "model/PresentData.h"
#include "model/QuestEventStatusData.h"
#include "model/RaidInfoData.h"
#include "model/RegionMapData.h"
#include "model/ScenarioListData.h"
#include "model/UnionData.h"
#include "tests/model/Pool.h"

namespace {

using RecordsTest = PoolTest;

// Item names come from the item's data and counts from the player's item array, so either can
// exist without the other.
TEST_F(RecordsTest, ItemsThatDontExistAnswerToo)
{
	EXPECT_EQ(ItemData::createHaveItemData(7)->name(), "");
	EXPECT_EQ(ItemData::getPresentTicketCount(), 0);
	receive(R"({"st": {"item_data": {"105": {"name": "贈答券"}}}, "pc": {"item": [3, 4.9]}})");
	EXPECT_EQ(ItemData::getPresentTicketName(), "贈答券");
	EXPECT_EQ(ItemData::getHaveItemCount(1), 4);
	// The ticket has a name now, but the player's array ends long before its index.
	EXPECT_EQ(ItemData::getPresentTicketCount(), 0);
	// An empty limit is shown as a word, not as a blank.
	EXPECT_EQ(ExchangeMedalData::create(parse(R"({"medal_limit_dummy": ""})"))->medal_limit_dummy(), "なし");
	// Not just 1 but another number above 0 counts as received.
	EXPECT_TRUE(PresentData::create(parse(R"({"isReceive": 2})"))->isReceive());
	// The title is the second element of gra_id. The copy's picture isn't in an array of two and
	// answers 0.
	EXPECT_EQ(LoginBonusData::create(parse(R"({"gra_id": [5, 6]})"))->gra_id_title(), 6);
	EXPECT_EQ(LoginBonusData::create(parse(R"({"gra_id": [5, 6]})"))->gra_id_copy(), 0);
}

TEST_F(RecordsTest, IdsReadTheSameAsNumbersAndAsTexts)
{
	const Ref<Dictionary> record = parse(R"({"text": "20000020", "number": 20000020})");
	EXPECT_EQ(Records::getText(record, "text"), "20000020");
	// All eight digits must survive. A default stream format with six significant digits would
	// give 2e+07, which no longer matches the ID sent as text.
	EXPECT_EQ(Records::getText(record, "number"), "20000020");
	EXPECT_EQ(Records::getText(record, "missing"), "");
	EXPECT_EQ(Records::getText(nullptr, "text"), "");
}

TEST_F(RecordsTest, RaidsNameTheirPlayersInATextOfTheirOwn)
{
	const Ref<Dictionary> record = parse(R"({"rest_battle_count": 3})");
	const Ref<RaidInfoData> raid = RaidInfoData::create(record);
	// This getter wants a text, so the number 3 reads as empty.
	EXPECT_EQ(raid->rest_battle_count(), "");
	EXPECT_FALSE(raid->pc_list());
	// The list arrives as percent-encoded JSON inside a text. The key is added after the raid was
	// created and asked once, so the raid must share its record and must not remember the earlier
	// null.
	record->set("pc_list_json", "%7B%22a%22%3A1%7D");
	ASSERT_TRUE(raid->pc_list());
	EXPECT_EQ(intOf(raid->pc_list()->get("a")), 1);
}

TEST_F(RecordsTest, TheServerSaysWhichWinsToShow)
{
	const std::pair<const char*, int> cases[] = {{"daily", 1}, {"league", 2}, {"period", 3}, {"weekly", 0}};
	EXPECT_EQ(UnionData::displayWins(), 0);
	for (const auto& [which, wins] : cases) {
		// Every reply carries all three counts, so only wins_display can make the difference; a
		// name without a count of its own, such as weekly, gives 0.
		receive(format(R"({"display_reward": {"wins_display": "%s", "daily_wins": 1, "league_wins": 2,
		                                      "period_wins": 3}})",
		               which));
		EXPECT_EQ(UnionData::displayWins(), wins) << which;
	}
}

TEST_F(RecordsTest, TheMapHasCastles)
{
	EXPECT_EQ(MapData::create()->getMapNumber(), 0);
	EXPECT_FALSE(RegionMapData::createByID(1, 1));
	// castle_used_point is indexed by area, then by castle. Area 1 is a number where a list
	// belongs, and the entry "a" of map_data is no record; both have to be passed over.
	receive(R"({"map": {"current_map_number": 7, "limit_map_number": 5, "castle_used_point": [[], 8, [0, 30]]},
		"other_map": {"current_map_number": 4, "limit_map_number": 5}, "st": {"map_data": {"a": 5,
		"b": {"area_id": 2, "castle_id": 1, "castle_name": "清洲"}, "c": {"area_id": 2, "castle_id": 2}}}})");
	const Ref<MapData> map = MapData::create();
	// The lower of current and limit: 7 is cut to 5 here, while the other map's 4 stays.
	EXPECT_EQ(map->getCurrentMapNumberWithLimit(), 5);
	EXPECT_EQ(MapDataOther::create()->getCurrentMapNumberWithLimit(), 4);
	const struct {
		int area, castle, points;
	} cases[] = {{2, 1, 30}, {2, 9, 0}, {2, -1, 0}, {1, 0, 0}, {9, 0, 0}, {-1, 0, 0}};
	for (const auto& c : cases)
		EXPECT_EQ(map->getCastleUsedPoint(c.area, c.castle), c.points) << c.area << ", " << c.castle;

	// Castles are found by area_id and castle_id; the keys "b" and "c" don't matter.
	EXPECT_EQ(RegionMapData::createByID(2, 1)->getCastleName(), "清洲");
	EXPECT_FALSE(RegionMapData::createByID(2, 3));
	// Maps an area to its number of castles: area 2 has two.
	EXPECT_EQ(RegionMapData::getCastlesInArea(), (std::map<int, int>{{2, 2}}));
	// Areas are numbered from 1 to 12; the numbers just outside have no name.
	EXPECT_EQ(MapData::getAreaName(1) + MapData::getAreaName(12), "蝦夷琉球");
	EXPECT_EQ(MapData::getAreaName(0) + MapData::getAreaName(13) + MapData::getAreaName(-1), "");
}

TEST_F(RecordsTest, QuestsOpenAndClose)
{
	receive(R"({"pc": {"chapter_list": {"1": {"open_fg": 2}, "2": {"open_fg": 0}},
		"scenario_list": {"x": {"section_id": "31", "is_endless": 1, "scenario_id": 9}}},
		"endless": {"list": {"9": {"begin": 100, "end": 200}}}})");
	// The flag is 2, so a chapter is open for more than the value 1. A flag of 0 and a missing
	// chapter both mean closed.
	EXPECT_TRUE(ChapterListData::isChapterEnable(1));
	EXPECT_FALSE(ChapterListData::isChapterEnable(2));
	EXPECT_FALSE(ChapterListData::isChapterEnable(3));
	EXPECT_FALSE(ScenarioListData::createWithSectionID(32));

	// The record holds the section as the text "31" and is found by the number, whatever its key
	// is.
	const Ref<ScenarioListData> section = ScenarioListData::createWithSectionID(31);
	ASSERT_TRUE(section);
	// Begin and end both belong to the period. It is found through the section's scenario_id, 9.
	const std::pair<int, bool> cases[] = {{99, false}, {100, true}, {200, true}, {201, false}};
	for (const auto& [time, isOpen] : cases)
		EXPECT_EQ(section->isOpenEndlessQuest(time), isOpen) << time;
	receive(R"({"endless": {"list": {"9": {"begin": 0}}}})");
	// 150 lay inside the period before; a begin of 0 closes the quest. The section is older than
	// this reply, so the period must be looked up at each call.
	EXPECT_FALSE(section->isOpenEndlessQuest(150));
}

TEST_F(RecordsTest, EventsShowABalloon)
{
	// No value at all, rather than an empty text, says that there is no balloon to show.
	EXPECT_EQ(QuestEventStatusData::getBalloonText(), std::nullopt);
	receive(R"({"quest_event_status": {"endless_status": 1}})");
	EXPECT_EQ(QuestEventStatusData::getBalloonText(), "ほろ記中！");
	receive(R"({"quest_event_status": {"collabo_status": 1}})");
	EXPECT_EQ(QuestEventStatusData::getBalloonText(), "コラボ中！");
}

} // namespace
