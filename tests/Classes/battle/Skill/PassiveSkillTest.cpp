/*
 * Checks passive skills from two sides. Conditions, targets and amounts are tried on single parts
 * made by `create` and asked directly, on a field with wounded and dead units. The other tests
 * give the passives to units before `begin` and let the loop set them off, to see when parts apply
 * and how long they hold the battle. Attack starts at 1000 there, so its value tells which parts
 * have worked.
 */
#include "tests/Classes/battle/RulesTest.h"

namespace {

class PassiveSkillTest : public RulesTest {
protected:
	/// At the start of the battle it gives its owner 100 attack.
	static Json part(const Json& more = {})
	{
		return with({{"useEffectID", plainEffect},
		             {"checkActive", 0},
		             {"checkPos1", 99},
		             {"checkProvision", 99},
		             {"checkRange1", 99},
		             {"changeParam", 4},
		             {"impactType", 1},
		             {"impactValue", 100}},
		            more);
	}
	/// A unit's list of passives, with one record of these parts.
	static Json passives(std::initializer_list<Json> parts)
	{
		// A record keeps one array per key, with the value of part i at index i: impact values of
		// 1, 10 and 100 become [1, 10, 100]. If only a later part has a key, the places before it
		// are filled with null.
		Json record = {{"ID", 5}};
		for (std::size_t i = 0; const Json& each : parts) {
			for (const auto& [key, value] : each.items())
				record[key][i] = value;
			++i;
		}
		return Json::array({record});
	}
	Ref<PassiveOne> create(const Json& more) const { return PassiveOne::create(&card(0), toDictionary(part(more)), 5); }

	/// The owner in the middle, with a dead neighbour behind it.
	void beginWithAFullField()
	{
		// The HP are chosen so that count and share disagree: c0 has 800 of 1000, c1 900 of 3000
		// and c2 500 of 1000. Changing them shifts the results expected in several tests.
		addCard(5, {{"hp_remain", 800}, {"attack_power", 333}});
		addCard(2, {{"hp_remain", 900}, {"hp", 3000}, {"attribute", 2}, {"gender", 1}});
		addCard(4, {{"hp_remain", 500}, {"attribute", 2}});
		addCard(8);
		addEnemy(5, {{"hp", 500}});
		addEnemy(5, {{"hp", 900}}, EnemyRank::boss);
		addEnemy(5, {{"hp", 700}});
		begin();
		// Units exist only after `begin`, so the deaths have to come here.
		kill(card(3));
		kill(enemy(2));
		enemy(0).setPositionY(700);
	}
};

} // namespace

TEST_F(PassiveSkillTest, Conditions)
{
	beginWithAFullField();
	struct Case {
		int area, secondArea, provision, compare, value;
		bool holds;
	};
	enum { equal = 1, above, below };
	// Provision 31 takes the HP of the whole area, the dead included: 2200 of 6000 is 36.7 %, cut
	// to 36. Provision 21 holds once the 50 passed in reaches the value, so 50 holds and 51 does
	// not. A second area widens the count: area 1 alone does not give 2, areas 1 and 4 together
	// do.
	for (const Case each : {Case{7, 0, 2, equal, 2, true}, {7, 0, 1, above, 1, true},   {1, 0, 2, equal, 2, false},
	                        {1, 4, 2, equal, 2, true},     {7, 0, 3, below, 5, false},  {106, 0, 12, equal, 1, true},
	                        {101, 0, 12, 0, 0, false},     {107, 0, 12, 0, 0, true},    {99, 0, 21, 0, 50, true},
	                        {99, 0, 21, 0, 51, false},     {7, 0, 31, equal, 36, true}, {108, 0, 31, below, 50, false},
	                        {0, 0, 32, equal, 30, true},   {0, 0, 33, equal, 50, true}, {0, 0, 41, equal, 1, true},
	                        {0, 0, 42, above, 1, false},   {0, 0, 42, above, 0, true},  {2, 0, 99, 0, 0, true},
	                        {3, 4, 99, 0, 0, false},       {7, 0, 50, 0, 0, false}})
		EXPECT_EQ(create({{"checkPos1", each.area},
		                  {"checkPos2", each.secondArea},
		                  {"checkProvision", each.provision},
		                  {"checkType", each.compare},
		                  {"checkValue", each.value}})
		              ->checkActivePassive(PassiveTiming::any, 50),
		          each.holds)
		    << each.area << " " << each.provision << " " << each.value;
}

