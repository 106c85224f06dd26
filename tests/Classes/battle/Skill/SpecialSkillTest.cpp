/*
 * Pins whom a special skill reaches, how large its change is, how long it lasts and how its
 * effects are dealt out. The base class builds a skill record, which a test either turns into a
 * skill object and questions directly, or gives to a card as special_dat and fires through the
 * battle. Units are added first, begin() starts the battle, and cards and enemies are then
 * addressed by index in the order they were added. Tests that try several setups close each battle
 * with end() before adding units for the next.
 */
#include "Classes/battle/Skill/effectCutin.h"
#include "Classes/battle/Skill/unitEffect_FieldCover.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "tests/Classes/battle/RulesTest.h"

namespace {

class SpecialSkillTest : public RulesTest {
protected:
	/// Slot 0 has a fixed amount, slot 1 is empty.
	static Json record(int kind, int value, int range, const Json& more = {})
	{
		// Keys in more replace the ones here, as when a test passes its own use_effect_id. Slot 0
		// carries the given kind and value and slot 1 holds zeros.
		return with({{"ID", 7},
		             {"use_effect_id", plainEffect},
		             {"use_gauge", 10},
		             {"use_skill_num", 9},
		             {"impact_range", range},
		             {"change_param", {kind, 0}},
		             {"impact_value", {value, 0}},
		             {"impact_type", {1, 1}},
		             {"target_limit", {0, 99}}},
		            more);
	}
	static Ref<SpecialSkillOne> create(const Json& record, int level = 1)
	{
		return SpecialSkillOne::create(toDictionary(record), level);
	}

	/// Card 0 fires its skill. Answers the ticks until the field moves again.
	int fire()
	{
		// Cards are tapped by a number that counts from 1, so 1 means card 0. The tap comes before
		// the instruction that sets the skill off.
		battle->charaTapEx(1);
		battle->actionStartSkillInstruct();
		return tickThroughSkills() - 1;
	}

	// Merged over a record, this turns the value into ten-thousandths of the target's own figure:
	// 1000 then adds 100 to an attack of 1000.
	const Json asRate = {{"impact_type", {0, 0}}};
};

} // namespace

