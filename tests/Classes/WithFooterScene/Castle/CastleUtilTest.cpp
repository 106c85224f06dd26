/*
 * Feeds the castle helpers with small records built by hand and checks their limits: the
 * percentage of a boss's strength, the text of a remaining time and the choice of sieges to show.
 */
#include "Classes/WithFooterScene/Castle/CastleUtil.h"

#include "model/RaidInfoData.h"

#include <gtest/gtest.h>

TEST(CastleUtil, TheBarIsEmptyWithoutAMaximumAndNeverOverflows)
{
	// 999 of 1000 is rounded down to 99, so only a full bar says 100. Two billion times 100
	// doesn't fit into 32 bits.
	for (const auto [hp, most, percent] :
	     {std::array{999, 1000, 99}, {5, 0, 0}, {2000000000, 2000000000, 100}, {-5, 10, 0}, {30, 10, 100}}) {
		const Ref<Dictionary> record = Dictionary::create(), unit = Dictionary::create();
		unit->set("hp", most);
		record->set("hp", hp);
		record->set("raid_boss_unit", unit);
		const Ref<RaidInfoData> raid = RaidInfoData::create(record);
		EXPECT_EQ(castle::getHpPercent(*raid), percent) << hp << " of " << most;
	}
}

TEST(CastleUtil, TimeStopsAtZero)
{
	EXPECT_EQ(castle::getTimeText(3661), "01:01:01");
	EXPECT_EQ(castle::getTimeText(-1), "00:00:00");
}

// In these lists the first open siege is shown with the one after it. In "xo" nothing follows, so
// the closed one before it joins in.
TEST(CastleUtil, TheRulesNameTwoSiegesAtMost)
{
	// "x" is closed, "o" open; the answer is their places.
	for (const auto& [sieges, expected] :
	     {std::pair<std::string, std::string>{"xxoo", "23"}, {"xo", "01"}, {"xxx", ""}, {"oxo", "01"}, {"", ""}}) {
		const Ref<Array> list = Array::create();
		for (const char state : sieges) {
			const Ref<Dictionary> siege = Dictionary::create();
			siege->set("is_closed", int(state == 'x'));
			// The size before appending is the siege's index.
			siege->set("place", std::to_string(list->size()));
			list->append(siege);
		}
		std::string shown;
		for (const Ref<Dictionary>& siege : castle::getShownSchedules(list))
			shown += textOf(siege->get("place"));
		EXPECT_EQ(shown, expected) << sieges;
	}
}
