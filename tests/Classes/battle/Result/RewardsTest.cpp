/*
 * Checks how rewards are summed and merged into entries, and how experience turns into levels. The
 * reward test passes JSON lists straight in; the level tests read a table of four levels from the
 * global data pool, which their fixture fills before each test and clears afterwards.
 */
#include "Classes/battle/Result/Rewards.h"

#include "Classes/battle/Result/PlayerLevels.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"

#include <gtest/gtest.h>

using Entries = std::vector<Rewards::Entry>;

TEST(Rewards, AreSortedByTypeAndMerged)
{
	const Ref<Array> rewards = ZKNetConnection::parseJsonArray(R"([
		{"type": 1, "id": 1, "vol": 100}, {"type": 1, "id": 1, "vol": 20}, {"type": 5, "id": 8, "vol": 7}, 3,
		{"type": 21, "id": 102, "vol": 1, "new_fg": 1}, {"type": 21, "id": 101, "vol": 1}, {"type": 21, "vol": 1},
		{"type": 2, "id": 9, "vol": 4}])");
	const Ref<Array> cards = ZKNetConnection::parseJsonArray(R"([
		{"get_item_id": "101", "get_item_vol": "1", "get_item_new_fg": "1"}, {"get_item_id": "101", "get_item_vol": "1"}])");
	const Ref<Array> items = ZKNetConnection::parseJsonArray(R"([
		{"get_item_id": "9", "get_item_vol": "2", "get_item_extra_vol": "1"}, {"get_item_id": "10", "get_item_vol": "1"},
		{"get_item_id": "9", "get_item_vol": "2"}])");

	EXPECT_EQ(Rewards::sum(rewards, Rewards::money), 120);
	EXPECT_EQ(Rewards::sum(rewards, Rewards::experience), 7);
	// Card 101 counts two from the cards and one from the rewards, and a single new flag marks the
	// merged entry. The bare 3 and the card without an id leave no entry.
	EXPECT_EQ(Rewards::mergeCards(cards, Rewards::getRewardCards(rewards)),
	          (Entries{{101, 3, 0, true}, {102, 1, 0, true}}));
	// Item 9 comes to 2 + 1 extra + 2 = 5, while the 4 from the rewards stay an entry of their
	// own.
	EXPECT_EQ(Rewards::mergeItems(items, Rewards::getRewardItems(rewards)), (Entries{{10, 1}, {9, 5, 1}, {9, 4}}));
	EXPECT_TRUE(Rewards::mergeItems(nullptr, Rewards::getRewardItems(nullptr)).empty());
}

class PlayerLevelsTest : public testing::Test {
	void SetUp() override
	{
		ZKNetConnection::commitDataPool(R"({"st": {"exp_data": {
			"1": {"exp": 0, "ap": 20, "cost": 60, "reward_disp": "first"},
			"2": {"exp": 40, "ap": 21, "cost": 60, "reward_disp": "-"},
			"3": {"exp": 100, "ap": 23, "cost": 59, "reward_disp": "tea"},
			"4": {"exp": 200, "ap": 23, "cost": 63, "reward_disp": ""}}}})");
	}
	void TearDown() override { dataPool().clear(); }
};

TEST_F(PlayerLevelsTest, OneGainMayPassSeveralLevelsAndEndsWithTheTable)
{
	PlayerLevels::Progress progress(1, 10);
	EXPECT_EQ(progress.getPercent(), 25);
	EXPECT_EQ(progress.getPercent(500), 100);
	EXPECT_FALSE(progress.add(29));
	// The table's experience is a running total: 10 + 29 + 111 = 150 passes 40 and 100 at once and
	// lies halfway from 100 to 200.
	EXPECT_TRUE(progress.add(111));
	EXPECT_EQ(progress.level, 3);
	EXPECT_EQ(progress.getPercent(), 50);

	EXPECT_TRUE(progress.add(100000));
	EXPECT_EQ(progress.level, 4);
	EXPECT_FALSE(progress.add(1)) << "no level follows the table's last";
	EXPECT_EQ(progress.getPercent(), 100);
}

TEST_F(PlayerLevelsTest, RaisesAreNeverNegative)
{
	EXPECT_EQ(PlayerLevels::getPlayerLevelUpAddAP(1, 3), 3);
	// The cost falls from 60 to 59, which counts as no raise.
	EXPECT_EQ(PlayerLevels::getPlayerLevelUpAddDeckCost(1, 3), 0);
	// Only levels after the first one given count, and "-" or an empty text is no item, so just
	// the tea is left.
	EXPECT_EQ(PlayerLevels::getPlayerLevelUpAddItemCount(1, 4), 1);
	EXPECT_EQ(PlayerLevels::getPlayerLevelUpAddItemCount(3, 4), 0);
}
