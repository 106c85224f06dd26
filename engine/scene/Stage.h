// Runs the game: one loop for events, time and drawing, and the scene that is on stage.
//
//     auto stage = Stage::open({});          // a window …
//     stage->replaceScene(MakerLogoScene::create());
//     stage->run();
//
//     auto stage = Stage::open(Stage::hidden());   // … or frames by hand
//     stage->runFrames(30);
//
// Order in a frame: input, posted work, schedules, actions, armatures, drawing; then what has been dropped is
// destroyed.
#pragma once

#include "engine/graphics/Screen.h"
#include "engine/scene/Scene.h"

#include <functional>
#include <memory>
#include <string_view>

namespace engine {

/// What an open text entry hears (Stage::onText).
struct TextInput {
	enum class Kind { typed, composed, key };
	Kind kind;
	/// Typed characters, or the unfinished text of the input method with the place of its cursor, and the length of the
	/// clause there that is being converted, if any (both in characters).
	std::string_view text = {};
	int cursor = 0, clause = 0;
	/// A key going down, repeats too: SDL_Keycode and SDL_Keymod.
	int key = 0, modifiers = 0;
};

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
	/// the new one comes from there, both within `fadeSeconds`; no touches and no back key meanwhile.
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
	/// Off: frames tick but draw nothing, for whoever plays faster than anybody could look.
	void setDrawing(bool on);

	/// While stopped nothing ticks or draws, and replies wait; window events are still heard.
	void stop();
	void start();
	bool isStopped() const;

	/// The frame's time: seconds handed on since the stage was opened.
	double getSeconds() const;

	/// Called inside `run` when the window is minimised (false) and restored (true), when it is closed (the answer
	/// tells whether to end), and when the graphics context was lost and is back.
	std::function<void(bool shown)> onShown;
	std::function<bool()> onClose;
	std::function<void()> onContextLost;
	/// Sees every event of the window system before the stage does; true takes it. For what lies above the game, such
	/// as the web page. The argument is an SDL_Event.
	std::function<bool(const void* event)> onEvent;
	/// Draws above the game, after the scene.
	std::function<void(Canvas&)> onOverlay;

	// --- the picture -------------------------------------------------------------------------------------------------

	Screen& getScreen() const;
	Size getDesignSize() const { return getScreen().getDesignSize(); }
	/// Pixels of a picture to a point.
	static constexpr float contentScale = 1;
	/// What is on stage now, 640 × 960, and one node tree drawn by itself over nothing.
	Image capture();
	Image capture(Node* node);

	// --- input -------------------------------------------------------------------------------------------------------

	/// 1, or 2: then the held space key is the second finger, in the middle of the node that the screen names.
	void setMostTouches(int count);
	/// On: the second half of a double tap reaches nothing that the first half has opened or uncovered.
	void guardDoubleTaps(bool on);
	void setSecondFinger(Node* node);

	/// A finger by hand; ids from 0, places in the world. It goes the same road as the mouse.
	void press(int id, Point world);
	void move(int id, Point world);
	void release(int id, Point world);
	/// The window loses the finger.
	void cancelTouches();
	/// Escape, for the text entry first.
	void pressBackKey() { pressKey(backKey); }
	static constexpr int backKey = 27; // SDLK_ESCAPE
	/// A key, an SDL_Keycode with its SDL_Keymod.
	void pressKey(int key, int modifiers = 0);
	void type(std::string_view text);
	/// The unfinished text of an input method.
	void compose(std::string_view text, int cursor, int clause = 0);
	void turnWheel(Point world, float steps);

	/// An open text entry comes before everything else. It hears each press before all touch handlers (true takes the
	/// press whole, with its moves and its end), and each key before the back key (true takes it). It sets these, and
	/// clears them when it closes.
	std::function<bool(Point world)> onPress;
	std::function<bool(const TextInput& input)> onText;
	/// The mouse wheel, in steps: positive is away from the user, which scrolls up.
	std::function<void(Point world, float steps)> onWheel;
	/// Where the text is being typed, in the world, for the input method's window. Null ends it: an unfinished text
	/// counts as typed, as it does when the window loses the keyboard.
	void setTextArea(const Rect* world);

private:
	Stage();
	void hearEvents();
	void hear(const void* event);
	void hearWindow(int event);
	Point getSecondFingerPlace() const;
	void finishComposing();

	struct Parts;
	std::unique_ptr<Parts> parts_;
};

} // namespace engine