TEST_F(PassiveSkillTest, Targets)
{
	beginWithAFullField();
	struct Case {
		int range, secondRange;
		const char* expected;
		int enemyLimit = 0;
	};
	// Range 7 lists cards by cell, 2 4 5 8, not in the order they were added, and keeps the dead
	// c3. Limit 3 leaves out the boss e1. Ranges 45 and 46 go by the share of HP: c1 with 30 % and
	// c0 with 80 % are the extremes, though by count c0 would lie between the others.
	for (const Case each : {Case{5, 0, "c1 c0"},
	                        {7, 13, "c1 c2 c0 c3"},
	                        {12, 99, "e0 e1 e2"},
	                        {21, 99, "e0 e2 c0", 3},
	                        {11, 0, "", 2},
	                        {13, 14, "e1 e0"},
	                        {13, 0, "e0", 3},
	                        {15, 16, "c1 c2"},
	                        {38, 0, "c3"},
	                        {40, 99, "c1 c2 c0 c3"},
	                        {41, 42, "e0 e1"},
	                        {44, 43, "e1 e0"},
	                        {45, 46, "c1 c0"},
	                        {100, 101, "c2 c1"},
	                        {103, 0, "c1"},
	                        {108, 109, "c3 c2"},
	                        {8, 0, ""}})
		EXPECT_EQ(name(create({{"checkRange1", each.range},
		                       {"checkRange2", each.secondRange},
		                       {"enemyLimitType", each.enemyLimit}})
		                   ->getEffectRangeUnit()),
		          each.expected)
		    << each.range;

	// Now both living enemies have 500 HP. Such a tie is drawn at random, and each draw must give
	// exactly one of them.
	enemy(1).setHP(500);
	std::set<std::string> drawn;
	for (int i = 0; i < 30; ++i)
		drawn.insert(name(create({{"checkRange1", 41}})->getEffectRangeUnit()));
	EXPECT_THAT(drawn, testing::ElementsAre("e0", "e1"));
}

TEST_F(PassiveSkillTest, RatesRoundUpAndOnlyTheLivingGainHP)
{
	beginWithAFullField();
	const auto rate = [&](int kind, int value) {
		return create({{"changeParam", kind}, {"impactValue", value}, {"impactType", 0}});
	};
	// Rates count in ten-thousandths: 15 % of 333 is 49.95 and becomes 50, and a loss is rounded
	// away from zero likewise. Kind 21 keeps its value unchanged.
	EXPECT_EQ(rate(4, 1500)->getImpactValueForRate(&card(0)), 50);
	EXPECT_EQ(rate(4, -1500)->getImpactValueForRate(&card(0)), -50);
	EXPECT_EQ(rate(21, 500)->getImpactValueForRate(&card(0)), 500);

	rate(1, 1000)->apply(card(0));
	rate(1, 1000)->apply(card(3));
	// Twice its full HP would be taken, but a passive's HP change leaves 1.
	rate(1, -20000)->apply(enemy(0));
	EXPECT_EQ(std::tuple(card(0).getHP(), card(3).getHP(), enemy(0).getHP()), std::tuple(900, 0, 1));
	create({{"changeParam", 42}, {"impactValue", 500}})->apply(card(0));
	EXPECT_EQ(battle->getSkillNum(), 5500);
}