TEST_F(SpecialSkillTest, WhomEachRangeReaches)
{
	// The user stands in the middle, at (320, 360).
	addCard(5);
	// 600 of 3000 hp is less in proportion than card 2's 500 of 1000, but more in number, so the
	// two ways of finding the weakest card give different answers. Range 45 below expects this
	// one.
	addCard(2, {{"hp_remain", 600}, {"hp", 3000}});
	addCard(4, {{"hp_remain", 500}});
	addCard(9);
	addCard(8);
	const std::tuple<int, Point, int, EnemyRank> enemies[] = {{5, {420, 460}, 500, EnemyRank::plain},
	                                                          {8, {430, 460}, 700, EnemyRank::plain},
	                                                          {4, {330, 800}, 900, EnemyRank::boss},
	                                                          {2, {270, 810}, 300, EnemyRank::plain},
	                                                          {2, {160, 970}, 100, EnemyRank::plain}};
	for (const auto& [lane, place, hp, rank] : enemies)
		addEnemy(lane, {{"hp", hp}}, rank);
	begin();
	// The dead card 4 still appears in the expected lists of ranges such as 22 and 1038, while
	// range 45 names card 1.
	kill(card(4));
	for (int i = 0; const auto& each : enemies)
		enemy(i++).setPosition(std::get<Point>(each));

	struct Case {
		int range;
		const char* expected;
		int enemyLimit = 0;
	};
	// The order of the names counts. The third number filters by rank: with range 0, 3 drops the
	// boss e2, 4 keeps it alone and 2 leaves nobody, while range 10 ignores a 4. The filter acts
	// before one target is picked: range 42 takes e2 with 900 hp, but e1 with 700 once 3 has
	// dropped the boss. Ranges such as 6, 1007 or -2147483647 reach nobody and must not fail.
	const Case cases[] = {{0, "e0 e1 e2 e3 e4"},
	                      {0, "e0 e1 e3 e4", 3},
	                      {0, "e2", 4},
	                      {0, "", 2},
	                      {10, "e0 e1 e2 e3 e4", 4},
	                      {1, "e0"},
	                      {2, "e2 e3"},
	                      {3, "e0 e1"},
	                      {5, "e0 e1"},
	                      {11, "c0"},
	                      {13, "c2"},
	                      {21, "c3"},
	                      {22, "c1 c0 c4"},
	                      {23, "c2"},
	                      {24, "c1 c0"},
	                      {25, "c0 c4 c3"},
	                      {26, "c1 c2 c0"},
	                      {27, "c2 c0 c4"},
	                      {40, "c1 c2 c0 c4"},
	                      {41, "e3"},
	                      {42, "e2"},
	                      {42, "e1", 3},
	                      {43, "e0"},
	                      {44, "e3"},
	                      {45, "c1"},
	                      {46, "c0"},
	                      {47, "e0 e1"},
	                      {48, "e3 e2"},
	                      {50, "e3 e2"},
	                      {47, "", 2},
	                      {1001, "c1"},
	                      {1003, "c3"},
	                      {1005, "c1 c0"},
	                      {1038, "c4"},
	                      {1099, "c2"},
	                      {1102, "c3"},
	                      {1106, "c1 c2"},
	                      {1108, "c4"},
	                      {1007, ""},
	                      {1040, ""},
	                      {6, ""},
	                      {-2147483647, ""}};
	for (const Case& each : cases)
		EXPECT_EQ(name(create(record(3, 1, each.range, {{"enemy_limit_type", {each.enemyLimit, 0}}}))
		                   ->checkSkillImpactUnit(&card(0))),
		          each.expected)
		    << each.range << " " << each.enemyLimit;

	EXPECT_EQ(name(create(record(3, 1, 3))->checkSkillImpactUnit(&card(3))), "e0 e1");
	// The point to look at need not be where a target stands: range 41 picks e3 above, yet answers
	// (160, 970) here, the place of e4.
	for (const auto& [range, place] :
	     {std::pair{0, Point{320, 480}}, {2, {320, 660}}, {13, {160, 360}}, {41, {160, 970}}, {48, {270, 810}}})
		EXPECT_EQ(create(record(3, 1, range))->getSkillRangeViewPos(&card(0)), place) << range;
}

TEST_F(SpecialSkillTest, InWhichBattlesItMayBeUsed)
{
	// The is_play keys act by battle type. With is_play_castle set, type 4 is allowed and type 1,
	// open without keys, is shut; is_play_quest at 0 shuts type 7 but not type 3.
	for (const auto& [type, keys, isAllowed] : {std::tuple<int, Json, bool>{1, {}, true},
	                                            {4, {{"is_play_castle", 1}}, true},
	                                            {1, {{"is_play_castle", 1}}, false},
	                                            {8, {{"is_play_sokko", 1}}, true},
	                                            {7, {{"is_play_quest", 0}}, false},
	                                            {3, {{"is_play_quest", 0}}, true}}) {
		// The type has to be in the data before begin() for the new battle to have it.
		data["battle_type"] = type;
		addCard(5);
		begin();
		EXPECT_EQ(create(record(3, 1, 0, keys))->isPlaySkillToBattleType(), isAllowed) << type << keys;
		end();
	}
}

