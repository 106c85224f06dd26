/*
 * Checks how decks are read from the pool, how the rear guard is filled from the cards a deck
 * leaves free, and how units wrap own cards or helpers. The fixture's reply supplies the player,
 * two decks and seven cards. Deck cost ties the classes together: what a deck or a list of units
 * leaves of deck_cost_max sets the budget of EngoDeck, which then picks cards by power for cost.
 * Tests change the pool with further replies and ask again.
 */
#include "model/DeckData.h"
#include "model/EngoDeck.h"
#include "model/UnitData.h"
#include "tests/model/Pool.h"

namespace {

/// Cards 1 to 3 cost 3 each and stand in decks; 4 to 7 are free, 7 is no warlord. 1800 hp are a power of 1000.
class DeckTest : public PoolTest {
protected:
	DeckTest()
	{
		receive(
		    R"({"pc": {"level": 13, "deck_num_max": 2, "current_deck": 1, "deck_cost_max": 9, "deck_name": ["先陣", 5],
			"deck": [[1, 0, 2], [2, 3, 0, 0, 0]], "deck_pos": [[4, -1, 8], [0, 1, -1, -1, -1]], "cards": {
			"1": {"id": 1, "card_id": 1, "cost": 3, "atk": 10, "def": 1, "hp": 180},
			"2": {"id": 2, "card_id": 1, "cost": 3, "atk": 20, "def": 2, "hp": 180},
			"3": {"id": 3, "card_id": 1, "cost": 3, "atk": 30, "def": 3, "hp": 180},
			"4": {"id": 4, "card_id": 1, "cost": 10, "hp": 1800}, "5": {"id": 5, "card_id": 1, "cost": 25, "hp": 45000},
			"6": {"id": 6, "card_id": 1, "cost": 20, "hp": 1800},
			"7": {"id": 7, "card_id": 1, "cost": 1, "hp": 1800, "card_type": 1}}},
			"st": {"card_data": {"1": {"speed_type": 1, "attack_speed": 60}}}, "atozonae_factor": 3})");
	}

	// Keeps the order in which the cards were picked, so tests can check the ranking and not just
	// the choice.
	static std::vector<int> cardsOf(const EngoDeck& deck)
	{
		std::vector<int> cards;
		for (const EngoCard& card : deck.getEngoDeck())
			cards.push_back(card.getCardIndex());
		return cards;
	}
};

TEST_F(DeckTest, ReadsADeck)
{
	DeckData deck(0);
	EXPECT_EQ(deck.getName(), "先陣");
	// Empty slots count too: [1, 0, 2] has three.
	EXPECT_EQ(deck.getCardMax(), 3);
	EXPECT_EQ(deck.getCardID(2), 2);
	EXPECT_EQ(deck.getCardPos(2), 8);
	EXPECT_EQ(deck.getCardID(7), 0);
	EXPECT_EQ(deck.getTotalCost(), 6);
	// Attack and defence of cards 1 and 2: 10 + 1 + 20 + 2.
	EXPECT_EQ(deck.getTotalPower(), 33);
	EXPECT_EQ(deck.getLeftCost(), 3);

	// -1 stands for the current deck, which the pool sets to 1.
	EXPECT_EQ(DeckData(-1).getDeckIndex(), 1);
	// The second name is the number 5, not a text, and reads as empty.
	EXPECT_EQ(DeckData(1).getName(), "");
	EXPECT_EQ(DeckData(9).getCardMax(), 0);

	// The next reply replaces what the deck has looked up.
	receive(R"({"pc": {"deck": [[3]], "deck_pos": [[5]]}})");
	EXPECT_EQ(deck.getCardID(0), 3);
	EXPECT_EQ(deck.getCardPos(0), 5);
}

TEST_F(DeckTest, KnowsTheCardsInUse)
{
	EXPECT_EQ(DeckData::getUseCards(true), (std::set{1, 2, 3}));
	// false asks for the current deck alone, true for all decks. The 0 in the next call is an int
	// and picks the overload for a deck index, so false and 0 must not be swapped.
	EXPECT_EQ(DeckData::getUseCards(false), (std::set{2, 3}));
	EXPECT_EQ(DeckData::getUseCards(0), (std::set{1, 2}));
	EXPECT_TRUE(DeckData::isUseCard(1, true));
	EXPECT_FALSE(DeckData::isUseCard(1, false));
	EXPECT_FALSE(DeckData::isUseCard(4, true));
	// The reply claims far more decks than the pool holds; the search must still end and find
	// nothing.
	receive(R"({"pc": {"deck_num_max": 2147483647}})");
	EXPECT_FALSE(DeckData::isUseCard(4, true));
	EXPECT_TRUE(DeckData::isDeckMax());
}

