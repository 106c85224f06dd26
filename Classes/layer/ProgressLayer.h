// The busy overlay of requests and page loads: a dark curtain that takes all touches while something runs. It shows
// only when that lasts: most replies come within a picture or two, and the screen would blink.
//
//     ProgressLayer::create("通信中", ProgressLayer::animation)->show();
//     …
//     ProgressLayer::removeCurrentProgress();
#pragma once

#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class ProgressLayer : public Layer {
public:
	/// What is on the curtain: the text with dots that come and go, the loading animation, or nothing at all.
	enum Style { dots = 0, animation = 1, curtain = 2 };

	static Ref<ProgressLayer> create(std::string_view text, int style);
	bool init(std::string_view text, int style);

	/// Puts it into the running scene.
	void show();
	/// Removes the one that was shown first; harmless when there is none.
	static void removeCurrentProgress();

	/// Calls once after the delay, if the overlay is still there.
	void setDelayCall(Callback<> call, float seconds);

	void onEnter() override;
	void onExit() override;
	void update(float seconds) override;
	bool touchBegan(Touch& touch) override;

private:
	void appear();
	void showText();
	void callDelayed();

	std::string text_;
	Weak<Label> label_;
	int dotCount_ = 0;
	float elapsed_ = 0;
	Callback<> delayed_;
};
