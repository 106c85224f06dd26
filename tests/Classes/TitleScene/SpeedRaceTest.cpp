/*
 * Runs the race's rules step by step without its scene: the car, the clock with its bank of extra
 * time, the course, the rivals and the tables that tune them. In a step the car's speed is read
 * and added to the mileage before the car updates, and clock and course then follow that distance.
 * The tuning lives in a shared instance that reads its file when it is made, so it has to be
 * released before new values count.
 */
#include "Classes/TitleScene/SpeedRace/SpeedRaceCourse.h"
#include "Classes/TitleScene/SpeedRace/SpeedRaceRules.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_EnemyObject.h"
#include "Classes/TitleScene/SpeedRace/SpeedRace_MyObject.h"
#include "Classes/TitleScene/SpeedRace/eventGameDataController.h"
#include "tests/Classes/ToolkitTest.h"

using namespace speedRace;
using Course = SpeedRaceCourse;
using testing::ElementsAre;

namespace {

class SpeedRaceTest : public ToolkitTest {
protected:
	~SpeedRaceTest() override { eventGameDataController::releaseInstance(); }

	// The order matters: the file is written first, then the old instance goes, and the next
	// access reads the new file.
	const eventGameDataController& tune(std::string_view json)
	{
		write("jsondata/EventGameSettingData.json", json);
		eventGameDataController::releaseInstance();
		return eventGameDataController::sharedInstance();
	}

	/// The car's part of a step; answers the distance.
	int step(bool isPedalDown)
	{
		// The pedal shows in the speed after frameUpdate(), so the first step from standing covers
		// 0.
		isPedalDown ? car->accele(3) : car->brake(-3);
		const int speed = car->getScrollSpeed();
		mileage += speed;
		car->frameUpdate();
		return speed;
	}

	const Ref<SpeedRace_MyObject> car = SpeedRace_MyObject::createMyObject();
	int mileage = 0;
};

} // namespace

TEST_F(SpeedRaceTest, AFullRaceWithThePedalHeld)
{
	Clock clock;
	Course course;
	std::vector<int> speeds, changes, banked, refills;
	int steps = 0, risen = 0;
	for (bool goesOn = true; goesOn;) {
		++steps;
		const float bank = clock.getBank();
		clock.drive(step(true));
		// The clock stands until the car has moved, so it starts with the second step.
		if (mileage > 0)
			clock.pass(Stage::leastStep);
		if (steps <= 6)
			speeds.push_back(car->getScrollSpeed());
		if (risen == 0 && car->getPositionY() == 540)
			risen = steps;
		if (course.setMileage(mileage) && changes.size() < 4)
			changes.push_back(mileage);
		// Both this and the remaining time have to be looked at before refill(), which moves
		// seconds from the bank to the clock.
		if (clock.getBank() > bank)
			banked.insert(banked.end(), {steps, int(clock.getBank() - bank)});
		if (clock.getRemaining() <= 0)
			refills.push_back(steps);
		goesOn = clock.refill();
	}
	EXPECT_THAT(speeds, ElementsAre(3, 9, 18, 30, 45, 50));
	EXPECT_EQ(risen, 105);
	EXPECT_THAT(changes, ElementsAre(9605, 19205, 29605, 39205));
	// Pairs of step and seconds. After six steps the mileage is 105 and grows by 50 a step: step
	// 204 reaches 10005 and banks 20, step 604 reaches 30005 and banks 10.
	EXPECT_THAT(banked, ElementsAre(204, 20, 604, 10));
	EXPECT_THAT(refills, ElementsAre(900, 1798));
	// 0 + 3 + 9 + 18 + 30 + 45 in the first six steps, then 1792 steps of 50.
	EXPECT_EQ(mileage, 89705);
	EXPECT_EQ(convertMilageToScore(mileage), 3588);

	mileage = 0;
	for (steps = 0; car->getScrollSpeed() > 0; ++steps)
		step(false);
	EXPECT_EQ(steps, 17);
	// Braking takes 3 off each step: 50, 47 and so on down to 2, which are 17 steps.
	EXPECT_EQ(mileage, 442);
	for (; car->getPositionY() > 330; ++steps)
		step(false);
	EXPECT_EQ(steps, 21);
}

TEST_F(SpeedRaceTest, TheBankPaysAtMost30Seconds)
{
	tune(R"({"setting_data": {"extend_distance_1": 10, "extend_add_time_1": 35, "extend_distance_2": 99}})");
	Clock clock;
	clock.drive(10);
	clock.pass(27);
	// With 3 seconds left nothing is paid yet, but the race goes on. At 0 the bank of 35 pays 30.
	EXPECT_TRUE(clock.refill());
	EXPECT_EQ(clock.getRemaining(), 3);
	clock.pass(3);
	EXPECT_TRUE(clock.refill());
	EXPECT_EQ(clock.getRemaining(), 30);
}

