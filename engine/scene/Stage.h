// Runs the game: one loop for events, time and drawing, and the scene that is on stage.
//
//     auto stage = Stage::open({});          // a window …
//     stage->replaceScene(MakerLogoScene::create());
//     stage->run();
//
//     auto stage = Stage::open(Stage::hidden());   // … or frames by hand
//     stage->runFrames(30);
//
// Order in a frame: input, posted work, schedules, actions, armatures, drawing; then what has been dropped is destroyed.
#pragma once

#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"

#include <functional>
#include <memory>

namespace engine {

class Stage {
public:
	/// Frames come 1/30 s apart and hand on the time really passed, but never less than this: the battle loop runs a
	/// logic frame only when more than 1/30 s has gathered. The first frame after a stop, a start or a scene change
	/// hands on this too, never the pause. A frame by hand always does.
	static constexpr float leastStep = 0.0334f;
	static constexpr int framesASecond = 30;

	static Screen::Options hidden();

	/// Null when the machine has no display. One stage is open at a time; closing it ends the running scene.
	static std::unique_ptr<Stage> open(const Screen::Options& options);
	~Stage();
	static Stage& get();
	/// False in tests of plain nodes, which need no stage.
	static bool isOpen();

	// --- scenes ------------------------------------------------------------------------------------------------------

	/// Takes effect when the next frame starts; the caller's code goes on. With a fade the old scene goes to black and
	/// the new one comes from there, both within `fadeSeconds`; no touches meanwhile.
	void replaceScene(Ref<Scene> scene, float fadeSeconds = 0);
	/// The scene on stage; the new one from its first hook on. Null before the first.
	Scene* getRunningScene() const;
	bool isFading() const;

	// --- the loop ----------------------------------------------------------------------------------------------------

	/// Until `end` is called or the window is closed.
	void run();
	void end();
	bool isEnded() const;

	/// One frame, by hand; `seconds` is what it hands on.
	void runFrame(float seconds = leastStep);
	void runFrames(int count);

	/// While stopped nothing ticks or draws, and replies wait; window events are still heard.
	void stop();
	void start();
	bool isStopped() const;

	/// The frame's time: seconds handed on since the stage was opened.
	double getSeconds() const;

	/// Called inside `run` when the window is minimised (false) and restored (true), when it is closed (the answer tells
	/// whether to end), and when the graphics context was lost and is back.
	std::function<void(bool shown)> onShown;
	std::function<bool()> onClose;
	std::function<void()> onContextLost;
	/// Sees every event of the window system before the stage does; true takes it. For what lies above the game, such as
	/// the web page. The argument is an SDL_Event.
	std::function<bool(const void* event)> onEvent;
	/// Draws above the game, after the scene.
	std::function<void(Canvas&)> onOverlay;

	// --- the picture -------------------------------------------------------------------------------------------------

	Screen& getScreen() const;
	Size getDesignSize() const { return getScreen().getDesignSize(); }
	/// What is on stage now, 640 × 960, and one node tree drawn by itself over nothing.
	Image capture();
	Image capture(Node* node);

	// --- input -------------------------------------------------------------------------------------------------------

	/// 1, or 2: then a held key is the second finger, in the middle of the node that the screen names.
	void setMostTouches(int count);
	void setSecondFinger(Node* node);

	/// A finger by hand; ids from 0, places in the world. It goes the same road as the mouse.
	void press(int id, Point world);
	void move(int id, Point world);
	void release(int id, Point world);
	/// The window loses the finger.
	void cancelTouches();
	void pressBackKey();

private:
	Stage();
	struct Parts;
	std::unique_ptr<Parts> parts_;
};

} // namespace engine
