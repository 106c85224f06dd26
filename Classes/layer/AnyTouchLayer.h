// "Tap anywhere": an invisible layer that takes every touch and reports taps. Touches that begin in its first moments
// are taken too, but not reported, so that nobody taps away what he hasn't seen yet.
//
//     auto touch = AnyTouchLayer::create(touchOrder::beforeTalk, 0.3f);
//     touch->setTouchCallback({this, &Scene::onTap});
#pragma once

#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class AnyTouchLayer : public Layer {
public:
	static Ref<AnyTouchLayer> create(int priority = touchOrder::popup, float disableSeconds = 0);
	bool init(int priority, float disableSeconds);

	/// Called with the layer when a finger is lifted.
	void setTouchCallback(Callback<AnyTouchLayer*> callback) { callback_ = callback; }

	void setDisableTime(float seconds) { disableSeconds_ = seconds; }
	/// The dead time begins anew.
	void resetDisableTime() { elapsed_ = 0; }

	/// There was a tap.
	bool isTouch() const { return isTouched_; }
	void resetTouch() { isTouched_ = false; }

	void onEnter() override;
	void onExit() override;
	void update(float seconds) override { elapsed_ += seconds; }
	bool touchBegan(Touch& touch) override;
	void touchEnded(Touch& touch) override;

private:
	int priority_ = touchOrder::popup;
	float elapsed_ = 0, disableSeconds_ = 0;
	bool isIgnored_ = false, isTouched_ = false;
	Callback<AnyTouchLayer*> callback_;
};
