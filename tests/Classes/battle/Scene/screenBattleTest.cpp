/*
 * Steps whole battles through the real loop to check its pacing, skill points, stars, the choice
 * of targets, the boss introduction, damage numbers, drops and quakes. Cards and enemies are added
 * first, then `begin` builds the battle, and only then are there units to move or kill. A further
 * battle within one test needs `end` before its cards are added.
 */
#include "Classes/battle/Shows/DigitRow.h"
#include "tests/Classes/battle/RulesTest.h"

#include <set>

namespace {

class screenBattleTest : public RulesTest {
protected:
	/// One squad in the middle, and an enemy far away who keeps the battle going.
	void beginQuietly()
	{
		addCard(5);
		addEnemy(5, {{"unit_id", 999}});
		begin();
	}
};

} // namespace

TEST_F(screenBattleTest, ATickRunsOneFrameAndNeverCatchesUp)
{
	beginQuietly();
	// A frame needs more than frameSeconds, so exactly that much runs none. What is left over
	// after a frame is dropped: 0.02 + 0.02 runs one, and 0.03 after it none. Even 5 seconds run a
	// single frame.
	const struct {
		float seconds;
		int frames;
	} ticks[] = {{screenBattle::frameSeconds, 0}, {0.001f, 1}, {0.02f, 0}, {0.02f, 1}, {0.03f, 0}, {5, 1}, {0.001f, 0}};
	for (const auto& [seconds, frames] : ticks) {
		const int before = battle->getFrameCount();
		battle->gameLoop(seconds);
		EXPECT_EQ(battle->getFrameCount() - before, frames) << seconds;
	}
}

TEST_F(screenBattleTest, SkillPointsCountInHundredthsUpToTheirMaximum)
{
	// Up to 100 the value sent is a percentage and is multiplied by 100; 101 is already taken as
	// points.
	for (const auto& [sent, points] : {std::pair{50, 5000}, {100, 10000}, {101, 101}, {4500, 4500}}) {
		end();
		data["active_id_base_value"] = sent;
		beginQuietly();
		EXPECT_EQ(battle->getSkillNum(), points);
	}
	battle->addSkillNum(9000);
	EXPECT_EQ(battle->getSkillNum(), 10000);
	battle->addSkillNumMax(500);
	battle->addSkillNum(9000);
	EXPECT_EQ(battle->getSkillNum(), 10500);
}

TEST_F(screenBattleTest, TwoFallenUnitsCostAStar)
{
	for (int position = 1; position <= 6; ++position)
		addCard(position);
	begin();
	// The stars are 3 less half the fallen, rounded down: after three deaths 3 − 1 = 2.
	for (int fallen = 0; const int stars : {3, 2, 2, 1, 1, 0}) {
		kill(card(fallen++));
		EXPECT_EQ(battle->getStars(), stars) << fallen;
	}
}

TEST_F(screenBattleTest, AnEnemyGoesForItsRowBeforeTheNearest)
{
	const Json sharpEyed = {{"attack_line_Y", 9999}, {"seek_range_s", 900}, {"seek_range_f", 900}};
	addCard(7); // line 3, in the rear
	addCard(6); // line 9, in the middle row
	addEnemy(1, with(sharpEyed, {{"attack_target_priority", 2}}));
	addEnemy(1, with(sharpEyed, {{"attack_target_priority", 1}})); // nobody stands there
	addEnemy(1, with(sharpEyed, {{"attack_line_Y", 200}}));
	begin();
	// From here the card in the rear is 40 away and the one in the middle row over 320, so only
	// its row can make enemy 0 choose the latter. Enemy 2 finds nobody because y 300 is still
	// beyond its line at 200.
	for (int index = 0; index < 3; ++index)
		enemy(index).setPosition(160, 300);
	EXPECT_EQ(battle->checkEnemyRange(&enemy(0)), &card(1));
	EXPECT_EQ(battle->checkEnemyRange(&enemy(1)), &card(0));
	EXPECT_EQ(battle->checkEnemyRange(&enemy(2)), nullptr);
}

TEST_F(screenBattleTest, ABossIsIntroducedAfterFiftyPointsUnlessHeStandsStill)
{
	addCard(5);
	addEnemy(walkingLane, {}, EnemyRank::boss);
	begin();
	EXPECT_EQ(tickUntil([&] { return battle->isBossIntroPlaying(); }), 26);
	// The frame count stands still during the introduction, so its next step marks the end.
	const int frame = battle->getFrameCount();
	EXPECT_EQ(tickUntil([&] { return battle->getFrameCount() > frame; }), 122);

	end();
	addCard(5);
	addEnemy(5, {{"move_speed", 0}}, EnemyRank::boss);
	begin();
	EXPECT_EQ(tickUntil([&] { return battle->isBossIntroPlaying(); }, 100), 100);

	end();
	addCard(5);
	addEnemy(walkingLane, {}, EnemyRank::boss);
	begin();
	// 20 ticks stop short of the 26 after which the introduction would start.
	tick(20);
	kill(enemy(0));
	EXPECT_EQ(tickUntil([&] { return battle->isBossIntroPlaying(); }, 100), 100) << "he has fallen before";
}

TEST_F(screenBattleTest, NumbersAtOnePlaceStandBelowEachOther)
{
	beginQuietly();
	// A set drops equal heights, so six entries mean that no two numbers share one.
	std::set<float> heights;
	for (int blow = 0; blow < 6; ++blow)
		field->createDamageFont(100, {320, 700}, 1, false, false);
	for (const Ref<Node>& node : field->getChildren())
		if (is<DigitRow>(node))
			heights.insert(node->getPositionY());
	EXPECT_EQ(heights.size(), 6u);
	EXPECT_EQ(*heights.rbegin(), 754) << "the first where a single one would be";
}

TEST_F(screenBattleTest, DropsAreTalliedByKind)
{
	addCard(5);
	// Type 5 adds up to 30 + 20 experience and type 1 to 7 money; 21 is a card, while 2 and 6 stay
	// two items although both have id 1.
	for (const auto& [type, volume] : {std::pair{5, 30}, {5, 20}, {1, 7}, {21, 1}, {2, 3}, {6, 1}})
		addEnemy(5, {{"get_item_id", 1}, {"get_item_type", type}, {"get_item_vol", volume}});
	addEnemy(5);
	begin();
	for (int index = 0; index < 7; ++index)
		kill(enemy(index));
	EXPECT_EQ(battle->getDropExp(), 50);
	EXPECT_EQ(battle->getDropMoney(), 7);
	EXPECT_EQ(battle->getResultCardList()->size(), 1);
	EXPECT_EQ(battle->getResultItemList()->size(), 2);

	EXPECT_FALSE(battle->isEndRequested()) << "the win waits for the last death to be shown";
	EXPECT_LT(tickUntil([&] { return battle->isWin(); }), 20);
}

TEST_F(screenBattleTest, AQuakeRunsItsFramesAndIgnoresASecond)
{
	beginQuietly();
	battle->quakeStart(10, 3);
	// Must neither replace the running quake nor follow it: after three ticks the field is back at
	// its place.
	battle->quakeStart(50, 0);
	tick();
	EXPECT_EQ(battle->getPosition(), (Point{10, 0}));
	tick(2);
	EXPECT_EQ(battle->getPosition(), Point{});

	// A length of 0 sets no end.
	battle->quakeStart(50, 0);
	tick(500);
	EXPECT_NE(battle->getPosition(), Point{});
}
