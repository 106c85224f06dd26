/*
 * Runs actions on a single recorder node and checks what they have made of it after a known number
 * of frames. A test hands its actions to the node that Acting has put on the stage, and run() lets
 * time pass in steps of the test's choice, so that the values in between can be worked out by
 * hand. Time passes only through run(): checks between two runs see a still node.
 */
#include "engine/scene/Action.h"

#include "tests/engine/scene/OnStage.h"

namespace engine {
namespace {

class Acting : public OnStage {
protected:
	Acting() { scene->addChild(node); }

	void run(float seconds, int frames = 1)
	{
		for (int i = 0; i < frames; ++i)
			stage->runFrame(seconds);
	}

	Ref<Recorder<>> node = record("a");
};

TEST_F(Acting, EndsExactlyOnTheGoal)
{
	node->setPosition(1, 1);
	// 0.3f isn't exact in binary, yet the checks ask for equality, so the last step has to set the
	// goal itself. The group counts as one action.
	node->runAction(together(moveTo(0.15f, {0.3f, 700}), scaleTo(0.15f, 1.1f, -0.7f), rotateBy(0.15f, 33),
	                         tintTo(0.15f, {1, 2, 3}), fadeTo(0.15f, 77)));
	run(Stage::leastStep, 4);
	EXPECT_EQ(node->getActionCount(), 1);
	EXPECT_NE(node->getPosition(), Point(0.3f, 700));
	run(Stage::leastStep);
	EXPECT_EQ(node->getActionCount(), 0);
	EXPECT_EQ(node->getPosition(), Point(0.3f, 700));
	EXPECT_EQ(Point(node->getScaleX(), node->getScaleY()), Point(1.1f, -0.7f));
	EXPECT_EQ(node->getRotation(), 33);
	EXPECT_EQ(node->getColor(), Color(1, 2, 3));
	EXPECT_EQ(node->getOpacity(), 77);
}

TEST_F(Acting, StepsFollowWithoutAGap)
{
	// Four cycles of 0.35 s in steps of 0.1 s: each begins where the one before really ended.
	node->runAction(repeatForever(sequence(moveTo(0, {0, 0}), wait(0.1f), moveBy(0.25f, {25, 0}))));
	run(0.1f, 15);
	EXPECT_NEAR(node->getPositionX(), 0, 1e-3); // 1.5 s = 4 × 0.35 s + 0.1 s
	// Were each cycle to wait for a new frame, it would take 0.4 s, and 1.5 s would have ended at
	// 20 in the fourth cycle. Now 0.1 s of the 0.25 s move gives 25 × 0.4 = 10.
	run(0.1f);
	EXPECT_NEAR(node->getPositionX(), 10, 1e-3);
}

TEST_F(Acting, CallsComeInTheFrameInWhichTheStepBeforeEnded)
{
	class Caller : public Object {
	public:
		void callNode(Node* node) { log += "node" + std::to_string(node->getTag()) + " "; }
		void callPlain() { log += "plain "; }
		void callObject(Object* object) { log += object == this ? "self " : "other "; }
		std::string log;
	};
	const Ref<Caller> caller(new Caller);
	node->setTag(7);
	// The second frame ends the wait, and the calls and hide() take no time, so they belong to
	// that frame too.
	node->runAction(sequence(wait(0.1f), call({caller, &Caller::callNode}), call({caller, &Caller::callPlain}),
	                         callWith({caller, &Caller::callObject}, caller), hide(), wait(0.1f), removeNode()));
	run(0.05f);
	EXPECT_EQ(caller->log, "");
	run(0.05f);
	EXPECT_EQ(caller->log, "node7 plain self ");
	EXPECT_FALSE(node->isVisible());
	run(0.05f, 2);
	EXPECT_FALSE(node->isOnStage());
}

TEST_F(Acting, NothingFollowsAStopInsideACall)
{
	// act() counts a tick and then runs onTick, so a stop placed there strikes inside the first
	// call. A second tick or a place of (9, 9) would betray that the chain went on.
	const auto chain = [&] {
		return sequence(call({node, &Recorder<>::act}), call({node, &Recorder<>::act}), moveTo(0, {9, 9}));
	};
	for (const auto& stop : std::initializer_list<std::function<void()>>{
	         [&] { node->stopAllActions(); }, [&] { node->stopActionByTag(3); }, [&] { node->removeFromParent(); }}) {
		node->ticks = 0;
		node->onTick = stop;
		Action* action = node->runAction(repeatForever(chain()));
		action->setTag(3);
		EXPECT_EQ(node->getActionByTag(3), action);
		run(0.1f, 3);
		EXPECT_EQ(node->ticks, 1);
		EXPECT_EQ(node->getActionCount(), 0);
		EXPECT_EQ(node->getPosition(), Point());
		scene->addChild(node);
	}

	// The next chain may start inside the call, also the same one.
	const Ref<Action> again = chain();
	node->ticks = 0;
	node->onTick = [&] {
		if (node->ticks == 1)
			node->runAction(again);
	};
	// In the first frame the first call starts the chain anew, which drops the rest of its own
	// round: ticks stays 1. The new round comes with the next frame, where two more calls make 3
	// and the move gets its turn.
	node->runAction(again);
	run(0.1f);
	EXPECT_EQ(node->ticks, 1);
	run(0.1f);
	EXPECT_EQ(node->ticks, 3);
	EXPECT_EQ(node->getPosition(), Point(9, 9));
}

TEST_F(Acting, StandsStillOffStageAndGoesOnFromThere)
{
	node->runAction(moveBy(1, {100, 0}));
	run(0.25f);
	// With false the node keeps its actions, unlike the plain removeFromParent() above, after
	// which none was left.
	node->removeFromParent(false);
	run(0.25f, 3);
	EXPECT_NEAR(node->getPositionX(), 25, 1e-3);
	scene->addChild(node);
	run(0.25f, 3);
	EXPECT_NEAR(node->getPositionX(), 100, 1e-3);
}

TEST_F(Acting, MovesAddUp)
{
	node->runAction(moveBy(1, {100, 0}));
	// Both add to the place they find, so neither overwrites the other. Two jumps in 1 s last 0.5
	// s each: at 0.25 s the height is 10 × 0.25 + 40, at 0.5 s it is 5, landed.
	node->runAction(jumpBy(1, {0, 10}, 40, 2));
	run(0.25f);
	EXPECT_NEAR(node->getPositionX(), 25, 1e-3);
	EXPECT_NEAR(node->getPositionY(), 2.5f + 40, 1e-3); // the top of the first jump
	run(0.25f);
	EXPECT_NEAR(node->getPositionY(), 5, 1e-3);
	run(0.5f);
	EXPECT_NEAR(node->getPositionX(), 100, 1e-3);
	EXPECT_NEAR(node->getPositionY(), 10, 1e-3);
}

TEST_F(Acting, BlinkTogglesVisibleAndNeverOpacity)
{
	node->setOpacity(0);
	node->runAction(blink(1, 2));
	std::string shown;
	for (int i = 0; i < 10; ++i) {
		run(0.1f);
		shown += node->isVisible() ? '#' : '.';
	}
	// Each blink lasts 0.5 s and hides the node for its first 0.25 s; the look at 0.5 s already
	// falls into the second one.
	EXPECT_EQ(shown, "..##...###");
	EXPECT_EQ(node->getOpacity(), 0);
}

TEST_F(Acting, EasesAndCurves)
{
	const auto moveHalfway = [&](auto ease, auto... rate) {
		node->setPosition(0, 0);
		node->runAction(ease(moveTo(1, {100, 0}), rate...));
		run(0.5f);
		const float x = node->getPositionX();
		run(0.5f);
		EXPECT_EQ(node->getPositionX(), 100);
		return x;
	};
	EXPECT_NEAR(moveHalfway(easeIn, 3.f), 12.5, 1e-3);
	EXPECT_NEAR(moveHalfway(easeOut, 2.f), 70.7107, 1e-3);
	EXPECT_NEAR(moveHalfway(easeBackOut), 108.7698, 1e-3);
	// The overshoot is a share above 1, which groups and chains must pass on uncut, or the node
	// would stop at 100.
	const auto aroundGroup = [](Ref<Action> move) { return easeBackOut(together(std::move(move), wait(0.2f))); };
	const auto aroundSteps = [](Ref<Action> move) { return easeBackOut(sequence(wait(0), std::move(move))); };
	EXPECT_NEAR(moveHalfway(aroundGroup), 108.7698, 1e-3);
	EXPECT_NEAR(moveHalfway(aroundSteps), 108.7698, 1e-3);

	node->runAction(curveThrough(1, {{0, 0}, {50, 20}, {100, 0}}));
	run(0.25f);
	// Halfway along the first stretch of a Catmull-Rom curve whose end points count twice: x = (9
	// × 0 + 9 × 50 - 0 - 100) / 16, y = 9 × 20 / 16.
	EXPECT_NEAR(node->getPositionX(), 21.875, 1e-3);
	EXPECT_NEAR(node->getPositionY(), 11.25, 1e-3);
	run(0.25f);
	EXPECT_EQ(node->getPosition(), Point(50, 20));
	run(0.5f);
	EXPECT_EQ(node->getPosition(), Point(100, 0));

	// An ease around a whole chain drives all of it.
	node->setPosition(0, 0);
	node->runAction(easeIn(sequence(moveBy(0.5f, {10, 0}), moveBy(0.5f, {0, 10})), 2));
	// Half the time gives 0.5² = 0.25 of the chain, which is half of its first move.
	run(0.5f);
	EXPECT_EQ(node->getPosition(), Point(5, 0));
	run(0.5f);
	EXPECT_NEAR(node->getPosition().getDistance({10, 10}), 0, 1e-4);
}

TEST_F(Acting, CopiesAndOpposites)
{
	const Ref<Action> there = sequence(moveBy(0.1f, {10, 0}), easeIn(rotateBy(0.1f, 90), 2), hide());
	node->runAction(there->copy());
	run(0.1f, 3);
	EXPECT_EQ(node->getPosition(), Point(10, 0));
	EXPECT_FALSE(node->isVisible());
	node->runAction(there->reversed());
	run(0.1f, 3);
	EXPECT_NEAR(node->getPositionX(), 0, 1e-5);
	EXPECT_NEAR(node->getRotation(), 0, 1e-5);
	EXPECT_TRUE(node->isVisible());
	// moveTo() names a goal and not a way, so a chain with it has no opposite.
	EXPECT_FALSE(sequence(moveTo(1, {}))->reversed());
}

TEST_F(Acting, RunsActionsOfTheGame)
{
	class MoveAnchor : public Action {
	public:
		explicit MoveAnchor(Point by) : Action(1), by(by) {}
		// Read at each start, so that the second round goes on from 0.5 and ends at 1.
		void start() override { from = getNode()->getAnchorPoint(); }
		void progress(float share) override { getNode()->setAnchorPoint(from + by * share); }
		Ref<Action> copy() const override { return new MoveAnchor(by); }
		Point by, from;
	};
	node->runAction(repeat(new MoveAnchor({0.5f, 0}), 2));
	run(0.5f);
	EXPECT_EQ(node->getAnchorPoint(), Point(0.25f, 0));
	run(0.5f, 4);
	EXPECT_EQ(node->getAnchorPoint(), Point(1, 0));
}

} // namespace
} // namespace engine
