// What the tests of the scene share: an open stage without a window, and a node that writes down what happens to it.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

namespace engine {

/// Everything that recorders have heard since it was last read, as "name:event name:event".
inline std::string heard;

inline std::string takeHeard()
{
	return std::exchange(heard, {});
}

/// What a test has put into recorders is its own: it doesn't run when the test has ended.
inline bool isTestRunning = false;

inline void hear(const std::string& name, const char* event)
{
	heard += (heard.empty() ? "" : " ") + name + ":" + event;
}

/// Writes down its hooks and touches, and does on them what a test puts in.
template <class Base = Node>
class Recorder : public Base {
public:
	explicit Recorder(std::string name = "?") : name(std::move(name)) {}
	~Recorder() override
	{
		if (tellsEnd)
			hear(name, "gone");
	}

	void onEnter() override
	{
		run(beforeEnter);
		hear(name, "enter");
		Base::onEnter();
		run(afterEnter);
	}
	void onEnterTransitionDidFinish() override
	{
		run(beforeFinish);
		hear(name, "finish");
		Base::onEnterTransitionDidFinish();
	}
	void onExit() override
	{
		hear(name, "exit");
		Base::onExit();
		run(afterExit);
	}
	bool touchBegan(Touch&) override
	{
		hear(name, "began");
		run(onTouch);
		return claims;
	}
	void touchMoved(Touch&) override { hear(name, "moved"), run(onMove); }
	void touchEnded(Touch&) override { hear(name, "ended"); }
	void touchCancelled(Touch&) override { hear(name, "cancelled"); }
	void update(float) override { ++updates, run(onUpdate); }
	void tick(float seconds) { ++ticks, lastTick = seconds, run(onTick); }
	void act() { tick(0); }
	void draw(Canvas&) override
	{
		if (tellsDrawing)
			hear(name, "draw");
	}

	std::string name;
	std::function<void()> beforeEnter, afterEnter, beforeFinish, afterExit, onTouch, onMove, onUpdate, onTick;
	bool claims = false, tellsEnd = false, tellsDrawing = false;
	int updates = 0, ticks = 0;
	float lastTick = 0;

private:
	static void run(const std::function<void()>& what)
	{
		if (what && isTestRunning)
			what();
	}
};

template <class Base = Node>
Ref<Recorder<Base>> record(std::string name)
{
	return new Recorder<Base>(std::move(name));
}

/// One stage for all tests of a suite, a fresh scene for each.
class OnStage : public testing::Test {
protected:
	static void SetUpTestSuite() { stage = Stage::open(Stage::hidden()); }
	static void TearDownTestSuite() { stage = nullptr; }

	OnStage()
	{
		stage->replaceScene(scene);
		stage->runFrame();
		takeHeard();
		isTestRunning = true;
	}
	~OnStage() override
	{
		isTestRunning = false;
		stage->cancelTouches();
		scene->removeAllChildren();
	}

	static inline std::unique_ptr<Stage> stage;
	Ref<Scene> scene = Scene::create();
};

} // namespace engine
