/*
 * Checks the arithmetic on cards: the power of one, the totals of several, the percentages of
 * boons and the limits of event periods. For power, makeCard turns a row of numbers into a card
 * and puts the skills it refers to into the shared pool, as the calculation needs both. The other
 * tests mostly feed the pool with receive(). Results are compared exactly, because the place where
 * a value is rounded or cut is part of the rule.
 */
#include "model/CardRules.h"

#include "model/UnitData.h"
#include "tests/model/Pool.h"

namespace {

using CardRulesTest = PoolTest;

/// What the power is made of; each skill is {id, assessment, level}.
struct PowerCase {
	int hp, atk, def;
	int speedType, moveSpeed, seekRange, attackSpeed, attackArea;
	int activeAssessment, activeLevel;
	std::array<std::array<int, 3>, 3> passives;
	// The expected result, not an input; makeCard doesn't read it.
	int power;
};

// Builds the card and leaves its skills in the pool. A later call overwrites skills with the same
// numbers, so a card with skills has to be calculated before the next one is made.
Ref<CardData> makeCard(const PowerCase& c)
{
	// The record holds the number and level of each passive skill; the assessment in the middle
	// goes into the pool's table below.
	Ref<CardData> card = CardData::create(
	    parse(format(R"({"id": 1, "card_id": 1, "attribute": 1, "hp": %d, "atk": %d, "def": %d, "active_id": 5,
	               "active_id_lvl": %d, "passive_id": [%d, %d, %d], "passive_id_lvl": [%d, %d, %d]})",
	                 c.hp, c.atk, c.def, c.activeLevel, c.passives[0][0], c.passives[1][0], c.passives[2][0],
	                 c.passives[0][2], c.passives[1][2], c.passives[2][2])));
	// The kind is handed over directly, so the pool needs no st.card_data.
	card->setStCardData(parse(format(R"({"speed_type": %d, "move_speed": %d, "seek_range_type": %d,
	                                     "attack_speed": %d, "attack_area": %d})",
	                                 c.speedType, c.moveSpeed, c.seekRange, c.attackSpeed, c.attackArea)));
	const Ref<Dictionary> skills = Dictionary::create(), tables = Dictionary::create(), reply = Dictionary::create();
	// Slots with the same number write the same key and the last one stays. Empty slots share
	// number 0, with an assessment of 0 in every row.
	for (const auto& [id, assessment, level] : c.passives)
		skills->set(std::to_string(id), parse(format(R"({"assessment": %d})", assessment)));
	tables->set("passive_skill_data", skills);
	tables->set("active_skill_data", parse(format(R"({"5": {"assessment": %d}})", c.activeAssessment)));
	reply->set("st", tables);
	dataPool().assign(reply);
	return card;
}

// The values were worked out by a separate program that rounds each step as the rule says. In double precision
// throughout, every case from the third to the sixth would differ by one.
TEST_F(CardRulesTest, PowerIsExactToTheUnit)
{
	constexpr PowerCase cases[] = {
	    {1000, 500, 400, 0, 1400, 1, 60, 0, 100, 5, {{{0, 0, 0}, {1, 900, 9}, {0, 0, 0}}}, 1206},
	    {1000, 500, 400, 1, 1400, 3, 60, 1, 100, 5, {{{20, 300, 2}, {0, 0, 0}, {0, 0, 0}}}, 1820},
	    {2756, 5085, 4012, 1, 1250, 2, 42, 0, 806, 19, {{{7, 760, 15}, {1, 999, 9}, {9, 597, 5}}}, 12248},
	    {2227, 7532, 8260, 1, 2150, 2, 71, 1, 159, 9, {{{7, 589, 4}, {1, 999, 9}, {9, 552, 3}}}, 14916},
	    {7587, 2035, 3922, 0, 1050, 2, 36, 0, 182, 15, {{{7, 269, 5}, {1, 999, 9}, {9, 815, 13}}}, 11985},
	    {6846, 4346, 5419, 1, 1950, 3, 32, 1, 367, 1, {{{7, 453, 14}, {1, 999, 9}, {9, 486, 9}}}, 22805},
	    // Master data that would divide by nothing, or by less.
	    {1000, 500, 400, 1, 0, 1, 0, 0, 0, 0, {}, 0},
	    {1000, 500, 400, 1, 0, 8, 60, 0, 0, 0, {}, 0},
	    {1000, 500, 400, 0, 10400, 1, 60, 0, 0, 0, {}, 0},
	};
	for (const PowerCase& c : cases) {
		// Made and calculated one by one: skill 7 has another assessment in each row that uses it.
		const Ref<CardData> card = makeCard(c);
		EXPECT_EQ(CardRules::calculatePower(*card), c.power) << "hp " << c.hp;
	}
	// A card without any record has no power, and needs no pool.
	EXPECT_EQ(CardRules::calculatePower(CardData()), 0);
}

