/*
 * Checks how a card reads its numbers and texts from JSON records, and what it may be used for. A
 * test feeds a server reply into the shared pool with receive(), then builds a CardData by card
 * number or from a parsed record. Either way the card finds its kind under st.card_data by its
 * card_id. Rules with many cases are tables of inputs and expected results, run through one loop.
 * The tests count on a pool that starts empty.
 */
#include "model/CardData.h"

#include "tests/model/Pool.h"

namespace {

using CardDataTest = PoolTest;

TEST_F(CardDataTest, JoinsTheOwnedCardWithItsKind)
{
	receive(
	    R"({"pc": {"cards": {"1042": {"id": 1042, "card_id": 7, "name": "焔政", "lvl": 12.9, "passive_id": [20, 1]}}},
		"st": {"card_data": {"7": {"unit_id": 3, "furigana": "のぶなが"}}}})");
	const CardData card(1042);
	EXPECT_EQ(card.getCardID(), 7);
	EXPECT_EQ(card.getName(), "焔政");
	// The fraction of 12.9 is dropped, not rounded to 13.
	EXPECT_EQ(card.getLvl(), 12);
	// This and the furigana come from the kind, record 7 under st.card_data.
	EXPECT_EQ(card.getUnitID(), 3);
	EXPECT_EQ(card.getNameFurigana(), "のぶなが");
	EXPECT_EQ(card.getPassiveID(0), 20);
	// The list has two entries; an index past its end answers 0.
	EXPECT_EQ(card.getPassiveID(2), 0);
}

TEST_F(CardDataTest, AnswersDefaultsForRecordsThatAreMissingOrWrong)
{
	// Card 1 has text where numbers belong and the reverse, card 2 is a list instead of a record,
	// and the table of kinds is a number. Cards 0, 3 and -1 have no record at all.
	receive(R"({"pc": {"cards": {"1": {"id": 1, "card_id": "7", "lvl": "5", "atk": 1e300, "name": 8, "passive_id": 20,
		"active_id": {"a": 1}}, "2": [3]}}, "st": {"card_data": 5}})");
	for (const int cardIndex : {0, 1, 2, 3, -1}) {
		const CardData card(cardIndex);
		// Only the sign of the number counts here: 3 has no record and is valid all the same.
		EXPECT_EQ(card.isValid(), cardIndex > 0);
		// Digits in quotes aren't converted, so "7" and "5" answer 0 like a missing key.
		EXPECT_EQ(card.getCardID() + card.getLvl() + card.getActiveID() + card.getPassiveID(0), 0);
		EXPECT_EQ(
		    card.getName() + card.getNameBattle() + card.getActiveSkillName() + card.getPassiveSkillDescription(0), "");
		EXPECT_EQ(card.getPassiveEmptySlotIndex(), -1);
		EXPECT_FALSE(card.getExtraEffect());
		EXPECT_FALSE(card.canPresent());
	}
	// The one wrong value that doesn't fall back to 0: 1e300 is a number, and is held at the
	// largest int, since casting it unchecked would be undefined.
	EXPECT_EQ(CardData(1).getAtk(), std::numeric_limits<int>::max());
}