TEST_F(DeckTest, FillsTheRearGuardByPowerForCost)
{
	// Power 1000 for 10, 25000 for 25, 1000 for 20, 117 for card 3; the budget is 30.
	EngoDeck rearGuard(0);
	// Ten times the cost that deck 0 leaves: 9 − 6 = 3 gives 30.
	EXPECT_EQ(rearGuard.getEngoCostMax(), 30);
	// Card 5 has the best ratio, 1000, and leaves 5 of the budget. Cards 4 and 6 come next but
	// cost 10 and 20, so they are passed over and card 3 still fits with its 3.
	EXPECT_EQ(cardsOf(rearGuard), (std::vector{5, 3}));
	EXPECT_EQ(rearGuard.getEngoCost(), 28);
	EXPECT_EQ(rearGuard.getEngoPower(), 25117);
	EXPECT_EQ(rearGuard.getEngoPoint(), 7); // 2.5117 × 3
	EXPECT_EQ(textOf(rearGuard.createArrayEngoCards()->get(0)), "5");
	EXPECT_TRUE(rearGuard.isEngoCard(3));
	EXPECT_FALSE(rearGuard.isEngoCard(4));

	rearGuard.makeEngoDeck(std::set{5, 1}); // 9 − 28: no cost is left
	EXPECT_EQ(rearGuard.getEngoCardNum(), 0);

	// One level lower than in the fixture there is no rear guard at all, and no budget.
	receive(R"({"pc": {"level": 12}})");
	rearGuard.makeEngoDeck(0);
	EXPECT_EQ(rearGuard.getEngoCardNum(), 0);
	EXPECT_EQ(rearGuard.getEngoCostMax(), 0);
}

TEST_F(DeckTest, ChoosesAmongEqualRatios)
{
	// {index, power, cost}: ratio 100 for all; a free card comes before any other.
	EngoDeck rearGuard;
	rearGuard.makeEngoDeck({{1, 1000, 10}, {2, 900, 9}, {3, 500, 5}, {4, 2500, 25}}, 3);
	// At equal ratios the cheaper card goes first: 5 + 9 + 10 = 24, and 25 more would exceed 30.
	EXPECT_EQ(cardsOf(rearGuard), (std::vector{3, 2, 1}));
	rearGuard.makeEngoDeck({{1, 1000, 10}, {3, 500, 0}, {2, 0, 0}}, 0);
	// With a budget of 0 only the free cards fit; card 1 costs 10.
	EXPECT_EQ(cardsOf(rearGuard), (std::vector{2, 3}));
	rearGuard.makeEngoDeck({{1, 125000, 1}}, 1);
	EXPECT_EQ(rearGuard.getEngoPoint(), 37); // 37.5
}

TEST_F(DeckTest, AUnitIsAnOwnCardOrAHelper)
{
	UnitData own, helper, none;
	EXPECT_TRUE(own.setCard(2));
	EXPECT_TRUE(helper.setCard(parse(R"({"id": 50, "card_id": 1, "cost": 9, "hp": 70})"), true));
	helper.setHelperDictionary(parse(R"({"social_status": 1})"));
	EXPECT_FALSE(none.setCard(0));
	EXPECT_EQ(none.getCardIndex(), -1);

	const UnitData copy = helper;
	EXPECT_TRUE(copy.isHelper());
	EXPECT_EQ(copy.getSetDictionary(), helper.getSetDictionary());
	EXPECT_EQ(copy.getHelperDictionary(), helper.getHelperDictionary());
	// A copy shares both records but has a card object of its own.
	EXPECT_NE(copy.getCardData(), helper.getCardData());
	EXPECT_TRUE(own.isGuildMember());
	EXPECT_FALSE(copy.isGuildMember());

	const std::vector<UnitData> units = {own, helper, none};
	// Only the own card counts, with its cost of 3; the helper's 9 is left out. That leaves 6 and
	// a budget of 60 below.
	EXPECT_EQ(UnitData::getCost(units), 3);
	EXPECT_EQ(UnitData::getLeftCost(units), 6);
	EXPECT_EQ(UnitData::getUseCards(units), std::set{2});
	EngoDeck rearGuard;
	rearGuard.makeEngoDeck(units);
	EXPECT_EQ(rearGuard.getEngoCostMax(), 60);
	EXPECT_FALSE(rearGuard.isEngoCard(2));

	EXPECT_EQ(own.getNowHP(), 180);
	receive(R"({"deck_hp_remain": {"2": {"hp_remain": 0}, "50": {"hp_remain": 0}}})");
	// A remainder of 0 is a real value, unlike the missing entry before, which meant full hp. The
	// helper ignores the entry under its ID.
	EXPECT_EQ(own.getNowHP(), 0);
	EXPECT_EQ(helper.getNowHP(), 70);
}

} // namespace