TEST_F(SpecialSkillTest, AmountsAndTheirLimits)
{
	addCard(5, {{"hp_remain", 500}});
	addCard(4, {{"attack_power", 333}, {"attack_speed", 30}});
	addEnemy(5);
	begin();
	// The level counts in full, the first one included: 100 + 5 × 20 = 200.
	EXPECT_EQ(create(record(4, 100, 0, {{"impact_level_value", {20, 0}}}), 5)->getImpactValue(0), 200);
	// Rates are ten-thousandths and the fraction is dropped: 333 × 0.15 = 49.95 gives 49.
	EXPECT_EQ(create(record(4, 1500, 0))->getImpactTypeZeroChange(&card(1), 0), 49);
	EXPECT_EQ(create(record(21, 500, 0))->getImpactTypeZeroChange(&card(1), 0), 0);
	// 300 equals what is left of 1000 hp once 7000 ten-thousandths are gone.
	EXPECT_EQ(create(record(0, 7000, 0, {{"skill_type", {5, 0}}}))->getImpactTypeZeroChange(&enemy(0), 0), 300);
	// Damage depends on who deals it, so the user is set before the amount is asked for. The
	// expected 333 is card 1's attack power.
	const Ref<SpecialSkillOne> blow = create(record(3, 5000, 0));
	blow->setUseSkillUnit(&card(1));
	EXPECT_EQ(blow->getImpactTypeZeroChange(&enemy(0), 0), 333);

	ZKUnit& unit = card(0);
	// Attack runs 1000, 500, 2000, 500. Limits cut -700 to -500 and 2200 to 1500, and the return
	// value is the part that took effect. The reset must take back that 1500 and not the record's
	// 2200, or the unit would end lower than it stood before.
	const Ref<SpecialSkillOne> weaken = create(record(4, -700, 0)), rouse = create(record(4, 2200, 0));
	EXPECT_EQ(weaken->changeParametor(&unit, 0), -500);
	EXPECT_EQ(rouse->changeParametor(&unit, 0), 1500);
	rouse->resetParametor(&unit, 0);
	EXPECT_EQ(unit.getAttack(), 500);
	// Speed changes count in hundredths: 50 on a speed of 2 makes 2.5.
	create(record(9, 50, 0))->changeParametor(&unit, 0);
	EXPECT_EQ(unit.getParameters().moveSpeed.get(), 2.5f);

	// A change of hp moves the maximum as well: 500 of 1000 becomes 800 of 1300. The loss of 1200
	// is not taken whole, as that would leave a maximum of 100; it stops at 200, with 100 hp
	// remaining.
	create(record(1, 300, 0))->changeParametor(&unit, 0);
	EXPECT_EQ(std::pair(unit.getHP(), unit.getMaxHP()), std::pair(800, 1300));
	create(record(1, -1200, 0))->changeParametor(&unit, 0);
	EXPECT_EQ(std::pair(unit.getHP(), unit.getMaxHP()), std::pair(100, 200));
	// Only damage kills.
	for (const int kind : {1, 101}) {
		create(record(kind, -5000, 0))->changeParametor(&enemy(0), 0);
		EXPECT_EQ(enemy(0).getHP(), 1) << kind;
	}
}

TEST_F(SpecialSkillTest, FewerTargetsTakeMoreEach)
{
	// The full number of targets is the 5 in impact_num. The figures fit 7.5 percent more for each
	// target short of it: one target gets 1000 × 1.30 and three get 1000 × 1.15, while seven get
	// the plain 1000 with nothing taken off for the excess.
	for (const auto& [targets, defense] : {std::pair{1, 1300}, {3, 1150}, {7, 1000}}) {
		addCard(5, {{"special_dat", record(5, 1000, 0, {{"impact_num", {5, 0}}, {"impact_time", {900}}})}});
		for (int i = 0; i < targets; ++i)
			addEnemy(5, {{"defense_power", 5000}});
		begin();
		fire();
		EXPECT_EQ(enemy(0).getDefense() - 5000, defense) << targets;
		end();
	}
}