TEST_F(CardDataTest, KeepsItsRecordsUntilTheyAreCleared)
{
	receive(R"({"pc": {"cards": {"5": {"id": 5, "lvl": 1}}}})");
	CardData byIndex(5), byRecord(dataPool().getDictionary("pc.cards.5"));
	EXPECT_EQ(byIndex.getLvl(), 1);
	// From here on the pool tells level 2, but a card goes on answering from the record it has
	// already fetched.
	receive(R"({"pc": {"#cards": {"5": {"id": 5, "lvl": 2}}}})");
	// The same number with false keeps the fetched record; with true, two lines below, it is
	// fetched again.
	byIndex.setID(5, false);
	EXPECT_EQ(byIndex.getLvl(), 1);
	byIndex.setID(5, true);
	// A card built from a record, not from a number, also finds the new one once its cache is
	// cleared.
	byRecord.clearCache();
	EXPECT_EQ(byIndex.getLvl(), 2);
	EXPECT_EQ(byRecord.getLvl(), 2);
}

TEST_F(CardDataTest, GivesExperienceAsMaterial)
{
	// The results fit card_exp plus a hundredth of total_exp, cut to a whole number, then half as
	// much again if the base shares the attribute: 100 + 2 = 102, and 102 × 1.5 = 153. The fourth
	// case shows that the first cut matters: 1 × 1.5 gives 1, while 1.99 × 1.5 would give 2. The
	// last would be 3,000,000,000 and stops at the largest int.
	const struct {
		const char* card;
		const char* base; // null for none
		int exp;
	} cases[] = {
	    {R"({"card_exp": 100, "total_exp": 250, "attribute": 1})", nullptr, 102},
	    {R"({"card_exp": 100, "total_exp": 250, "attribute": 1})", R"({"attribute": 2})", 102},
	    {R"({"card_exp": 100, "total_exp": 250, "attribute": 1})", R"({"attribute": 1})", 153},
	    {R"({"card_exp": 1, "total_exp": 99, "attribute": 1})", R"({"attribute": 1})", 1},
	    {R"({"card_exp": 2e9, "attribute": 1})", R"({"attribute": 1})", 2147483647},
	};
	for (const auto& c : cases) {
		const Ref<CardData> base = c.base ? CardData::create(parse(c.base)) : nullptr;
		EXPECT_EQ(CardData(parse(c.card)).calcExp(base), c.exp) << c.card;
	}
}

TEST_F(CardDataTest, HasASalePrice)
{
	// The percentages fit 5 for each level above the first and 20 for each skill level above the
	// first: level 2 with skill level 3 gives 100 + 5 + 40 = 145. A skill level of 0 takes nothing
	// off.
	const struct {
		int price, skillLevel, level, paid;
	} cases[] = {
	    {300, 1, 1, 300},  // 300 × 100 %
	    {300, 0, 10, 435}, // 300 × 145 %
	    {333, 3, 2, 482},  // 333 × 145 % = 482.85
	    {0, 9, 9, 0},
	};
	for (const auto& c : cases) {
		// Only the first skill level counts; the 99 behind it would raise every price if it were
		// read.
		const CardData card(parse(
		    format(R"({"sell_price": %d, "active_id_lvl": [%d, 99], "lvl": %d})", c.price, c.skillLevel, c.level)));
		EXPECT_EQ(card.calcSellPrice(), c.paid);
	}
}

/// Cards 1 and 2 stand in decks, 3 is a favourite, 4 is free.
constexpr char freeAndBoundCards[] = R"({"pc": {"deck_num_max": 2, "current_deck": 0, "deck": [[1, 0], [0, 2]],
	"cards": {"1": {"id": 1, "card_id": 7}, "2": {"id": 2, "card_id": 7}, "3": {"id": 3, "card_id": 7, "favorite": 1},
	"4": {"id": 4, "card_id": 7}}}, "st": {"card_data": {"7": {"present_ng_flag": 0, "passive_mix_flag": [0, 1]}}}})";

TEST_F(CardDataTest, SpendsOnlyCardsThatAreFree)
{
	receive(freeAndBoundCards);
	// Card 9 isn't in the pool. As a base it only has to differ from the cards that are offered to
	// it.
	const CardData base(9), other(4);
	for (const int cardIndex : {1, 2, 3, 4}) {
		const CardData card(cardIndex);
		const bool isFree = cardIndex == 4;
		EXPECT_EQ(card.canSell(), isFree) << cardIndex;
		EXPECT_EQ(card.canPresent(), isFree) << cardIndex;
		EXPECT_EQ(card.canKyoukaMaterial(&base), isFree) << cardIndex;
		EXPECT_EQ(card.canShinkaMaterial(&base), isFree) << cardIndex;
		EXPECT_EQ(card.canHidenMaterial(&base), isFree) << cardIndex;
	}
	// Card 4 is free, yet it can't be used up on itself, nor without a base.
	EXPECT_FALSE(other.canKyoukaMaterial(&other));
	EXPECT_FALSE(other.canKyoukaMaterial(nullptr));
	EXPECT_FALSE(other.canShinkaMaterial(nullptr));
	EXPECT_FALSE(other.canHidenMaterial(nullptr));

	receive(R"({"st": {"card_data": {"7": {"present_ng_flag": 1}}}})");
	EXPECT_FALSE(CardData(4).canPresent());
	// A kind without the flag can't be presented either; of the three states tried here, only a
	// flag of 0 allows it.
	receive(R"({"st": {"card_data": {"7": {"present_ng_flag": null}}}})"); // removes the key
	EXPECT_FALSE(CardData(4).canPresent());
}

