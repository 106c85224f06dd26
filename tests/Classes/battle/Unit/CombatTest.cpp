/*
 * Checks how units see, face, approach and strike each other, how arrows fly and how a raid boss
 * walks in. Most tests add units, start the battle, place or alter a unit directly and then count
 * ticks until something happens. The counts are exact where the timing itself is the rule, and
 * bounded where only the outcome matters. Changes to the tuning values are made before begin().
 */
#include "Classes/battle/Unit/attackObject.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "tests/Classes/battle/RulesTest.h"

namespace {

class CombatTest : public RulesTest {
protected:
	/// The ticks from one wound of the unit to the next.
	int getBeat(const ZKUnitBase& victim)
	{
		// The hp is captured anew on each call. The first wait is thrown away because it may begin
		// in the middle of an interval; the second runs from wound to wound.
		const auto untilHit = [&] { return tickUntil([&, hp = victim.getHP()] { return victim.getHP() < hp; }); };
		untilHit();
		return untilHit();
	}

	const Json sees = {{"seek_range_s", 200}, {"seek_range_f", 300}};
	const Json standing = {{"hp", 1000000}, {"move_speed", 0}};
};

} // namespace

TEST_F(CombatTest, SightAndReachAreEllipsesThatGrowWithTheOther)
{
	addCard(5, {{"seek_range_s", 100}, {"seek_range_f", 200}, {"seek_range_b", 50}, {"attack_range_b", 20}});
	addEnemy(5);
	begin();
	// The card stands at (320, 360). Straight ahead it sees 258 but not 259, beyond the 200 of its
	// record, and it reaches 95 but not 96.
	for (const auto& [place, isSeen, isReached] : {std::tuple{Point{320, 618}, true, false},
	                                               {{320, 619}, false, false},
	                                               {{452, 410}, true, false},
	                                               {{453, 410}, false, false},
	                                               {{320, 455}, true, true},
	                                               {{320, 456}, true, false},
	                                               {{385, 380}, true, true}}) {
		enemy(0).setPosition(place);
		EXPECT_EQ(std::pair(card(0).isHitSearch(&enemy(0)), card(0).isHitAttack(&enemy(0))),
		          std::pair(isSeen, isReached))
		    << place.x << " " << place.y;
	}

	// It looks out from its place in the formation, wherever it has gone.
	card(0).setPosition(0, 0);
	// The enemy is put 268 ahead of the card's place in the formation, where it would be out of
	// sight without this addition.
	card(0).getParameters().seekRange.special = 21;
	enemy(0).setPosition(320, 628);
	EXPECT_TRUE(card(0).isHitSearch(&enemy(0)));
}

TEST_F(CombatTest, FacesInEightDirections)
{
	using enum UnitDirection;
	addCard(5);
	addEnemy(5);
	begin();
	// Being level is decided exactly: one unit above level on the right is still right, but level
	// itself gives up. A unit's own place gives up for a card and down for an enemy.
	for (const auto& [way, direction] : {std::pair{Point{10, 1}, right},
	                                     {{10, 10}, upRight},
	                                     {{0, 10}, up},
	                                     {{-10, 10}, upLeft},
	                                     {{-10, 0}, left},
	                                     {{-10, -10}, downLeft},
	                                     {{1, -10}, down},
	                                     {{10, -10}, downRight},
	                                     {{10, 0}, up},
	                                     {{0, 0}, up}}) {
		card(0).angleCheck(card(0).getPosition() + way);
		EXPECT_EQ(card(0).getDirection(), direction) << way.x << " " << way.y;
	}
	enemy(0).angleCheck(enemy(0).getPosition());
	EXPECT_EQ(enemy(0).getDirection(), down);
}

TEST_F(CombatTest, ASquadWalksUpToAnEnemyKillsItAndGoesBack)
{
	addCard(5, sees);
	addEnemy(walkingLane, {{"hp", 250}, {"move_speed", 50}});
	// This enemy stays alive, so the field still has one while the card walks back.
	addEnemy(1);
	begin();
	EXPECT_EQ(card(0).getPosition(), (Point{320, 360}));
	tickUntil([&] { return enemy(0).isDie(); });
	EXPECT_GT(card(0).getPositionY(), 450);
	// The way back ends exactly on the starting point, and the card has to settle into waiting
	// within two more ticks.
	EXPECT_LT(tickUntil([&] { return card(0).getPosition() == Point{320, 360}; }), 200);
	tick(2);
	EXPECT_EQ(card(0).getActionType(), UnitAction::wait);
}

