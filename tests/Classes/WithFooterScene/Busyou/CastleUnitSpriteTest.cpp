/*
 * Lets a castle figure stroll on a stage for 2000 frames and checks his place, his direction and
 * his speech balloon after each one. The second test needs no stage: it reads a small table of
 * animation frames and checks how the frames for a direction are worked out.
 */
#include "Classes/WithFooterScene/Busyou/Castle/CastleUnitSprite.h"

#include "Classes/WithFooterScene/Busyou/Castle/UnitSpriteGraphicData.h"
#include "engine/base/Random.h"
#include "tests/Classes/ToolkitTest.h"

using CastleUnitSpriteTest = ToolkitTest;

TEST_F(CastleUnitSpriteTest, StrollsWithinHisAreaAndSpeaksNowAndThen)
{
	std::vector<std::string> errors;
	// The balloon's layout has to be there under this path, or the figure would have no widget
	// named "balloon" to look at.
	write("systemscenes/10_1_1_castle_siege/fukidashi_parts_5.ExportJson",
	      *layouts::fromSource("panel balloon 0,0 10x10", errors));
	// A fixed seed gives the same walk and the same pauses in each run.
	Random::get().seed(1);
	const auto man = CastleUnitSprite::create();
	man->setAnimeData(nullptr, 0, 0);
	man->setNameOffset(80);
	man->setPosType(4);
	man->setSpeed(0);
	man->playAction();
	scene->addChild(man);
	const Widget* const balloon = man->getByName("balloon");
	ASSERT_TRUE(balloon);
	EXPECT_EQ(balloon->getPosition().y, 90);

	int steps = 0, spoken = 0;
	for (int frame = 0; frame < 2000; ++frame) {
		const float before = man->getPosition().x;
		stage->runFrame();
		const Point place = man->getPosition();
		ASSERT_TRUE(place.x >= 80 && place.x <= 115 && place.y == 690);
		// One unit a frame is the limit; the rest is room for rounding.
		ASSERT_LE(std::abs(place.x - before), 1.01f);
		if (place.x != before && man->getImage()->getAction() == BattleUnitImage::walk) {
			++steps;
			// Direction 1 goes with a growing x, 5 with a shrinking one.
			ASSERT_EQ(man->getImage()->getVector(), place.x > before ? 1 : 5);
		}
		if (balloon->isVisible()) {
			++spoken;
		} else if (spoken > 0) {
			// Checked only while the balloon is hidden: a finished showing lasts 150 frames, so
			// the sum is then a multiple of 150. The 300 below therefore stand for two showings.
			ASSERT_EQ(spoken % 150, 0);
		}
	}
	EXPECT_GT(steps, 0);
	EXPECT_GE(spoken, 300);
	EXPECT_EQ(man->getZOrder(), 1310);
}

TEST_F(CastleUnitSpriteTest, FramesOfEachDirectionFollowThoseOfTheFirst)
{
	using Frames = UnitSpriteGraphicData::Frames;
	UnitSpriteGraphicData graphics;
	EXPECT_FALSE(graphics.getFrame(7, 0, 0));
	graphics.loadGraphicData(write("units.json", R"({"8": {},
		"7": {"animation_frame_start": ["1", "5", "11", "15"], "animation_frame_count": ["4", "6", "4", "6"]}})"));
	EXPECT_EQ(graphics.getFrame(7, 1, 0), (Frames{5, 6}));
	// One direction takes 4 + 6 + 4 + 6 = 20 frames. The third action starts at 11, so in
	// direction 2 it starts at 11 + 2 * 20 = 51.
	EXPECT_EQ(graphics.getFrame(7, 2, 2), (Frames{51, 4}));
	EXPECT_FALSE(graphics.getFrame(7, 4, 0));
	EXPECT_FALSE(graphics.getFrame(8, 0, 0));
}
