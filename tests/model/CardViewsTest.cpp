/*
 * Checks the classes that present a card from different records: a kind in st.card_data, a card
 * that a battle describes, and a card in another player's deck. PoolTest empties the pool around
 * each test, so a test hands in the kinds it needs with receive() and then builds its cards. A
 * later reply adds to the pool, so decks can arrive in a second receive() while the kinds stay.
 */
#include "model/CardDataBattle.h"
#include "model/CardDataOtherPC.h"
#include "model/CardDataZukan.h"
#include "model/StCardData.h"
#include "tests/model/Pool.h"

namespace {

using CardViewsTest = PoolTest;

constexpr char kinds[] = R"({"st": {"card_data": {
	"7": {"ID": 7, "name": "焔政", "rarity": 3, "cost": 9, "level_max": 40, "hp_base_value": 100, "hp_level_value": 5,
		"flag_id": 1, "passive_id": [20, 1]},
	"8": {"ID": 8, "name": "A", "rarity": 6, "flag_id": 2}, "9": {"ID": 9}, "10": {"ID": 10, "card_type": 1, "flag_id": 2}}},
	"pc": {"flag": [9, 1]}})";

TEST_F(CardViewsTest, AKindIsACardOfLevelOne)
{
	receive(kinds);
	const CardDataZukan kind(7);
	EXPECT_TRUE(kind.isValid());
	EXPECT_EQ(kind.getID(), 7);
	EXPECT_EQ(kind.getCardID(), 7);
	EXPECT_EQ(kind.getLvl(), 1);
	// Level 1 already counts one step of growth: 100 + 1 × 5 = 105.
	EXPECT_EQ(kind.getHp(), 105);
	EXPECT_EQ(kind.getPassiveID(0), 20);
	// Slot 1 holds the ID 1, which counts as empty.
	EXPECT_EQ(kind.getPassiveEmptySlotIndex(), 1);
	EXPECT_EQ(kind.getNameAndRarity(), "焔政(SR)");
	EXPECT_EQ(CardDataZukan(8).getNameAndRarity(), "A");

	const CardDataZukan missing(99);
	EXPECT_FALSE(missing.isValid());
	EXPECT_EQ(missing.getName(), "");
	EXPECT_EQ(missing.getLvl(), 1);

	const CardDataZukan byRecord(dataPool().getDictionary("st.card_data.7"));
	EXPECT_EQ(byRecord.getID(), 7);
	// Built from a record, the card reads getID() from it but has no card ID.
	EXPECT_EQ(byRecord.getCardID(), 0);
}

TEST_F(CardViewsTest, ThePictureBookCountsWarlordsWithAPage)
{
	int total = 5;
	EXPECT_EQ(CardDataZukan::getZukanNum(total), 0);
	// The total is overwritten even when there is nothing to count.
	EXPECT_EQ(total, 0);
	receive(kinds);
	EXPECT_EQ(CardDataZukan::getZukanNum(total), 1);
	// Cards 7 and 8 make the total; 9 has no flag_id, and 10 has one but is of card_type 1.
	EXPECT_EQ(total, 2);
	EXPECT_TRUE(CardDataZukan(7).isDispZukanWithFace());
	EXPECT_FALSE(CardDataZukan(8).isDispZukanWithFace());
	EXPECT_TRUE(CardDataZukan(8).isDispZukan());
	EXPECT_FALSE(CardDataZukan(9).isDispZukan());
}

TEST_F(CardViewsTest, ABattleDescribesItsCardsItself)
{
	receive(kinds);
	const CardDataBattle card(parse(R"({"id": 3, "ID": 7, "attack_power": 55, "active_level": "4",
		"special_dat": {"ID": 12}, "passive_dat": [{"ID": 20}, {"ID": 21}], "passive_levels": [2]})"));
	EXPECT_EQ(card.getID(), 3);
	EXPECT_EQ(card.getAtk(), 55);
	EXPECT_EQ(card.getActiveID(), 12);
	EXPECT_EQ(card.getActiveIDLvl(), 4);
	EXPECT_EQ(card.getPassiveID(1), 21);
	EXPECT_EQ(card.getPassiveID(2), 0);
	// passive_levels is shorter than passive_dat, so the second passive answers level 0.
	EXPECT_EQ(card.getPassiveIDLvl(1), 0);
	EXPECT_EQ(card.getStCardData(), dataPool().getDictionary("st.card_data.7"));
}

TEST_F(CardViewsTest, AnotherPlayersCardIsNeverOnesOwn)
{
	receive(kinds);
	receive(R"({"other": {"deck": [[0, 5], [6]], "card": {"5": {"id": 5, "card_id": 7, "lvl": 30}}},
		"pc": {"cards": {"5": {"id": 5, "lvl": 1}, "6": {"id": 6, "lvl": 1}}}})");
	const Ref<CardDataOtherPC> card = CardDataOtherPC::create(0, 1);
	EXPECT_EQ(card->getLvl(), 30);
	EXPECT_EQ(card->getName(), "焔政");
	EXPECT_EQ(card->getCost(), 9);
	// An empty slot, a position past the end, card 6, and two decks that don't exist. Card 6 is
	// only among the player's own cards; falling back to those would give level 1.
	for (const auto& [deck, position] : {std::pair(0, 0), {0, 2}, {1, 0}, {2, 0}, {-1, 0}})
		EXPECT_EQ(CardDataOtherPC(deck, position).getLvl(), 0) << deck << ", " << position;

	const Ref<CardDataOtherPC> unread = CardDataOtherPC::create(0, 1);
	receive(R"({"#other": {"deck": [[0, 5]], "card": {"5": {"id": 5, "card_id": 7, "lvl": 99}}}})");
	EXPECT_EQ(CardDataOtherPC(0, 1).getLvl(), 99);
	// This is the first read of unread, yet it answers 30, so the card must take hold of its
	// record when it is created.
	EXPECT_EQ(unread->getLvl(), 30) << "the next profile is another player's";
}

TEST_F(CardViewsTest, StrengthGrowsWithTheLevel)
{
	receive(kinds);
	const Ref<StCardData> kind = StCardData::createWithID(7);
	EXPECT_EQ(kind->hplv1(), 105);
	EXPECT_EQ(kind->hp_max(), 300);
	EXPECT_FALSE(StCardData::createWithID(99));
	EXPECT_EQ(StCardData::create(nullptr)->hp_max(), 0);
}

} // namespace
