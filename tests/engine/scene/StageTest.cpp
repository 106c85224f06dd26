/*
 * Checks how a stage runs its frames: when scenes change hands, what a fade shows, in which order
 * the parts of a frame come, and how window events and the end are handled. Most tests step the
 * fixture's stage by hand and compare what the nodes recorded. The last two open a hidden stage of
 * their own without the fixture, since there can be only one at a time, and let run() return by
 * itself.
 */
#include "engine/scene/Stage.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scheduler.h"
#include "tests/engine/scene/OnStage.h"

#include <SDL.h>

#include <chrono>

namespace engine {
namespace {

using Staging = OnStage;

TEST_F(Staging, ReplacesTheSceneWhenTheNextFrameStarts)
{
	const auto old = record("old"), added = record("new");
	const Ref<Scene> next = Scene::create();
	next->addChild(added);
	scene->addChild(old);
	// replaceScene only notes the wish: the old scene finishes this frame, and the swap comes at
	// the start of the next, before that frame's updates.
	old->onUpdate = [&] {
		stage->replaceScene(next);
		EXPECT_EQ(stage->getRunningScene(), scene);
		hear("old", "goes on");
	};
	old->scheduleUpdate();
	added->scheduleUpdate();
	added->beforeEnter = [&] { EXPECT_EQ(stage->getRunningScene(), next); };
	takeHeard();
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "old:goes on");
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "old:exit new:enter new:finish");
	EXPECT_EQ(added->updates, 1) << "its first frame ticks";
	EXPECT_EQ(old->updates, 1);
	next->removeAllChildren();
}

TEST_F(Staging, FadesOverBlackWithoutTouches)
{
	const auto white = [](Scene* scene, Color color) { scene->addChild(ColorLayer::create(color)); };
	const auto getShown = [&] { return stage->capture().at(320, 480); };
	white(scene, {255, 255, 255});
	stage->runFrame();
	EXPECT_EQ(getShown().r, 255);

	const Ref<Scene> next = Scene::create();
	// Red tells the pictures apart: the old white one has as much green as red, the new one has no
	// green.
	white(next, {255, 0, 0});
	const auto node = record("a"), late = record("late");
	node->claims = true;
	node->listenToTouches(0);
	next->addChild(node);
	// The 0.1 s fall into two halves. After 0.02 s the old picture has 1 - 0.02 / 0.05 of its
	// light, 255 * 0.6 = 153. After 0.07 s the new one has 0.02 / 0.05, 255 * 0.4 = 102.
	stage->replaceScene(next, 0.1f);
	stage->runFrame(0.02f);
	EXPECT_EQ(takeHeard(), "a:enter");
	EXPECT_TRUE(stage->isFading());
	EXPECT_EQ(getShown().r, getShown().g) << "still the old picture";
	EXPECT_NEAR(getShown().g, 153, 2);
	// Joins in the middle of the fade: it enters at once, but like the node already there it hears
	// the finish only when the fade is over.
	next->addChild(late);
	stage->press(0, {5, 5});
	stage->pressBackKey();
	stage->runFrame(0.05f);
	EXPECT_EQ(takeHeard(), "late:enter");
	EXPECT_NEAR(getShown().r, 102, 2);
	EXPECT_EQ(getShown().g, 0);
	stage->runFrame(0.04f);
	EXPECT_EQ(takeHeard(), "a:finish late:finish");
	EXPECT_EQ(getShown().r, 255);
	stage->press(0, {5, 5});
	EXPECT_EQ(takeHeard(), "a:began");
	next->removeAllChildren();
}

TEST_F(Staging, RunsTheFrameInOrder)
{
	const auto node = record("node");
	node->tellsDrawing = true;
	node->onUpdate = [] { hear("schedule", "runs"); };
	node->onTick = [] { hear("action", "runs"); };
	node->scheduleUpdate();
	node->runAction(call({node, &Recorder<>::act}));
	scene->addChild(node);
	takeHeard();
	mainThread::post([] { hear("posted", "runs"); });
	stage->onOverlay = [](Canvas&) { hear("overlay", "draw"); };
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "posted:runs schedule:runs action:runs node:draw overlay:draw");
	stage->onOverlay = nullptr;
}

