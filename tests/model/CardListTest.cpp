/*
 * Checks in which order, and after which filters, a CardList hands out the cards of the pool. The
 * fixture puts the same four owned cards and four kinds there for every test, and numbers() turns
 * a list into card numbers to compare. Sorting and filtering share these records, so a changed
 * field can move several expected lists at once.
 */
#include "model/CardList.h"

#include "tests/model/Pool.h"

namespace {

/// Cards 11 and 14 are alike but for their kinds, 1 and 4. Power: 11 and 14 279, 12 878 and 13 972.
class CardListTest : public PoolTest {
protected:
	// The boon of kind 4 ended at time 2 while the others run to 2000000000. So card 14 comes last
	// in sort types 25 to 27, although its value of 6 is above the 5 of card 11.
	CardListTest()
	{
		receive(R"({"pc": {"cards": {
			"14": {"id": 14, "card_id": 4, "date": 100, "rarity": 3, "lvl": 2, "hp": 100, "atk": 300, "def": 100, "cost": 5,
				"attribute": 1},
			"12": {"id": 12, "card_id": 2, "date": 200, "rarity": 3, "lvl": 9, "hp": 200, "atk": 900, "def": 300, "cost": 9,
				"attribute": 2, "favorite": 1},
			"11": {"id": 11, "card_id": 1, "date": 100, "rarity": 3, "lvl": 1, "hp": 100, "atk": 300, "def": 100, "cost": 5,
				"attribute": 1},
			"13": {"id": 13, "card_id": 3, "date": 300, "rarity": 4, "lvl": 5, "hp": 900, "atk": 500, "def": 200, "cost": 7,
				"attribute": 3, "card_type": 1}}},
			"st": {"card_data": {
			"1": {"ID": 1, "zukan_no": 30, "speed_type": 1, "attack_speed": 60, "seek_range_type": 0, "attack_speed_type": 1,
				"extra_effect_type": 1, "extra_effect_value": 5, "extra_effect_begin": 1, "extra_effect_end": 2000000000},
			"2": {"ID": 2, "zukan_no": 10, "speed_type": 1, "attack_speed": 60, "seek_range_type": 2, "attack_speed_type": 3,
				"extra_effect_type": 2, "extra_effect_value": 7, "extra_effect_begin": 1, "extra_effect_end": 2000000000},
			"3": {"ID": 3, "zukan_no": 40, "speed_type": 1, "attack_speed": 60, "seek_range_type": 1, "attack_speed_type": 0,
				"extra_effect_type": 4, "extra_effect_value": 9, "extra_effect_begin": 1, "extra_effect_end": 2000000000},
			"4": {"ID": 4, "zukan_no": 20, "speed_type": 1, "attack_speed": 60, "seek_range_type": 0, "attack_speed_type": 1,
				"extra_effect_type": 1, "extra_effect_value": 6, "extra_effect_begin": 1, "extra_effect_end": 2}}}})");
	}

	// Built before the constructor's body fills the pool, so the cards must be read when a list is
	// asked for.
	CardList list;
};

TEST_F(CardListTest, SortsByEveryType)
{
	// Types 0, 28 and -1 leave the cards in the order of the reply. Types 2 and 3 fit the dates
	// 300, 200, 100 and 100, downwards and upwards. The tied cards 11 and 14 keep their order in
	// both, so the second isn't simply the first reversed.
	const struct {
		int sort;
		std::vector<int> cards;
	} cases[] = {
	    {0, {14, 12, 11, 13}},  {1, {12, 14, 11, 13}},  {2, {13, 12, 11, 14}},  {3, {11, 14, 12, 13}},
	    {4, {13, 12, 11, 14}},  {5, {12, 11, 14, 13}},  {6, {12, 13, 14, 11}},  {7, {11, 14, 13, 12}},
	    {8, {12, 13, 11, 14}},  {9, {11, 14, 13, 12}},  {10, {12, 13, 11, 14}}, {11, {11, 14, 13, 12}},
	    {12, {13, 12, 11, 14}}, {13, {11, 14, 12, 13}}, {14, {13, 11, 12, 14}}, {16, {12, 14, 11, 13}},
	    {17, {12, 13, 11, 14}}, {18, {11, 14, 13, 12}}, {19, {13, 12, 11, 14}}, {20, {11, 14, 12, 13}},
	    {21, {12, 13, 11, 14}}, {22, {11, 14, 13, 12}}, {23, {12, 11, 14, 13}}, {24, {13, 11, 14, 12}},
	    {25, {11, 13, 12, 14}}, {26, {12, 13, 11, 14}}, {27, {13, 12, 11, 14}}, {28, {14, 12, 11, 13}},
	    {-1, {14, 12, 11, 13}},
	};
	const LogCatcher log; // hears of type 0
	for (const auto& c : cases)
		EXPECT_EQ(numbers(list.createCardList(0, 0, 0, c.sort, CardList::ownCards)), c.cards) << "sort type " << c.sort;
	// One message for the whole table: the fallback for -1 is silent.
	EXPECT_EQ(log.count("createCardList"), 1);
	// Card 12 is the only favourite.
	EXPECT_EQ(numbers(list.createCardList(0, 0, 0, CardList::favoriteFirst, CardList::ownCards)).front(), 12);
}

TEST_F(CardListTest, Filters)
{
	// A filter of 0 is off. Attributes 7 and -1 match no card and give an empty list, while rarity
	// 6 lets all of them through. Each result keeps the order of zukan_no, which is 12, 14, 11,
	// 13.
	const struct {
		int attribute, purpose, rarity;
		std::vector<int> cards;
	} cases[] = {
	    {0, 0, 0, {12, 14, 11, 13}},
	    {1, 0, 0, {14, 11}},
	    {7, 0, 0, {}},
	    {-1, 0, 0, {}},
	    {0, 0, 4, {13}},
	    {0, 0, 6, {12, 14, 11, 13}},
	    {0, 1, 0, {12, 14, 11}},
	    {0, 2, 0, {12, 14, 11}},
	    {0, 3, 0, {}},
	    {0, 4, 0, {14, 13}},
	    {0, 7, 0, {14, 11, 13}},
	    {0, 9, 3, {12, 14, 11}},
	    {0, 10, 0, {}},
	    {0, 11, 0, {12, 14, 11, 13}},
	};
	// Purposes may depend on the base: number 4 leaves out card 11, the base itself, along with
	// the favourite 12.
	list.setBaseCard(11);
	for (const auto& c : cases)
		EXPECT_EQ(
		    numbers(list.createCardList(c.attribute, c.purpose, c.rarity, CardList::zukanNoUp, CardList::ownCards)),
		    c.cards)
		    << "filters " << c.attribute << ", " << c.purpose << ", " << c.rarity;
}

TEST_F(CardListTest, ListsKindsToo)
{
	// These are numbers of kinds, not of cards; their zukan_no run 10, 20, 30, 40.
	EXPECT_EQ(numbers(list.createCardList(0, 0, 0, CardList::zukanNoUp, CardList::cardKinds)),
	          (std::vector{2, 4, 1, 3}));
	// A source that is neither of the two known ones gives an empty list, not null.
	EXPECT_TRUE(list.createCardList(0, 0, 0, CardList::zukanNoUp, 2)->isEmpty());
}

} // namespace