TEST_F(SpecialSkillTest, HitsLandOnceEachWhateverShowsThemAndTheBattleGoesOn)
{
	struct Case {
		int effect, range, loss;
	};
	// The rows without loss matter too: with a missing effect, an effect of 0 or a range that
	// finds nobody, the skill must still run to its end in the same 39 ticks.
	for (const auto [effect, range, loss] : {Case{plainEffect, 0, 30},
	                                         {fieldEffect, 0, 30},
	                                         {emptyEffect, 0, 30},
	                                         {missingEffect, 0, 0},
	                                         {0, 0, 0},
	                                         {plainEffect, 1, 0},
	                                         {fieldEffect, 1, 0}}) {
		addCard(5, {{"special_dat", record(3, 30, range, {{"use_effect_id", effect}, {"use_skill_num", 1}})}});
		for (int i = 0; i < 3; ++i)
			addEnemy(5);
		begin();
		EXPECT_EQ(fire(), 39) << effect << " " << range; // the cut-in is the longer
		// Enemies begin with 1000 hp, so a hit that landed twice would show as 60.
		for (int i = 0; i < 3; ++i)
			EXPECT_EQ(1000 - enemy(i).getHP(), loss) << effect << " " << range;
		// The skill has finished and the card is back in its waiting state, free to act again.
		EXPECT_FALSE(battle->getActiveSkillOne(&card(0))->isPlaySkill());
		EXPECT_EQ(card(0).getActionType(), UnitAction::wait);
		end();
	}
}

TEST_F(SpecialSkillTest, TimedChangesAreTakenBackExactly)
{
	// With an effect that follows, the time counts from the use, a thirtieth faster; else from the start of the battle.
	for (const auto& [effect, least, most] : {std::tuple{int(lastingEffect), 287, 291}, {plainEffect, 197, 197}}) {
		addCard(5, {{"special_dat",
		             record(4, 1000, 1005, with(asRate, {{"use_effect_id", effect}, {"impact_time", {300}}}))}});
		addCard(2, {{"attack_power", 3000}});
		addEnemy(5);
		begin();
		tick(100);
		fire();
		fire();
		// Both uses reckon from the base value, 1000 + 100 + 100, and do not compound to 1210.
		EXPECT_EQ(std::pair(card(0).getAttack(), card(1).getAttack()), std::pair(1200, 3600));
		EXPECT_THAT(tickUntil([&] { return card(0).getAttack() != 1200; }),
		            testing::AllOf(testing::Ge(least), testing::Le(most)));
		EXPECT_EQ(std::pair(card(0).getAttack(), card(1).getAttack()), std::pair(1000, 3000));
		end();
	}
}

TEST_F(SpecialSkillTest, TauntsAndPushes)
{
	// Slot 0, of skill type 7, taunts, and 10000 makes that certain; slot 1, of type 6, pushes the
	// enemy back up the field.
	addCard(5,
	        {{"special_dat",
	          record(0, 10000, 0, {{"skill_type", {7, 6}}, {"impact_value", {10000, 50}}, {"target_limit", {0, 0}}})}});
	addCard(2);
	addEnemy(walkingLane, {{"attack_line_Y", 9999}});
	begin();
	enemy(0).setPositionY(500);
	fire();
	EXPECT_NEAR(enemy(0).getPositionY(), 690, 0.01);
	EXPECT_EQ(tickUntil([&] { return enemy(0).getTargetUnit() == &card(0); }), 50);

	const Ref<SpecialSkillOne> half = create(record(0, 5000, 0, {{"skill_type", {7, 0}}}));
	int taunted = 0;
	// At about even odds, 1000 draws have a standard deviation near 16, so the margin of 50 is
	// some three of them and keeps chance failures rare.
	for (int i = 0; i < 1000; ++i)
		taunted += half->checkActiveEnemyForIncite(&enemy(0));
	EXPECT_NEAR(taunted, 505, 50);
}

