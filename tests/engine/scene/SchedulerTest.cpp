/*
 * Checks when timers and per-frame calls fire on a stage that is driven by hand, frame by frame,
 * with steps in seconds. Recording nodes on the scene count their ticks and updates, or write to a
 * shared record that takeHeard returns and empties. Expected counts follow from frames times step,
 * so a changed step or interval changes them too. Several callbacks alter the schedule while it is
 * running.
 */
#include "engine/scene/Scheduler.h"

#include "tests/engine/scene/OnStage.h"

namespace engine {
namespace {

class Scheduling : public OnStage {
protected:
	Ref<Recorder<>> addNode(const char* name = "a")
	{
		const auto node = record(name);
		scene->addChild(node);
		return node;
	}
};

TEST_F(Scheduling, IntervalTimersKeepTheirRemainder)
{
	// A least step is about a thirtieth of a second, so 300 of them last 10 s and hold 200
	// intervals of 0.05 s. A timer that began at zero after each call would fire in every second
	// frame, 150 times.
	const struct {
		float interval, step;
		int frames, calls;
	} cases[] = {
	    {0, Stage::leastStep, 300, 300},
	    {1 / 30.f, Stage::leastStep, 300, 300},
	    {0.05f, Stage::leastStep, 300, 200},
	    {1 / 30.f, Stage::leastStep, 3000, 3000},
	    {0.1f, 0.1f, 50, 50},
	    {0.05f, 0.01f, 50, 10}, // the sum of five steps is a hair too short
	    {0.1f, 0.35f, 4, 4} /* misses are dropped */,
	    {1, Stage::leastStep, 29, 0},
	    {1, Stage::leastStep, 30, 1},
	};
	for (const auto& [interval, step, frames, calls] : cases) {
		const auto node = addNode();
		node->schedule({node, &Recorder<>::tick}, interval);
		for (int i = 0; i < frames; ++i)
			stage->runFrame(step);
		EXPECT_EQ(node->ticks, calls) << interval << " s at steps of " << step;
		if (step == Stage::leastStep && calls > 0) {
			EXPECT_GT(node->lastTick, 1 / 30.f) << "else the battle would lose every second frame";
		}
		node->removeFromParent();
	}
}

TEST_F(Scheduling, EveryFrameIsAStepOfTheBattle)
{
	constexpr float step = 1 / 30.f;
	const auto node = addNode();
	float gathered = 0;
	int steps = 0;
	// Gathers time and acts only on strictly more than a thirtieth. If a tick told exactly 1/30 s,
	// this would act in every second frame and steps would end at 150.
	node->onTick = [&] {
		gathered += node->lastTick;
		if (gathered > step) // just as much wouldn't do
			gathered = 0, ++steps;
	};
	node->schedule({node, &Recorder<>::tick}, step);
	stage->runFrames(300);
	EXPECT_EQ(steps, 300);
}

TEST_F(Scheduling, TellsTheSecondsSinceTheLastCall)
{
	const auto node = addNode();
	node->schedule({node, &Recorder<>::tick}, 0.05f);
	stage->runFrames(2);
	EXPECT_NEAR(node->lastTick, 2 * Stage::leastStep, 1e-6);
	// About 0.017 s are left over from the two frames before. They count towards the next call,
	// but lastTick must tell only the 0.5 s since the last one.
	stage->runFrame(0.5f);
	EXPECT_NEAR(node->lastTick, 0.5, 1e-6);
}

TEST_F(Scheduling, ADelayFiresInALaterFrameAndOnce)
{
	const auto node = addNode(), other = addNode();
	node->onUpdate = [&] {
		node->unscheduleUpdate();
		node->scheduleOnce({node, &Recorder<>::tick}, 0);
		EXPECT_EQ(node->ticks, 0);
	};
	node->scheduleUpdate();
	stage->runFrame();
	EXPECT_EQ(node->ticks, 0);
	stage->runFrames(3);
	EXPECT_EQ(node->ticks, 1);

	other->scheduleOnce({other, &Recorder<>::tick}, 0.1f);
	stage->runFrames(2);
	other->scheduleOnce({other, &Recorder<>::tick}, 0.1f); // starts anew
	stage->runFrames(2);
	// Four frames, about 0.133 s, have passed without a call, because the second request set the
	// wait back to its full 0.1 s.
	EXPECT_EQ(other->ticks, 0);
	stage->runFrame();
	EXPECT_EQ(other->ticks, 1);

	// The new request is made inside the call it follows, so it must outlive the end of that call
	// and still wait a frame.
	other->onTick = [&] { other->scheduleOnce({other, &Recorder<>::tick}, 0); }; // a chain of its own making
	other->scheduleOnce({other, &Recorder<>::tick}, 0);
	stage->runFrames(5);
	EXPECT_EQ(other->ticks, 6);
}

TEST_F(Scheduling, SchedulingAgainKeepsTheBeat)
{
	const auto node = addNode();
	node->schedule({node, &Recorder<>::tick}, 0.1f);
	// If each request began at zero again, the timer would never get past 0.05 s. Twelve frames
	// last 0.6 s, hence 6 calls, and later 2 more at 0.3 s.
	for (int i = 0; i < 12; ++i) { // a screen that refreshes in every frame
		node->schedule({node, &Recorder<>::tick}, 0.1f);
		stage->runFrame(0.05f);
	}
	EXPECT_EQ(node->ticks, 6);
	node->schedule({node, &Recorder<>::tick}, 0.3f);
	for (int i = 0; i < 12; ++i)
		stage->runFrame(0.05f);
	EXPECT_EQ(node->ticks, 8);
	EXPECT_TRUE(Scheduler::get().isScheduled({node, &Recorder<>::tick}));
}

TEST_F(Scheduling, StandsStillOffStageAndGoesOnFromThere)
{
	const auto node = record("a");
	node->schedule({node, &Recorder<>::tick}, 0.1f);
	stage->runFrames(10);
	EXPECT_EQ(node->ticks, 0);

	scene->addChild(node);
	stage->runFrame(0.06f);
	// Without clean-up the timer keeps its 0.06 s. The ten frames off stage add nothing, and 0.05
	// s after the return make 0.11 s, enough for one call.
	node->removeFromParent(false);
	stage->runFrames(10);
	scene->addChild(node);
	stage->runFrame(0.05f);
	EXPECT_EQ(node->ticks, 1);

	node->onTick = [&] { // taken off and put on in every frame
		node->removeFromParent(false);
		scene->addChild(node);
	};
	stage->runFrames(9);
	EXPECT_EQ(node->ticks, 4);

	node->removeFromParent();
	scene->addChild(node);
	stage->runFrames(10);
	EXPECT_EQ(node->ticks, 4) << "removal with clean-up ends them";
}

TEST_F(Scheduling, StopsAndStartsInsideTheCalls)
{
	const auto first = addNode("1"), second = addNode("2"), third = addNode("3");
	// second is due in this very frame but must be skipped, and third may start only in the next,
	// so the first frame makes one update in all.
	first->onUpdate = [&] {
		second->unscheduleUpdate();
		second->unscheduleUpdate();
		first->unscheduleAll();
		third->scheduleUpdate();
	};
	first->scheduleUpdate();
	second->scheduleUpdate();
	stage->runFrame();
	EXPECT_EQ(first->updates + second->updates + third->updates, 1);
	stage->runFrame();
	EXPECT_EQ(third->updates, 1);
}

TEST_F(Scheduling, RunsByPriorityThenByAgeAndLateCallsAfterActions)
{
	const auto late = addNode("late"), normal = addNode("normal"), early = addNode("early"), next = addNode("next");
	// Captures a plain pointer, as a Ref in the node's own callback would keep the node alive for
	// good.
	for (const auto& node : {late, normal, early, next})
		node->onUpdate = node->onTick = [node = node.get()] { hear(node->name, "runs"); };
	late->scheduleLate({late, &Recorder<>::tick});
	normal->scheduleUpdate();
	early->scheduleUpdate(-1);
	next->scheduleUpdate();
	takeHeard();
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "early:runs normal:runs next:runs late:runs");