TEST_F(CombatTest, NobodyIsSlowedBelowAStandstill)
{
	addCard(5, sees);
	addEnemy(walkingLane);
	begin();
	enemy(0).setPosition(320, 600);
	const auto slowBoth = [&](float by) {
		for (ZKUnitBase* const unit : std::initializer_list<ZKUnitBase*>{&card(0), &enemy(0)})
			unit->getParameters().moveSpeed.skill = unit->getParameters().moveSpeed.special = by;
	};
	// The change goes into both the skill and the special part, 3 in all against a speed of 2.
	// Without a floor at zero the units would walk backwards.
	slowBoth(-1.5f); // of 2
	tick(30);
	EXPECT_EQ(card(0).getPosition(), (Point{320, 360}));
	EXPECT_EQ(enemy(0).getPosition(), (Point{320, 600}));
	slowBoth(0);
	tick(30);
	// At full speed again, 30 ticks of 2 make 60: 360 becomes 420 and 600 becomes 540.
	EXPECT_NEAR(card(0).getPositionY(), 420, 5);
	EXPECT_NEAR(enemy(0).getPositionY(), 540, 5);
}

TEST_F(CombatTest, SkillsShortenTheIntervalDownToItsLimitAndSpeedUpTheMotion)
{
	// A fighter strikes when his cooldown is below 0, and his blow lands on the motion's tenth frame.
	for (const auto& [limit, change, beat, motion] :
	     {std::tuple{-5000, 0, 61, 10}, {-5000, -20, 41, 7}, {-5000, -40, 31, 5}, {0, -40, 61, 10}}) {
		tune(TuningParameter::attackSpeedLimit, limit);
		addCard(5, sees);
		addEnemy(5, standing);
		begin();
		enemy(0).setPosition(320, 400);
		enemy(0).setPushUpValue(100000);
		card(0).getParameters().attackInterval.skill = float(change);
		EXPECT_EQ(getBeat(enemy(0)), beat) << change;
		// Waiting for the rest state and then for its end finds the start of a motion, so the last
		// count covers the motion alone.
		tickUntil([&] { return card(0).getActionType() == UnitAction::wait; });
		tickUntil([&] { return card(0).getActionType() != UnitAction::wait; });
		EXPECT_EQ(tickUntil([&, hp = enemy(0).getHP()] { return enemy(0).getHP() < hp; }), motion) << change;
		end();
	}
}

TEST_F(CombatTest, AnIntervalOfNothingStillEndsItsFrame)
{
	// A limit of twice the whole interval no longer holds it above zero, so 2e9 - 2e9 leaves the
	// card nothing.
	tune(TuningParameter::attackSpeedLimit, -20000);
	addCard(5, with(sees, {{"attack_speed", 2e9}}));
	addEnemy(5, with(sees, {{"attack_line_Y", 9999}}));
	begin();
	enemy(0).setPosition(320, 400);
	card(0).getParameters().attackInterval.skill = enemy(0).getParameters().attackInterval.skill = -2e9f;
	tick(50);
	// The count stands at 1 when the battle begins. If attacks without an interval repeated inside
	// one frame, tick() would not come back.
	EXPECT_EQ(battle->getFrameCount(), 51);
}

TEST_F(CombatTest, AnEnemyWaitsForItsLineAndStrikesOnlyWhereItIsSeen)
{
	const Json attacker = with(sees, {{"attack_line_Y", 500}, {"attack_range_f", 150}});
	addCard(5, with(sees, {{"hp", 100000}, {"attack_power", 0}, {"move_speed", 0}}));
	addEnemy(walkingLane, attacker);
	begin();
	card(0).setPushUpValue(100000);
	tickUntil([&] { return enemy(0).getTargetUnit() != nullptr; });
	// The enemy takes a target once it is past its line at 500, and it keeps that place while it
	// strikes, as the card can see it.
	EXPECT_NEAR(enemy(0).getPositionY(), 499, 1.5);
	EXPECT_EQ(getBeat(card(0)), 60);
	EXPECT_NEAR(enemy(0).getPositionY(), 499, 1.5);
	end();

	// One that its target can't see comes nearer after each blow.
	addCard(5, {{"hp", 100000}});
	addEnemy(walkingLane, attacker);
	begin();
	card(0).setPushUpValue(100000);
	getBeat(card(0));
	EXPECT_LT(enemy(0).getPositionY(), 370);
}

