/*
 * Checks the slicing game's rules without playing it: how much is thrown and what it is worth, how
 * pieces part, how a thing flies, and how the high score is kept. Fixed seeds make the random
 * draws repeat, so the averages can be held to narrow bounds.
 */
#include "Classes/TitleScene/MiniGame/HighScoreFile.h"
#include "Classes/TitleScene/MiniGame/SlicingRules.h"
#include "engine/scene/Action.h"
#include "tests/Classes/ToolkitTest.h"

using namespace slicing;
using MiniGameTest = ToolkitTest;

TEST(SlicingRulesTest, AGameThrowsAbout180ThingsWorthSome14000Points)
{
	static constexpr int games = 100;

	Random random(1);
	int things = 0, worth = 0, cats = 0;
	for (int game = 0; game < games; ++game)
		for (float time = gameSeconds; time > 0; time -= Stage::leastStep)
			for (int count = drawObjectCount(time, random); count > 0; --count) {
				const int points = getPointNum(drawKind(random));
				++things;
				// Cats have negative points and are counted apart, so worth is the score for
				// cutting all the rest: about 162 things a game.
				points < 0 ? ++cats : worth += points;
			}
	EXPECT_NEAR(things / games, 180, 6);
	EXPECT_NEAR(cats / games, 18, 2);
	EXPECT_NEAR(worth / games, 14400, 600);
	EXPECT_EQ(getPointNum(5), 0);
	EXPECT_EQ(getPointPath(-1), "");
}

TEST(SlicingRulesTest, PiecesPartAcrossTheStroke)
{
	// A stroke of 3 by 4 is steeper than wide and parts left and right; 4 by 4 is neither and
	// gives apart.
	EXPECT_EQ(getCutVec({0, 0}, {3, -4}), CutVec::leftAndRight);
	EXPECT_EQ(getCutVec({0, 0}, {-4, 3}), CutVec::upAndDown);
	EXPECT_EQ(getCutVec({1, 1}, {5, -3}), CutVec::apart);
}

TEST_F(MiniGameTest, AFlightRisesTo743AndLandsOnTheScreen)
{
	Random random(2);
	for (int i = 0; i < 20; ++i) {
		const Flight flight = drawFlight(random);
		EXPECT_NEAR(flight.seconds, 4, 1);
		const Ref<Node> thing = Node::create();
		thing->setPosition(flight.from);
		const Ref<Action> jump = jumpBy(flight.seconds, flight.by, flight.height, 1);
		jump->begin(thing.get());
		jump->start();
		// The parts are shares of the flight's time, so the heights hold whatever duration was
		// drawn.
		for (const auto& [part, y] : {std::pair{0.37f, 743}, {0.74f, 480}, {0.99f, 4}, {1.f, -20}}) {
			jump->progress(part);
			EXPECT_NEAR(thing->getPositionY(), y, 1) << part;
			EXPECT_NEAR(thing->getPositionX(), 320, 270.01);
		}
	}
}

TEST_F(MiniGameTest, KeepsOnlyABetterScoreAndSurvivesABrokenFile)
{
	const std::string usualFolder = files::getWritableFolder(), path = root + "scores.dat";
	files::setWritableFolder(root);
	const HighScoreFile file("scores.dat");
	file.saveHighScore(0);
	EXPECT_FALSE(files::exists(path));

	ASSERT_TRUE(files::write(path, "<plist><dict><key>HI"));
	EXPECT_EQ(file.getHighScore(), 0);
	file.saveHighScore(300);
	file.saveHighScore(200);
	EXPECT_EQ(file.getHighScore(), 300);
	// The folder is a setting for the whole program, so later tests need the usual one back.
	files::setWritableFolder(usualFolder);
}