TEST_F(PassiveSkillTest, PartsPlayOneAfterTheOtherWhileTheBattleWaits)
{
	// Each holds it for its cut-in, also one without anything to show.
	addCard(5, {}, passives({part(), part({{"useEffectID", missingEffect}}), part({{"useEffectID", emptyEffect}})}));
	addEnemy(5);
	begin();
	EXPECT_EQ(card(0).getAttack(), 1100);
	// The first part worked in the first frame; each further one waits until the cut-in before it
	// is over.
	EXPECT_EQ(tickUntil([&] { return card(0).getAttack() == 1200; }), 23);
	EXPECT_EQ(battle->getFrameCount(), 0);
	EXPECT_EQ(tickUntil([&] { return card(0).getAttack() == 1300; }), 23);
	tick(100);
	EXPECT_EQ(card(0).getAttack(), 1300);
	EXPECT_GT(battle->getFrameCount(), 70);
	EXPECT_EQ(battle->getPassiveSkillOne(&card(0)).at(0)->getState(), PassiveUnitOne::State::changedValues);
}

TEST_F(PassiveSkillTest, SkippingAppliesTheStackAtOnce)
{
	addCard(5, {}, passives({part(), part(), part()}));
	addEnemy(5);
	begin();
	// The flag is set before the running cut-in is skipped; one tick then applies the two parts
	// left and also runs a frame.
	battle->setPassiveSkipFlag(true);
	battle->skipNowPassiveSkip();
	tick();
	EXPECT_EQ(card(0).getAttack(), 1300);
	EXPECT_EQ(battle->getFrameCount(), 1);
}

TEST_F(PassiveSkillTest, EachTimingHasItsMoment)
{
	// Gains of 1, 10 and 100 show in separate digits which timing has fired: time, a hit taken, an
	// enemy's death.
	addCard(5, {},
	        passives({part({{"checkActive", 1}, {"checkProvision", 21}, {"checkValue", 20}, {"impactValue", 1}}),
	                  part({{"checkActive", 2}, {"impactValue", 10}}), part({{"checkActive", 3}})}));
	addEnemy(5);
	addEnemy(5);
	begin();
	EXPECT_EQ(tickUntil([&] { return card(0).getAttack() == 1001; }), 20);
	// Lets the cut-in end, so that the next moment meets a running battle.
	tickThroughSkills();
	card(0).damage(1, &enemy(0), DamageKind::fixed, -1, true);
	EXPECT_EQ(card(0).getAttack(), 1011);
	tickThroughSkills();
	kill(enemy(0));
	EXPECT_EQ(card(0).getAttack(), 1111);
}

TEST_F(PassiveSkillTest, TheEndlessGuildWarNeedsNoHitExceptForDamage)
{
	data["battle_type"] = 8;
	addCard(
	    5, {},
	    passives({part({{"checkActive", 2}, {"changeParam", 3}, {"checkRange1", 12}}), part({{"checkActive", 2}})}));
	addEnemy(5);
	begin();
	tick(100);
	// Nobody was hit, yet the attack rose, and only once in 100 ticks. The damaging part still
	// waits for a hit, so the enemy keeps its 1000.
	EXPECT_EQ(std::pair(card(0).getAttack(), enemy(0).getHP()), std::pair(1100, 1000));
}

TEST_F(PassiveSkillTest, ADeathSetsOffAChainThatEnds)
{
	// The first death makes the card kill all, which makes nobody who is dead do anything.
	addCard(5, {},
	        passives({part({{"checkActive", 3}, {"changeParam", 3}, {"checkRange1", 12}, {"impactValue", 5000}})}));
	for (int i = 0; i < 3; ++i)
		addEnemy(5, {{"passive_dat", passives({part({{"checkActive", 3}, {"checkRange1", 12}})})}});
	begin();
	kill(enemy(0));
	// A result of 100 would mean that the deaths kept setting each other off or the win never
	// came.
	EXPECT_LT(tickUntil([&] { return battle->isWin(); }), 100);
	// The card's own part only deals damage, so a gain here could only come from a dead enemy's
	// passive.
	EXPECT_EQ(card(0).getAttack(), 1000);
}
