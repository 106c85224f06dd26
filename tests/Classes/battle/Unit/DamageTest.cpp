/*
 * Checks what a hit takes away and what follows from it: the raw damage formula, luck, area hits,
 * deaths and drops, squads, regeneration, healers and castle parts. A test describes units with
 * addCard and addEnemy, lets begin build the battle, then acts on card(i) and enemy(i), which
 * count in the order of adding. Frames are advanced with tick and tickUntil, and the answer of
 * tickUntil is the number of frames it took. Tests that loop over battles call end before they
 * describe the next one.
 */
#include "Classes/battle/Unit/castleUnit.h"
#include "tests/Classes/battle/RulesTest.h"

using DamageTest = RulesTest;

TEST_F(DamageTest, TheFormula)
{
	using enum DamageKind;
	struct Case {
		const char* what;
		Json attacker, target;
		bool onEnemy;
		DamageKind kind;
		int amount, expected;
		bool appliesRates = true, defenseGrows = false;
	};
	const Json strong = {{"defense_power", 2000}}, wall = {{"defense_power", 100000}};
	// HP is out of 1000 here. In the row with 1500 HP the defence isn't raised, and 500 / 10 *
	// 0.75 = 37.5 is cut to 37.
	const auto wounded = [](int hp) { return Json{{"defense_power", 1000}, {"hp_remain", hp}}; };
	// The kind attack brings a tenth of its amount, times a factor for the defence. A skill going
	// from 400 to 300 has the factor 0.75; a plain attack on an enemy with the same defence gets
	// 0.15 less, 1000 / 10 * 0.60 = 60. Rates add up as percentages: 10 + 60 - 20 makes 150 % of
	// 100. They end at a hundredth (50000 to 500) and at tenfold (100 to 1000). Without rates the
	// defence is skipped too.
	const Case cases[] = {
	    {"a tenth of the attack", {}, {}, true, attack, 1000, 100},
	    {"less 0.15 below the defence", {}, strong, true, attack, 1000, 60},
	    {"an enemy takes at least half", {}, wall, true, attack, 1000, 50},
	    {"a card at least a hundredth", {}, wall, false, attack, 5000, 5},
	    {"at least 1", {}, {}, true, attack, 9, 1},
	    {"rates for all and for the attribute",
	     {{"give_all", 10}, {"give_archer", 60}},
	     {{"attribute", 3}, {"take_infantry", 20}},
	     true,
	     attack,
	     1000,
	     150},
	    {"the floor of rates", {}, {{"take_all", 200}}, true, fixed, 50000, 500},
	    {"their cap", {{"give_all", 1000}}, {}, true, fixed, 100, 1000},
	    {"the target's rate for the weapon", {}, {{"damage_rate_type2", 5000}}, true, attack, 1000, 50},
	    {"a skill weighs the attack value", {}, strong, true, skill, 400, 300},
	    {"a fixed amount doesn't", {}, strong, true, fixed, 400, 400},
	    {"nor any other kind", {}, strong, true, DamageKind(7), 400, 400},
	    {"without rates", {{"give_all", 50}}, strong, true, skill, 400, 400, false},
	    {"wounds don't count by themselves", {}, wounded(250), false, attack, 1000, 100},
	    {"at 40 % the defence doubles", {}, wounded(400), false, attack, 1000, 75, true, true},
	    {"at a third it trebles", {}, wounded(333), false, attack, 1000, 50, true, true},
	    {"and grows no further", {}, wounded(100), false, attack, 1000, 50, true, true},
	    {"more HP than the most doesn't switch it off", {}, wounded(1500), false, attack, 500, 37, true, true},
	    {"below 0 it counts as 0", {}, {{"defense_power", -500}}, true, attack, 1000, 100},
	    {"for cards and skills too", {}, {{"defense_power", -500}}, false, skill, 400, 400},
	    {"the largest numbers", {{"give_all", 2e9}}, {{"take_all", -2e9}}, true, fixed, 2000000000, 2147483647}};
	for (const Case& each : cases) {
		addCard(5, each.onEnemy ? each.attacker : each.target);
		addEnemy(5, each.onEnemy ? each.target : each.attacker);
		begin();
		const ZKUnitBase &own = card(0), &other = enemy(0);
		// The weapon passed is 2, which is why damage_rate_type2 counts: 5000 means a half, so 100
		// becomes 50.
		EXPECT_EQ((each.onEnemy ? other : own)
		              .getRawDamage(each.amount, each.onEnemy ? own : other, each.kind, 2, each.appliesRates,
		                            each.defenseGrows),
		          each.expected)
		    << each.what;
		end();
	}
}