TEST_F(SpecialSkillTest, AgainstACastleAndByIt)
{
	data.update({{"battle_type", 4}, {"raidboss_unit", {{"hp", 1000}, {"nowhp", 1000}}}});
	addCard(5, {{"seek_range_type", 3}, {"special_dat", record(3, 60, 0)}, {"move_speed", 0}});
	for (const int lane : {2, 5, 8})
		addEnemy(lane, {{"unit_id", 999}}, EnemyRank::castlePart);
	begin();
	castleUnit& castle = *field->getCastleUnit();
	card(0).setPushUpValue(100000);
	fire();
	// The fraction is dropped for each of the three parts before they are summed: 29.7 counts as
	// 29, giving 87, where rounding the sum would give 89.
	EXPECT_EQ(castle.getCastleDamageNowBattle(), 3 * 29); // 60 × 1.5 × 0.33

	// Two attacks in one frame, and a second record of an id that it has.
	castle.createAtkEffect(toDictionary(record(3, 20, 22)));
	// This record repeats the id 7 and must not replace or join the first: 1000 - 20 - 5 leaves
	// the 975 expected below.
	castle.createAtkEffect(toDictionary(record(3, 900, 22)));
	castle.createAtkEffect(toDictionary(record(3, 5, 0, {{"ID", 8}, {"use_effect_id", fieldEffect}})));
	castle.startAttack(7);
	castle.startAttack(8);
	tick(60);
	EXPECT_EQ(card(0).getHP(), 975);

	// The cover of an attack that has ended is no obstacle to the next.
	castle.startAttack(8);
	tick(60);
	EXPECT_EQ(card(0).getHP(), 970);
}

TEST_F(SpecialSkillTest, ACoverDealsOutItsPiecesAndStartsTheFirstLast)
{
	addCard(5);
	for (int i = 0; i < 4; ++i)
		addEnemy(5);
	begin();
	// Piece 0 takes the last target and piece 1 starts again at e0; with more pieces than targets,
	// targets repeat. The field effect makes a single piece even when four are asked for, so the
	// loop below runs to getPieceCount().
	for (const auto& [effect, pieces, targets, expected] : {std::tuple{int(plainEffect), 3, 3, "e2 e0 e1"},
	                                                        {plainEffect, 5, 2, "e1 e0 e0 e0 e1"},
	                                                        {fieldEffect, 4, 4, "e0"}}) {
		Units units = getSide(true), dealt;
		units.resize(std::size_t(targets));
		const Ref<unitEffect_FieldCover> cover = unitEffect_FieldCover::create(effect, pieces);
		cover->setPositionStart(units);
		for (int i = 0; i < cover->getPieceCount(); ++i)
			dealt.push_back(cover->getPiece(i)->getTarget<ZKUnitBase>());
		EXPECT_EQ(name(dealt), expected);
	}

	const Ref<unitEffect_FieldCover> cover = unitEffect_FieldCover::create(plainEffect, 4);
	std::array<std::set<int>, 4> waits;
	// The waits are random, so a hundred rounds collect the values a piece can get; missing a
	// given one of five has odds of about 0.8 to the hundredth power. Piece 0 has a fixed wait of
	// 31, longer than the 24 that piece 3 reaches at most.
	for (int round = 0; round < 100; ++round) {
		cover->shuffleWaitFrameOne(10, 20);
		for (int i = 0; i < 4; ++i)
			waits[std::size_t(i)].insert(cover->getPiece(i)->getWaitCount());
	}
	EXPECT_THAT(waits[0], testing::ElementsAre(31));
	EXPECT_THAT(waits[1], testing::ElementsAre(10, 11, 12, 13, 14));
	EXPECT_THAT(waits[3], testing::ElementsAre(20, 21, 22, 23, 24));
}

TEST_F(SpecialSkillTest, OneCutInRunsAtATime)
{
	addCard(5);
	addEnemy(5);
	begin();
	effectCutin& cutin = *effectCutin::sharedInstance();
	// A refused passive cut-in must leave nothing behind that blocks the special one asked for
	// right after it.
	EXPECT_FALSE(cutin.playCutinStopped(nullptr, effectCutin::Mode::passive));
	EXPECT_TRUE(cutin.playCutinStopped(nullptr, effectCutin::Mode::special));
	EXPECT_EQ(tickUntil([&] { return !cutin.getStopForCutin(); }), 23);
}