TEST_F(CardRulesTest, TotalsAreCutAfterEveryCard)
{
	// The powers fit hp / 1.8, cut to a whole number: 30198989 gives 16777216.1 and 2 gives 1.1.
	// The empty braces set all nine numbers of the passive skills to 0.
	const Ref<CardData> huge = makeCard({30198989, 0, 0, 1, 0, 0, 60, 0, 0, 0, {}, 0}); // 2^24
	const Ref<CardData> tiny = makeCard({2, 0, 0, 1, 0, 0, 60, 0, 0, 0, {}, 0});        // 1
	// makeCard gives every card attribute 1, which counts as infantry; 4 counts as special.
	tiny->getPcCard()->set("attribute", 4);
	const Ref<CardData> unknown = makeCard({2, 0, 0, 1, 0, 0, 60, 0, 0, 0, {}, 0});
	// Attribute 9 belongs to no group, so this card adds to the total alone.
	unknown->getPcCard()->set("attribute", 9);

	// A float can't hold 2^24 + 1, but it can hold 2 + 2^24.
	EXPECT_EQ(CardRules::calculateTotalPower(Array::create({huge, tiny, unknown})),
	          (PowerTotals{.total = 16777216, .infantry = 16777216, .special = 1}));
	EXPECT_EQ(CardRules::calculateTotalPower(Array::create({tiny, unknown, huge})),
	          (PowerTotals{.total = 16777218, .infantry = 16777216, .special = 1}));
	// No list at all counts as an empty one.
	EXPECT_EQ(CardRules::calculateTotalPower(nullptr), PowerTotals());
}

TEST_F(CardRulesTest, ReadsTheLivingCardsPowerAsTheServerTellsIt)
{
	// The numbers come ready from the server and only lose their fraction, 10.9 becoming 10.
	// Argument 0 reads pc_power and 2 reads pc_power_diff, where the four missing entries count as
	// 0; 3 has no list.
	receive(R"({"pc": {"pc_power": [10.9, 1, 2, 3, 4], "pc_power_diff": [5]}})");
	EXPECT_EQ(CardRules::calculateTotalPowerOnlyLiving(0), (PowerTotals{10, 1, 2, 3, 4}));
	EXPECT_EQ(CardRules::calculateTotalPowerOnlyLiving(2), (PowerTotals{5, 0, 0, 0, 0}));
	EXPECT_EQ(CardRules::calculateTotalPowerOnlyLiving(3), PowerTotals());
}

