// Small rules of the warlord pages.
#include "Classes/WithFooterScene/Busyou/BusyouExtraListLayer.h"
#include "model/CardDataZukanSp.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"

#include <gtest/gtest.h>

TEST(BusyouPages, KindsAreShownAtTheirBest)
{
	// Cards 2 and 3 name each other as next, so the walk from 1 goes 1, 2, 3 and stops there
	// instead of returning to 2.
	ZKNetConnection::commitDataPool(R"({"st": {
		"card_data": {"1": {"after_id": 2, "active_id": 10, "passive_id": [20, 22, 0]}, "2": {"after_id": 3}, "3": {"after_id": 2}},
		"active_skill_data": {"10": {"super_active_id": 11}, "11": {"mortal_max_lvl": 20}},
		"passive_skill_data": {"20": {"super_passive_id": 21}, "22": {"mortal_max_lvl": 10}}}})");
	EXPECT_EQ(BusyouExtraListLayer::getLastEvolution(1), 3) << "a chain that runs in a ring ends too";
	// A card without a record is its own last evolution.
	EXPECT_EQ(BusyouExtraListLayer::getLastEvolution(9), 9);

	const CardDataZukanSp card(1);
	// The 20 belongs to skill 11, the super form of the card's active skill 10.
	EXPECT_EQ(card.getActiveIDLvl(), 20);
	EXPECT_EQ(card.getPassiveID(0), 21);
	EXPECT_TRUE(card.isPassiveKiwami(0));
	EXPECT_FALSE(card.isPassiveKiwami(1));
	EXPECT_EQ(card.getPassiveIDLvl(1), 10);
	dataPool().clear();
}