TEST_F(DamageTest, LuckAddsLessThanThreePercentAndTheBattleCountsWhatWasLost)
{
	addCard(5);
	addEnemy(5, {{"hp", 300000}});
	begin();
	std::set<int> losses;
	// Stopping at 1030 keeps the killing hit out: from 1031 HP a loss of 1029 still leaves 2, so
	// no loss is cut short. The 300000 HP give at least 291 hits, enough for both ends of the
	// range to turn up.
	while (enemy(0).getHP() > 1030) {
		const int before = enemy(0).getHP();
		enemy(0).damage(1000, &card(0), DamageKind::fixed, -1, true);
		losses.insert(before - enemy(0).getHP());
	}
	EXPECT_EQ(*losses.begin(), 1000);
	EXPECT_EQ(*losses.rbegin(), 1029);

	// The record keeps the whole 5000, though at most 1030 HP were left to lose; the HP and the
	// field's total stop at 0.
	enemy(0).damage(5000, &card(0), DamageKind::fixed, -1, false);
	EXPECT_EQ(enemy(0).getHP(), 0);
	EXPECT_EQ(field->getEnemysNowHP(), 0);
	EXPECT_EQ(battle->getMaxDamage(), 5000);
}

TEST_F(DamageTest, AreasReachBystandersByTheirTuning)
{
	// The attack of 300 takes 30 from the target. The neighbour's losses match divisors of 1, 2
	// and 4: 30, 15, and 7.5 cut to 7.
	tune(61, 1), tune(62, 2), tune(67, 1), tune(68, 4);
	// What the target, its neighbour and one farther off lose; area 4 has no tuning.
	for (const auto& [area, near] : {std::pair{0, 0}, {1, 30}, {2, 15}, {3, 7}, {4, 0}, {12, 15}}) {
		addCard(5, {{"attack_area", area}, {"attack_power", 300}});
		for (int i = 0; i < 3; ++i)
			addEnemy(5);
		begin();
		enemy(1).setPositionX(400);
		enemy(2).setPositionX(430);
		card(0).strike(enemy(0));
		EXPECT_EQ(std::tuple(1000 - enemy(0).getHP(), 1000 - enemy(1).getHP(), enemy(2).getHP()),
		          std::tuple(30, near, 1000))
		    << area;
		end();
	}
}

TEST_F(DamageTest, AnEnemyFallsAndDropsOnceHoweverItDies)
{
	addCard(5);
	for (int i = 0; i < 3; ++i)
		addEnemy(5, {{"get_item_id", 1}, {"get_item_type", 1}, {"get_item_vol", 10}});
	begin();
	// A second blow on a dead enemy and a heal after death must change nothing. Two deaths drop 2
	// * 10 money, but only the one by a card's hit counts as a defeat.
	enemy(0).damage(5000, &card(0), DamageKind::fixed, -1, true);
	enemy(0).damage(5000, &card(0), DamageKind::fixed, -1, true);
	enemy(1).heal(-5000, true);
	enemy(1).heal(500, true);
	EXPECT_EQ(battle->getDropMoney(), 20);
	EXPECT_EQ(battle->getDefeatEnemy(), 1);
	// The dead stay in the field's list for 10 frames.
	EXPECT_EQ(tickUntil([&] { return field->getEnemyUnits().size() == 1; }), 10);

	kill(enemy(2));
	tickUntil([&] { return battle->isEndRequested(); }, 20);
	tick();
	EXPECT_TRUE(battle->isWin());
}

TEST_F(DamageTest, ASquadLosesItsSoldiersByThirds)
{
	addCard(5, {{"unit_number", 3}, {"hp", 900}});
	addCard(4);
	addEnemy(5);
	begin();
	// Waits 12 frames after the hit, so that a fallen soldier is out of view before the count.
	// Each of the three stands for 300 HP, and a started third still counts: 601 leaves 3, 600
	// leaves 2, 300 leaves 1.
	const auto countAfter = [&](int damage) {
		card(0).damage(damage, nullptr, DamageKind::fixed, -1, false);
		tick(12);
		return std::ranges::count_if(card(0).getChildren(), &Node::isVisible);
	};
	EXPECT_EQ(countAfter(299), 3);
	EXPECT_EQ(countAfter(1), 2);
	EXPECT_EQ(card(0).getNowHPBar(), (Point{251, 380}));
	EXPECT_EQ(countAfter(300), 1);
	EXPECT_EQ(card(0).getNowHPBar(), (Point{280, 390}));
	EXPECT_EQ(countAfter(300), 0);
	// Death is final: a later order to walk is ignored.
	card(0).changeActionAll(UnitAction::walk);
	EXPECT_EQ(card(0).getActionType(), UnitAction::die);
}