TEST_F(Staging, NothingTicksWhileStopped)
{
	const auto node = record("a");
	node->tellsDrawing = true;
	scene->addChild(node);
	takeHeard();
	stage->stop();
	// Has to wait while the stage is stopped and run in the first frame after start.
	mainThread::post([] { hear("reply", "comes"); });
	stage->runFrames(3);
	EXPECT_EQ(takeHeard(), "");
	stage->start();
	stage->runFrame();
	EXPECT_EQ(takeHeard(), "reply:comes a:draw");
}

TEST_F(Staging, CapturesOneTreeByItself)
{
	scene->addChild(ColorLayer::create({255, 255, 255}));
	const Ref<Node> box = ColorLayer::create({0, 0, 255}, 255, {100, 100});
	box->setPosition(0, 860); // the upper left corner
	scene->addChild(box);
	const Image image = stage->capture(box);
	ASSERT_EQ(image.getWidth(), 640);
	ASSERT_EQ(image.getHeight(), 960);
	// Image rows count from the top, scene heights from the bottom: row 50 is at about 910, inside
	// the box from 860 to 960. Beside the box the white layer isn't drawn, hence alpha 0.
	EXPECT_EQ(image.at(50, 50), (Image::Pixel{0, 0, 255, 255}));
	EXPECT_EQ(image.at(150, 50).a, 0);
}

TEST(Stage, RunsThirtyFramesASecond)
{
	class Watch : public Node {
	public:
		void update(float seconds) override
		{
			least = std::min(least, seconds);
			if (++frames == 5)
				SDL_Delay(150); // the next frame hands on what has really passed
			if (frames == 6)
				longest = seconds;
			if (frames == 15)
				Stage::get().end();
		}
		int frames = 0;
		float least = 9, longest = 0;
	};
	const std::unique_ptr<Stage> stage = Stage::open(Stage::hidden());
	const Ref<Scene> scene = Scene::create();
	const Ref<Watch> watch(new Watch);
	watch->scheduleUpdate();
	scene->addChild(watch);
	stage->replaceScene(scene);
	const auto start = std::chrono::steady_clock::now();
	stage->run();
	const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
	EXPECT_EQ(watch->frames, 15);
	EXPECT_GE(watch->least, Stage::leastStep);
	EXPECT_GE(watch->longest, 0.15f);
	// Fifteen frames have 14 gaps, and the delay stretches one from 0.033 to 0.15 s, about 0.117 s
	// more. Only lower bounds are checked, as a busy machine may take longer.
	EXPECT_GE(seconds, 14 / 30.0 + 0.11);
	EXPECT_TRUE(stage->isEnded());
}

TEST(Stage, AsksBeforeItCloses)
{
	const std::unique_ptr<Stage> stage = Stage::open(Stage::hidden());
	int asked = 0;
	// Refuses the first quit and agrees to the second; if it refused again, run() below would not
	// return.
	stage->onClose = [&] { return ++asked == 2; };
	std::string shown;
	stage->onShown = [&](bool on) { shown += on ? "shown " : "hidden "; };
	SDL_Event event{};
	// The second restoring changes nothing, so it must not be told.
	for (const int window : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_RESTORED}) {
		event.type = SDL_WINDOWEVENT;
		event.window.event = Uint8(window);
		SDL_PushEvent(&event);
	}
	event.type = SDL_QUIT;
	SDL_PushEvent(&event);
	stage->runFrame();
	EXPECT_FALSE(stage->isEnded());
	EXPECT_EQ(shown, "hidden shown ");
	SDL_PushEvent(&event);
	stage->run();
	EXPECT_EQ(asked, 2);
	const LogCatcher log;
	// Even an ended stage keeps its place as long as its object lives.
	EXPECT_EQ(Stage::open(Stage::hidden()), nullptr) << "one at a time";
}

} // namespace
} // namespace engine
