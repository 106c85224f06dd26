// Plays a stage as a person would, for tests and for looking at screens:
//
//     Robot robot;                          // opens a stage without a window
//     robot.show(PopupScene::create());
//     robot.tap("btn_ok");
//     robot.type("焔政");
//     robot.back();
//     robot.save("popup.png");
//     EXPECT_TRUE(robot.log().has("keyBackClicked"));
#pragma once

#include "engine/base/Log.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Widget.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Robot {
public:
	Robot();
	/// On a stage that is open already.
	explicit Robot(Stage& stage);
	~Robot();

	Stage& stage() { return stage_; }
	LogCatcher& log() { return log_; }

	/// Replaces the scene and runs the frames that it needs to stand.
	void show(Ref<Scene> scene);
	/// A scene with just this on it.
	void show(Ref<Node> node);

	void frames(int count = 1) { stage_.runFrames(count); }
	void seconds(double seconds);
	/// Runs frames until the test is true; false when it isn't after so many seconds.
	bool until(const std::function<bool()>& test, double mostSeconds = 10);

	/// The first shown widget of that name in the whole scene, the topmost tree first; null when there is none.
	Widget* find(std::string_view name) const;

	/// Press and release, a frame apart. By name: in the middle of the widget; false when there is no such widget.
	bool tap(std::string_view name);
	void tap(Point world);
	void drag(Point from, Point to, int frames = 5);
	/// Into the open edit box.
	void type(std::string_view text);
	void pressReturn();
	void back();

	/// The picture on stage as PNG.
	bool save(std::string_view path);

private:
	LogCatcher log_;
	std::unique_ptr<Stage> own_;
	Stage& stage_;
};

} // namespace engine