TEST_F(DamageTest, RegenerationBeatsAfterTenFramesAndThenByTheTuning)
{
	tune(TuningParameter::regenerationInterval, 25);
	addCard(5, {{"hp_remain", 950}});
	addEnemy(5);
	begin();
	// The first beat brings 950 + 30 = 980, the second is capped at 1000 instead of 1010. A
	// negative value takes HP away: 1000, 600, 200, and the third beat kills.
	card(0).getParameters().regeneration.skill = 30;
	enemy(0).getParameters().regeneration.special = -400;
	EXPECT_EQ(tickUntil([&] { return card(0).getHP() == 980; }), 10);
	EXPECT_EQ(enemy(0).getHP(), 600);
	EXPECT_EQ(tickUntil([&] { return card(0).getHP() == 1000; }), 25);
	EXPECT_EQ(tickUntil([&] { return enemy(0).getActionType() == UnitAction::die; }), 25);
}

TEST_F(DamageTest, AHealersList)
{
	// He stands in the middle, with a dead neighbour before him; the list is in the order of the positions.
	for (const auto& [pattern, expected] : {std::pair{0, "c0"},
	                                        {99, "c0"},
	                                        {1, "c3"},
	                                        {7, "c3 c1 c2 c0"},
	                                        {32, "c1"},
	                                        {100, "c2"},
	                                        {106, "c1 c2"},
	                                        {11, "e0"},
	                                        {21, "e0"},
	                                        {40, ""}}) {
		graphic["attack_hit_pos_type"] = pattern;
		addCard(5, {{"unit_id", healer}});
		// The healer at 5 is c0; 2, 4 and 1 become c1, c2 and c3, so the order of positions reads
		// c3 c1 c2 c0. The dead c1 is still listed, so a caller can't take the units in it for
		// living ones.
		for (const int position : {2, 4, 1})
			addCard(position);
		addEnemy(5);
		begin();
		kill(card(1));
		EXPECT_EQ(name(card(0).getHealUnits()), expected) << pattern;
		end();
	}
}

TEST_F(DamageTest, AHealerHealsOthersOrElseHimself)
{
	graphic["attack_hit_pos_type"] = 100;
	addCard(5, {{"unit_id", healer}, {"hp_remain", 500}});
	addCard(4, {{"hp_remain", 500}});
	addEnemy(5);
	begin();
	// The neighbour gets 100; once he is dead the healer gives himself half of that, 50, at his
	// next turn.
	EXPECT_EQ(tickUntil([&] { return card(1).getHP() == 600; }), 10);
	kill(card(1));
	EXPECT_EQ(tickUntil([&] { return card(0).getHP() == 550; }), 60);
	card(0).getParameters().attack.skill = -5000;
	tick(70);
	EXPECT_EQ(card(0).getHP(), 550) << "weakened below nothing he hurts nobody";
}

TEST_F(DamageTest, SilentUnitsPassTheirDamageAndTheirChangesToTheCastle)
{
	data.update({{"battle_type", 4}, {"raidboss_unit", {{"hp", 5000}, {"nowhp", 4000}}}});
	addCard(5);
	addEnemy(2, {{"unit_id", 999}}, EnemyRank::castlePart);
	addEnemy(5, {{"unit_id", 999}}, EnemyRank::castlePart);
	begin();
	castleUnit& castle = *field->getCastleUnit();
	enemy(1).getParameters().defense.skill = 70;
	// The order matters: the castle first gathers the parts' changes, then hands its values to the
	// parts, so the 70 set on one part shows up in the other.
	castle.updateParameterToMainUnit();
	castle.updateParameterToSilentUnit();
	EXPECT_EQ(enemy(0).getDefense(), 70);

	// The castle has 4000 HP left and pays for its parts, which keep their own 1000. 3999 leaves
	// it 1, the other part's hit takes that, and the 50 after it no longer count.
	enemy(0).damage(3999, &card(0), DamageKind::fixed, -1, false);
	EXPECT_EQ(enemy(0).getHP(), 1000);
	EXPECT_FALSE(battle->isEndRequested());
	enemy(1).damage(1, &card(0), DamageKind::fixed, -1, false);
	EXPECT_TRUE(battle->isEndRequested());
	enemy(1).damage(50, &card(0), DamageKind::fixed, -1, false);
	EXPECT_EQ(castle.getCastleDamageNowBattle(), 4000);
}

TEST_F(DamageTest, NumbersGrowWithTheHitAndWithAdvantage)
{
	// The step lies at 1000 damage: 0.6 below it and 1 from there on. The 20 adds 0.4 to either.
	EXPECT_FLOAT_EQ(ZKUnitBase::setDamageFontScale(999, 0, false), 0.6f);
	EXPECT_FLOAT_EQ(ZKUnitBase::setDamageFontScale(999, 20, false), 1);
	EXPECT_FLOAT_EQ(ZKUnitBase::setDamageFontScale(1000, 0, false), 1);
	EXPECT_FLOAT_EQ(ZKUnitBase::setDamageFontScale(1000, 20, false), 1.4f);
}