TEST_F(CardRulesTest, AddsUpTheBoonsOfAFormation)
{
	// Kind 1 has no period and needs none for type 3. The boon of kind 2 is in force but has type
	// 5, and that of kind 3 ended at time 2.
	receive(R"({"st": {"card_data": {
		"1": {"extra_effect_type": 3, "extra_effect_value": 15},
		"2": {"extra_effect_type": 5, "extra_effect_value": 15, "extra_effect_begin": 1, "extra_effect_end": 2e9},
		"3": {"extra_effect_type": 1, "extra_effect_value": 15, "extra_effect_begin": 1, "extra_effect_end": 2}}},
		"pc": {"cards": {"11": {"id": 11, "card_id": 1}, "12": {"id": 12, "card_id": 2}, "13": {"id": 13, "card_id": 3}}}})");
	const auto own = [](int cardIndex) {
		UnitData unit;
		unit.setCard(cardIndex);
		return unit;
	};
	const auto helper = [](int socialStatus) {
		UnitData unit;
		// Card 99 isn't in the pool; its card_id still leads to kind 1 and the boon of 15.
		unit.setCard(parse(R"({"id": 99, "card_id": 1})"), true);
		unit.setHelperDictionary(parse(format(R"({"social_status": %d})", socialStatus)));
		return unit;
	};
	const LogCatcher log;
	using Percents = std::array<int, 5>;
	// The place in the result is the type of the boon, so type 3 fills the fourth number. An empty
	// unit adds nothing.
	EXPECT_EQ(CardRules::calcExtraPercent({own(11), UnitData()}), (Percents{0, 0, 0, 15, 0}));
	// A helper with social_status 1 brings half of its boon, 15 + 7.5 cut to 22; with status 2 it
	// brings the whole, 15 + 15 = 30.
	EXPECT_EQ(CardRules::calcExtraPercent({own(11), helper(1)}), (Percents{0, 0, 0, 22, 0}));
	EXPECT_EQ(CardRules::calcExtraPercent({own(11), helper(2)}), (Percents{0, 0, 0, 30, 0}));
	// Asked before the next call, which is the one that has to cause the message.
	EXPECT_FALSE(log.has("extra type error"));
	// Type 5 lies beyond the five places 0 to 4: it is reported and left out, not written past the
	// end.
	EXPECT_EQ(CardRules::calcExtraPercent({own(12), own(13)}), Percents());
	EXPECT_TRUE(log.has("extra type error"));
}

TEST_F(CardRulesTest, KnowsWhichBoonsTheEventBoosts)
{
	// The selector isn't a set of bits: 3 boosts types 1 and 3, not 1 and 2. Unknown selectors
	// boost nothing.
	const struct {
		int selector;
		std::vector<int> boosted;
	} cases[] = {{0, {}}, {1, {1}}, {2, {2}}, {3, {1, 3}}, {4, {4}}, {7, {}}, {-1, {}}};
	for (const auto& c : cases) {
		// Replaces the selector of the case before, as it has the same key.
		receive(format(R"({"extra_effect_type": %d})", c.selector));
		std::vector<int> boosted;
		for (int type = -1; type <= 40; ++type)
			if (CardRules::canExtraType(type))
				boosted.push_back(type);
		EXPECT_EQ(boosted, c.boosted) << "selector " << c.selector;
	}
}

TEST_F(CardRulesTest, BothEndsBelongToAnEvent)
{
	// A begin or an end of 0 means that there is no event, even where 5 would lie between 0 and 9.
	const struct {
		int now, begin, end;
		bool isOn;
	} cases[] = {{5, 5, 9, true},   {9, 5, 9, true},  {4, 5, 9, false},
	             {10, 5, 9, false}, {5, 0, 9, false}, {5, 5, 0, false}};
	for (const auto& c : cases) {
		EXPECT_EQ(CardRules::isEventPeriod(c.now, c.begin, c.end), c.isOn);
		// The same limits once more, read from a record by the names of its keys.
		const Ref<Dictionary> record = parse(format(R"({"from": %d, "to": %d})", c.begin, c.end));
		EXPECT_EQ(CardRules::isEventPeriod(c.now, record, "from", "to"), c.isOn);
	}
	// Without a record there is no event.
	EXPECT_FALSE(CardRules::isEventPeriod(5, nullptr, "from", "to"));
}

} // namespace