	normal->scheduleUpdate(1);
	stage->runFrame();
	const auto newcomer = addNode("newcomer");
	newcomer->onUpdate = [] { hear("newcomer", "runs"); };
	newcomer->scheduleUpdate();
	takeHeard();
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "early:runs next:runs newcomer:runs normal:runs late:runs");
}

TEST_F(Scheduling, PlainObjectsRunAcrossScenesAndEndWithTheirTarget)
{
	class Queue : public Object {
	public:
		explicit Queue(int& calls) : calls(calls) {}
		void step() { ++calls; }
		int& calls;
	};
	int calls = 0;
	Ref<Queue> queue(new Queue(calls));
	Scheduler::get().every({queue, &Queue::step});
	stage->runFrame();
	stage->replaceScene(scene = Scene::create());
	stage->runFrames(2);
	EXPECT_EQ(calls, 3);
	Scheduler::get().pause(queue);
	stage->runFrame();
	EXPECT_EQ(calls, 3);
	Scheduler::get().goOn(queue);
	stage->runFrame();
	EXPECT_EQ(calls, 4);
	// The scheduler holds no share in its target: dropping the last Ref ends the calls without any
	// unscheduling.
	queue = nullptr;
	stage->runFrame();
	EXPECT_EQ(calls, 4);
}

} // namespace
} // namespace engine