TEST_F(SpeedRaceTest, WallsSlideAndRepeatWithTheLoop)
{
	for (const bool loops : {true, false}) {
		// The second row slides the left wall from 80 to 200 over a distance of 1000 from 5000 on:
		// at 5505 it stands at 140. The row at 10000 starts the loop, so 16005 is like 6005.
		std::vector<Course::Row> rows{{0, 1, 80, 0}, {5000, 1, 200, 1000}, {8000, 1, 80, 0}};
		if (loops)
			rows.push_back({10000, 3, 0, 0});
		Course course(rows);
		std::map<int, int> x;
		for (int at = 5; at < 20000; at += 50) {
			EXPECT_FALSE(course.setMileage(at));
			x[at] = course.getLeftWall_PosX();
		}
		EXPECT_THAT((std::array{x[5005], x[5055], x[5505], x[6005], x[9005]}), ElementsAre(80, 86, 140, 200, 80));
		EXPECT_EQ(x[16005], loops ? 200 : 80);
		EXPECT_EQ(course.getRightWall_PosX(), 560) << "it has no row";
	}
}

TEST_F(SpeedRaceTest, StandingOnARowOfTheSecondLapChangesTheMapOnce)
{
	Course course;
	std::vector<int> changes;
	// A lap is 20000 long, so 29600 is the mark of 9600 again; waiting on it must not report it
	// anew.
	for (const int at : {9600, 19200, 25000, 29600, 29600, 29600})
		if (course.setMileage(at))
			changes.push_back(at);
	EXPECT_THAT(changes, ElementsAre(9600, 19200, 29600));
}

TEST_F(SpeedRaceTest, RivalsComeFromAheadAndFromBehind)
{
	Traffic traffic(1);
	EXPECT_TRUE(traffic.step(0).ahead);
	int ahead = 0;
	for (mileage = 50; mileage <= 5000; mileage += 50)
		ahead += traffic.step(mileage).ahead;
	// One rival for each 100 of distance; 100 steps of 50 make 50.
	EXPECT_EQ(ahead, 50);
	int steps = 1;
	while (!traffic.step(5000).behind)
		++steps;
	EXPECT_EQ(steps, 60);

	const auto countSteps = [](bool isFromBehind, int speed, auto hasPassed) {
		const auto rival = SpeedRace_EnemyObject::createEnemy(1, 320, 0, 0, isFromBehind, 0);
		int count = 0;
		while (!hasPassed(rival->getPositionY())) {
			// Takes the whole distance so far, not that of one step.
			rival->setScrollMile(speed * ++count);
			rival->frameUpdate();
		}
		return count;
	};
	// 540 is the car's height at full speed, 330 the one at rest.
	EXPECT_EQ(countSteps(false, 50, [](float y) { return y <= 540; }), 11);
	EXPECT_EQ(countSteps(true, 0, [](float y) { return y >= 330; }), 66);
}

TEST_F(SpeedRaceTest, RivalsTurnAtTheWalls)
{
	const auto left = SpeedRace_EnemyObject::createEnemy(1, 95, -10, 0, false, 0);
	left->setLeftReflection(80);
	left->frameUpdate();
	// At the left wall the rival is first put at 115, 35 from the wall, and then moves off; at the
	// right one it just turns.
	EXPECT_EQ(left->getPositionX(), 115 + 10);
	const auto right = SpeedRace_EnemyObject::createEnemy(1, 545, 10, 0, false, 0);
	right->setRightReflection();
	right->frameUpdate();
	EXPECT_EQ(right->getPositionX(), 545 - 10);
}

TEST_F(SpeedRaceTest, BrokenTablesGiveTheBuiltInValues)
{
	for (const char* const json : {"", "{}", "[1]", R"({"setting_data": {)", R"({"a": 1})", R"({"setting_data": 5})"}) {
		EXPECT_EQ(tune(json).getEnemyAppearDef(), 100) << json;
		EXPECT_EQ(convertMilageToScore(100000), 4000);
		write("jsondata/EventGameMapData.json", json);
		EXPECT_EQ(Course::loadMapData().size(), 5u) << json;
	}

	const auto& tuning = tune(R"({"setting_data": {"point_add_distance": 1, "point_add_value": 2000000000,
	                                               "invisible_sec": "5", "twitter_text": "a\nb"}})");
	// The product is far beyond an int, yet the score ends at 9999.
	EXPECT_EQ(convertMilageToScore(100000), 9999);
	// A field missing from a readable table gives 0, unlike a broken table, which gives the
	// built-in 100. A number in quotes counts as 0 too.
	EXPECT_EQ(tuning.getEnemyAppearDef(), 0);
	EXPECT_EQ(tuning.getInvisibleSec(), 0);
	EXPECT_EQ(tuning.getTwitterText(), R"(a\nb)");

	// Rows may leave out numbers, and an entry that is no row, like "x", is passed over.
	write("jsondata/EventGameMapData.json",
	      R"({"1": {"type": 1, "set_x": 120}, "3": {"type": 2, "set_x": 500}, "x": 0})");
	const Course course;
	EXPECT_EQ(course.getLeftWall_PosX(), 120);
	EXPECT_EQ(course.getRightWall_PosX(), 500);
}

TEST_F(SpeedRaceTest, FillsTheTextToPost)
{
	// Unknown marks vanish, as does one that is never closed; a lone bracket and "%s" stay as they
	// are.
	const std::pair<std::string, const char*> cases[] = {
	    {eventGameDataController::sharedInstance().getTwitterText(), "Aさんは、スピードレースで 120獲得しました"},
	    {"a[@WHAT]b]%s", "ab]%s"},
	    {"[@POINT] and [@", "120 and "},
	};
	for (const auto& [pattern, text] : cases)
		EXPECT_EQ(getTweetMessage(pattern, "A", 120), text);
}
