/*
 * Checks the plain rules behind the quest screens: where rows and chapters stand on the circle,
 * which layout shows a range of ranks, and how helpers are filtered and sorted. No scene is
 * needed, as the tests call the rules with fixed input and compare the results.
 */
#include "Classes/WithFooterScene/Quest/EndlessQuestRewardParts.h"
#include "Classes/WithFooterScene/Quest/HelperOrder.h"
#include "Classes/WithFooterScene/Quest/QuestCircle.h"
#include "model/CardData.h"
#include "net/QVJsonParser.h"

#include <gtest/gtest.h>

namespace {

TEST(QuestCircleTest, PlacesRowsAndChapters)
{
	// One more row lifts the first one by 74, from 523 to 597.
	EXPECT_EQ(questCircle::getFirstRowY(4, -122), 523);
	EXPECT_EQ(questCircle::getFirstRowY(5, -122), 597);
	EXPECT_FLOAT_EQ(questCircle::getX(-276), 228);
	EXPECT_FLOAT_EQ(questCircle::getX(500), -140) << "beyond the arc";
	for (const auto& [chapter, open, offset] : {std::tuple{5, 5, 1}, {4, 4, 0}, {2, 9, 0}, {6, 9, 3}})
		EXPECT_EQ(questCircle::getChapterOffset(chapter, open), offset) << chapter << " of " << open;
}

TEST(EndlessQuestRewardPartsTest, ChoosesALayoutWithRoomForTheRanks)
{
	// The length of the numbers counts as well as the size of the range: 5 and 100 are both single
	// ranks, yet get different layouts.
	for (const auto& [first, last, layout] : {std::tuple{5, 5, "reward_pnl12"},
	                                          {100, 100, "reward_pnl13"},
	                                          {1, 1000, "reward_pnl14"},
	                                          {11, 50, "reward_pnl11"}})
		EXPECT_STREQ(EndlessQuestRewardParts::getRankingLayout(first, last), layout);
}

TEST(HelperOrderTest, FiltersAndSorts)
{
	const Ref<Dictionary> reply = QVJsonParser::parse(R"({"helpers": [
	    {"player_user_id": "99",  "card_attr": 1, "card_atk": 50, "card_rarity": 4, "card_rank": 1, "card": {"hp": 1}},
	    {"player_user_id": "100", "card_attr": 2, "card_atk": 50, "card_rarity": 3, "card_rank": 3, "card": {"hp": 3}},
	    {"player_user_id": "7",   "card_attr": 1, "card_atk": 80, "card_rarity": 4, "card_rank": 2, "card": {"hp": 2}}]})");
	std::vector<Ref<CardData>> cards;
	std::vector<HelperOrder::Helper> helpers;
	for (const auto element : *reply->get<Array>("helpers")) {
		const auto* const record = as<Dictionary>(element);
		// cards keeps a reference of its own, so the card outlives this loop even if the helper
		// holds a bare pointer.
		helpers.push_back({record, cards.emplace_back(CardData::create(record->get<Dictionary>("card")))});
	}

	const struct {
		HelperOrder order;
		// Places in helpers, not user ids: filter 1 keeps records 0 and 2, unsorted leaves them in
		// the order of the reply, and troops gives 1, 2, 0 for hp 3, 2, 1.
		std::vector<int> expected;
	} cases[] = {
	    {{0, HelperOrder::attack}, {2, 1, 0}}, // "100" before "99"
	    {{0, HelperOrder::rarity}, {2, 0, 1}}, {{0, HelperOrder::troops}, {1, 2, 0}},
	    {{1, HelperOrder::attack}, {2, 0}},    {{1, HelperOrder::unsorted}, {0, 2}},
	    {{4, HelperOrder::attack}, {}},
	};
	for (const auto& [order, expected] : cases)
		EXPECT_EQ(order.arrange(helpers), expected) << "filter " << order.filter << ", sort " << order.sort;
}

} // namespace
