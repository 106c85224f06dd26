/*
 * Checks the conquest map: the percentage shown for an area, the dragging and zooming of the map
 * view, and the scripts of steps that run on it. The fixture shows a real map layer through a
 * robot, which plays touches and lets time pass. A listener collects the numbers that notices and
 * script calls send it, so a test can compare what happened and in which order.
 */
#include "Classes/WithFooterScene/RegionMap/CastleTable.h"
#include "Classes/WithFooterScene/RegionMap/MapLayer.h"
#include "Classes/WithFooterScene/RegionMap/Script/ActionSteps.h"
#include "engine/base/Notices.h"
#include "engine/ui/Robot.h"

#include <gtest/gtest.h>

TEST(AreaPercent, IsNeitherEmptyNorFullTooEarly)
{
	const struct {
		std::int64_t used, max;
		// Digits are tenths of a percent, padded to four places with at least two figures. 1 of
		// 100000 is 0.001 %, but is raised to 0.1; 9995 of 10000 is 99.95 %, but stays at 99.9.
		// More than the maximum gives 100, and a maximum of 0 gives 0 instead of a division.
		const char *text, *digits;
	} cases[] = {{0, 1000, "0", "  00"},        {1, 100000, "0.1", "  01"}, {250, 1000, "25", " 250"},
	             {9995, 10000, "99.9", " 999"}, {12, 10, "100", "1000"},    {5, 0, "0", "  00"}};
	for (const auto& [used, max, text, digits] : cases) {
		EXPECT_EQ(AreaPercent::of(used, max).getText(), text);
		EXPECT_EQ(AreaPercent::of(used, max).getDigits(), digits);
	}
}

namespace {

struct Listener : Object {
	void hear(int number) { heard.push_back(number); }
	// Notices hand over an object, script calls a plain int; both end up in the same list.
	void hearTag(Object* tag) { hear(intOf(tag)); }
	std::vector<int> heard;
};

struct ConquestMapTest : testing::Test {
	static constexpr Size mapSize{4080, 4080};

	void SetUp() override
	{
		view->setPosition(320, 480);
		robot.show(Ref<Node>(view));
	}
	void addCall(ActionList& actions, int number)
	{
		actions.emplace_back(ActionCallback<int>::createOnce({listener, &Listener::hear}, number));
	}
	/// Upwards in steps of 30 points.
	void flick(int moves)
	{
		Touch touch(0, {320, 400});
		view->touchBegan(touch);
		for (int i = 0; i < moves; ++i) {
			touch.moveTo(touch.getLocation() + Point{0, 30});
			view->touchMoved(touch);
		}
		view->touchEnded(touch);
		// Long enough for the slide after the release to come to rest before the position is read.
		robot.seconds(3);
	}

	// Declared before the view, so it is built first and destroyed last.
	Robot robot;
	const Ref<MapLayer> view = MapLayer::create(mapSize);
	const Ref<Listener> listener = new Listener;
};

} // namespace

TEST_F(ConquestMapTest, AFlickSlidesOnAndASingleMoveDoesNot)
{
	flick(1);
	// The view starts at the middle of the map, 4080 / 2 = 2040. Moving the finger up by 30 lowers
	// the centre by 30, with no slide after it.
	EXPECT_NEAR(view->getMapKamorPoint().y, 2040 - 30, 0.1);
	flick(3);
	// Three moves drag by 90, then the slide adds about 291.
	EXPECT_NEAR(view->getMapKamorPoint().y, 2010 - 90 - 291, 1);

	// With the whole map in view there is nowhere to slide, so the centre springs back to 2040.
	view->showRect(view->getWholeMap());
	flick(3);
	EXPECT_NEAR(view->getMapKamorPoint().y, 2040, 0.1);
}

TEST_F(ConquestMapTest, AZoomEndsOnItsGoalAndSaysSoOnce)
{
	notices::observe(MapLayer::zoomNotice, {listener, &Listener::hearTag});
	// A zoom of 0 seconds must take the same path to its end, notice included.
	for (const float seconds : {0.5f, 0.f}) {
		view->setActionZoom(view->getWholeMap(), MapLayer::makeRectCenter({100, 3000}, view->getSize()), seconds, 7);
		ASSERT_TRUE(robot.until([&] { return !view->isActionZoom(); }, 1));
		EXPECT_FLOAT_EQ(view->getScale(), 1);
		EXPECT_NEAR(view->getMapKamorPoint().x, 100, 0.1);
		robot.frames(3);
		// Half the view is 320 wide, so a centre at x = 100 would show 220 points beyond the map;
		// the frames after the zoom correct that.
		EXPECT_NEAR(view->getMapKamorPoint().x, 320, 0.1); // the edge stays out of view
	}
	EXPECT_EQ(listener->heard, (std::vector{7, 7}));
}

TEST_F(ConquestMapTest, AScriptStopsOnlyAtStepsThatWait)
{
	ActionList actions;
	addCall(actions, 1);
	// Without an animation there is nothing to wait for, so call 2 comes in the same update.
	addStep<ActionAnimeEnd>(actions, nullptr, "none");
	addCall(actions, 2);
	addStep<ActionDelay>(actions, 0.25f);
	addCall(actions, 3);
	addStep<ActionTouch>(actions, -129);
	const Ref<ActionSeq> script = ActionSeq::create(std::move(actions));

	// Halves of the delay that are exact in binary, so the second update reaches 0.25 without a
	// rounding error. The first one already counts towards the delay, though two calls ran before
	// it.
	script->update(0.125f);
	EXPECT_EQ(listener->heard, (std::vector{1, 2}));
	script->update(0.125f);
	EXPECT_EQ(listener->heard, (std::vector{1, 2, 3}));
	// The first tap comes as soon as the step has begun and is ignored; the second, 0.4 s later,
	// ends the script.
	for (const bool isLateEnough : {false, true}) {
		robot.tap({320, 480});
		script->update(0);
		EXPECT_EQ(script->isDone(), isLateEnough);
		robot.seconds(0.4);
	}
}

TEST_F(ConquestMapTest, ACallThatWaitsIsRepeatedUntilItIsDone)
{
	// Unlike createOnce, this call is made anew in each update and holds the script until done()
	// is called.
	const Ref<ActionBase> call = ActionCallback<int>::create({listener, &Listener::hear}, 1);
	const Ref<ActionSeq> script = ActionSeq::create({call});
	script->update(0);
	script->update(0);
	call->done();
	script->update(0);
	EXPECT_EQ(listener->heard, (std::vector{1, 1}));
	EXPECT_TRUE(script->isDone());
}

TEST_F(ConquestMapTest, ATapStepTakesItsCatcherAwayWithItself)
{
	const Node& scene = *Stage::get().getRunningScene();
	const int before = scene.getChildrenCount();
	Ref<ActionBase> step = new ActionTouch(-129);
	step->update(0);
	EXPECT_EQ(scene.getChildrenCount(), before + 1);
	// This drops the last reference; the destructor of the step has to remove the catcher, or it
	// would go on swallowing touches.
	step = nullptr;
	EXPECT_EQ(scene.getChildrenCount(), before);
}