TEST_F(CombatTest, AttackersTakeTheirPlacesInOrder)
{
	addCard(5);
	addEnemy(5);
	begin();
	std::vector<float> atCard, atEnemy;
	// The card has five places and the sixth attacker shares the first again.
	for (int i = 0; i < 6; ++i)
		atCard.push_back(ZKUnit::getSetPos(card(0).getSetPosNum()).x);
	// Enemies keep separate places for left and right. The left side has six, 0 to -54, and the
	// next request for it gets -1.
	for (const bool left : {true, true, false, true, true, true, true})
		atEnemy.push_back(ZKEnemy::getSetPos(enemy(0).getSetPosNum(left)).x);
	EXPECT_THAT(atCard, testing::ElementsAre(0, -20, 20, -40, 40, 0));
	EXPECT_THAT(atEnemy, testing::ElementsAre(0, -10, 10, -21, -32, -43, -54));
	EXPECT_EQ(enemy(0).getSetPosNum(true), -1);
}

TEST_F(CombatTest, AnArrowLeadsItsTargetAndOutlivesItsShooter)
{
	addCard(5, {{"unit_id", archer}});
	addEnemy(walkingLane);
	addEnemy(5, {{"unit_id", archer}});
	begin();
	const auto shoot = [&](ZKUnitBase& shooter, ZKUnitBase& target, bool hits = true) {
		// The hp is read after the arrow is on its way, and the newest arrow is the last in the
		// list.
		field->addArrowEffect(shooter.getPosition(), &target, &shooter, 0, hits);
		const int frames = field->getAttackObjects().back()->getFlightFrames(), hp = target.getHP();
		tickUntil([&] { return field->getAttackObjects().empty(); });
		return std::pair(frames, target.getHP() < hp);
	};
	EXPECT_EQ(shoot(card(0), enemy(0)), std::pair(0, false)); // too far
	enemy(0).setPositionY(595);
	// The arrow and the walking enemy close in at 12 a frame: 235 / 12 = 19.6, so 20 frames.
	EXPECT_EQ(shoot(card(0), enemy(0)), std::pair(20, true)); // 10 and 2 a frame
	EXPECT_FALSE(shoot(card(0), enemy(0), false).second);

	enemy(1).setPosition(320, 645);
	kill(enemy(1));
	// The shooter is dead and the card stands still, so the arrow covers 285 at 10 a frame in 29
	// frames and still wounds.
	EXPECT_EQ(shoot(enemy(1), card(0)), std::pair(29, true));
}

TEST_F(CombatTest, OnlyTheFirstSoldiersArrowHits)
{
	addCard(5, with(sees, {{"unit_id", archer}, {"unit_number", 3}, {"attack_range_f", 300}, {"attack_power", 300}}));
	addEnemy(walkingLane, {{"move_speed", 100}});
	begin();
	tickUntil([&] { return !field->getAttackObjects().empty(); });
	EXPECT_EQ(field->getAttackObjects().size(), 3u);
	tickUntil([&] { return field->getAttackObjects().empty(); });
	// Three arrows fly but one wound of 30 is taken; if all three hit, 910 would remain.
	EXPECT_EQ(enemy(0).getHP(), 970);
}

TEST_F(CombatTest, ARaidBossWalksItsRouteInFiftyFrames)
{
	data.update(
	    {{"battle_type", 4}, {"raidboss_unit", {{"hp", 10}, {"nowhp", 10}}}, {"raidboss_data", {{"raid_gra_id", 9}}}});
	addCard(5);
	addEnemy(5, {{"unit_id", 999}}, EnemyRank::castlePart);
	begin();
	castleUnit& boss = *field->getCastleUnit();
	// The counts below mean something only for a raid boss, so the test stops here if the data did
	// not make one.
	ASSERT_TRUE(boss.isRaid());
	const auto walk = [&](bool wayIn) {
		// Counts the calls, including the one that reports arrival; the bound of 1000 ends the
		// loop if it never does.
		int frames = 1;
		while (!boss.moveRaidBoss(wayIn) && frames < 1000)
			++frames;
		return frames;
	};
	EXPECT_EQ(walk(true), 4 * 10 + 5); // four segments, and a frame on each point
	EXPECT_LE(walk(false), 51);        // there is no way out
}