TEST_F(CardDataTest, StrengthensWithSomeTypesOnly)
{
	// The numbers of base and material differ, so that the type alone decides.
	const CardData base(parse(R"({"id": 1})"));
	std::vector<int> types;
	// Runs past both ends of the accepted types, so that -1, 6 and 7 are seen to be refused.
	for (int type = -1; type <= 7; ++type)
		if (CardData(parse(format(R"({"id": 2, "card_type": %d})", type))).canKyoukaMaterial(&base))
			types.push_back(type);
	EXPECT_EQ(types, (std::vector{0, 1, 2, 5}));
}

TEST_F(CardDataTest, EvolvesABase)
{
	receive(R"({"st": {"card_data": {"1": {"kira_card": 0}, "2": {"kira_card": 1}}}, "pc": {"cards": {
		"10": {"id": 10, "card_id": 2, "evolution_id": 70}, "11": {"id": 11, "card_id": 1, "evolution_id": 80}}}})");
	// Rank 2 needs no partner, but card_type 1 rules a base out. Rank 3 needs another owned card
	// with the same evolution_id whose kind sparkles. In the last case the base is card 10 itself,
	// which doesn't count as its own partner.
	const struct {
		const char* card;
		bool can;
	} cases[] = {
	    {R"({"id": 1, "card_id": 1, "rank": 2})", true},
	    {R"({"id": 1, "card_id": 1, "rank": 2, "card_type": 1})", false},
	    {R"({"id": 1, "card_id": 1, "rank": 3, "evolution_id": 70})", true},
	    {R"({"id": 1, "card_id": 2, "rank": 3, "evolution_id": 70})", false},  // sparkles itself
	    {R"({"id": 1, "card_id": 1, "rank": 3, "evolution_id": 80})", false},  // the other one doesn't sparkle
	    {R"({"id": 10, "card_id": 1, "rank": 3, "evolution_id": 70})", false}, // there is no other one
	};
	for (const auto& c : cases)
		EXPECT_EQ(CardData(parse(c.card)).canShinkaBase(), c.can) << c.card;
}

TEST_F(CardDataTest, EvolvesWithTheRightMaterial)
{
	receive(R"({"st": {"card_data": {"1": {}, "2": {"kira_card": 1}, "3": {"ignore_evolution": 1},
		"4": {"ignore_evolution": 2}, "5": {"card_type_sub": 1}, "6": {"card_type_sub": 2}}}})");
	// Kinds 3 and 4 change the rule for cards of type 3. A base of kind 3 refuses them. One of
	// kind 4 takes them even if the rarities differ, as 3 and none do here, but only with
	// card_type_sub 1, so kind 6 fails. Type 4 doesn't profit from this.
	const struct {
		const char* base;
		const char* material;
		bool can;
	} cases[] = {
	    // A high rank takes a sparkling card of its own line.
	    {R"("card_id": 1, "rank": 3, "evolution_id": 70)", R"("card_id": 2, "evolution_id": 70)", true},
	    {R"("card_id": 1, "rank": 3, "evolution_id": 70)", R"("card_id": 1, "evolution_id": 70)", false},
	    {R"("card_id": 1, "rank": 3, "evolution_id": 70)", R"("card_id": 2, "evolution_id": 71)", false},
	    {R"("card_id": 2, "rank": 3, "evolution_id": 70)", R"("card_id": 2, "evolution_id": 70)", false},
	    // A low one takes the same kind, the same line, or cards that are made for it.
	    {R"("card_id": 1, "rank": 2, "evolution_id": 70)", R"("card_id": 1, "evolution_id": 71)", true},
	    {R"("card_id": 1, "rank": 2, "evolution_id": 70)", R"("card_id": 5, "evolution_id": 70)", true},
	    {R"("card_id": 1, "evolution_id": 70, "rarity": 3)", R"("card_id": 5, "card_type": 3, "rarity": 3)", true},
	    {R"("card_id": 1, "evolution_id": 70, "rarity": 3)", R"("card_id": 5, "card_type": 4, "rarity": 3)", true},
	    {R"("card_id": 1, "evolution_id": 70, "rarity": 3)", R"("card_id": 5, "card_type": 3, "rarity": 2)", false},
	    {R"("card_id": 1, "evolution_id": 70)", R"("card_id": 5, "card_type": 5)", false},
	    {R"("card_id": 3, "evolution_id": 70)", R"("card_id": 5, "card_type": 3)", false},
	    {R"("card_id": 4, "evolution_id": 70, "rarity": 3)", R"("card_id": 5, "card_type": 3)", true},
	    {R"("card_id": 4, "evolution_id": 70)", R"("card_id": 6, "card_type": 3)", false},
	    {R"("card_id": 4, "evolution_id": 70)", R"("card_id": 5, "card_type": 4)", false},
	};
	for (const auto& c : cases) {
		// The rows leave out the numbers of the cards; 1 and 2 are added here, as a card is
		// refused as material for itself.
		const CardData base(parse(format(R"({"id": 1, %s})", c.base)));
		const CardData material(parse(format(R"({"id": 2, %s})", c.material)));
		EXPECT_EQ(material.canShinkaMaterial(&base), c.can) << c.base << " + " << c.material;
	}
}

TEST_F(CardDataTest, WritesItsNumbersIntoSkillTexts)
{
	// The lists are indexed by level, and entry 0 belongs to no real level: at level 2, [0, 10,
	// 20] gives 20.
	receive(R"({"st": {"active_skill_data": {"5": {"description": "<param1>%, <param2>; <param1>/<param3>",
		"disp_param1": [0, 10, 20], "disp_param2": [0, 7]}},
		"passive_skill_data": {"8": {"description": "<param1>", "description2": "Lv1 <param1>", "disp_param1": [0, 3, 4],
		"mortal_lvl": 19}, "9": {"mortal_lvl": 20}, "10": {"super_passive_id": 3}}}})");
	const CardData card(parse(R"({"active_id": 5, "active_id_lvl": [2], "passive_id": [8, 9, 10],
		"passive_id_lvl": [2]})"));
	// The second list ends at level 1, so its number becomes 0, while param3 has no list and
	// leaves nothing behind the slash.
	EXPECT_EQ(card.getActiveSkillDescription(), "20%, 0; 20/");
	EXPECT_EQ(card.getPassiveSkillDescription(0), "4");
	// The second text takes entry 1 of the list although the skill is at level 2.
	EXPECT_EQ(card.getPassiveSkillDescription2(0), "Lv1 3");
	// A mortal_lvl of 19 isn't enough and 20 is; a super_passive_id does it without one. Slot 3
	// holds no skill.
	EXPECT_FALSE(card.isPassiveKiwami(0));
	EXPECT_TRUE(card.isPassiveKiwami(1));
	EXPECT_TRUE(card.isPassiveKiwami(2));
	EXPECT_FALSE(card.isPassiveKiwami(3));
}

TEST_F(CardDataTest, HasABoonInItsPeriod)
{
	// The period runs from 100 to 200 with both ends included. Type 3 ignores it and is still in
	// force at 999, and type 0 is no boon even in the middle of it.
	const struct {
		int type;
		std::int64_t time;
		bool isInForce;
	} cases[] = {{1, 100, true}, {1, 200, true}, {1, 99, false}, {4, 201, false}, {3, 999, true}, {0, 150, false}};
	for (const auto& c : cases) {
		// Only the kind's record is set: a boon needs no owned card.
		CardData card;
		card.setStCardData(
		    parse(format(R"({"extra_effect_type": %d, "extra_effect_value": 15, "extra_effect_text": "祭",
			"extra_effect_begin": 100, "extra_effect_end": 200})",
		                 c.type)));
		const auto boon = card.getExtraEffect(c.time);
		ASSERT_EQ(boon.has_value(), c.isInForce) << c.type << " at " << c.time;
		if (boon) {
			EXPECT_EQ(boon->type, c.type);
			EXPECT_EQ(boon->value, 15);
			EXPECT_EQ(boon->text, "祭");
		}
	}
}

TEST_F(CardDataTest, CountsWarlordsOnly)
{
	EXPECT_EQ(CardData::getCardDataCount(), 0);
	receive(
	    R"({"pc": {"card_num_max": 100, "cards": {"1": {"card_type": 0}, "2": {"card_type": 1}, "3": {"id": 3}}}})");
	// Card 3 has no card_type and counts like type 0; card 2 with type 1 is left out.
	EXPECT_EQ(CardData::getCardDataCount(), 2);
	EXPECT_EQ(CardData::getCardDataCountMax(), 100);
}

} // namespace
