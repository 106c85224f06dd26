// The ripple where a finger has touched. It runs and goes by itself.
//
//     TouchEffect::show(touch.getLocation(), 2222);   // in touchBegan
//     TouchEffect::remove(2222);                   // in onExit
#pragma once

#include "Classes/kamostudioUtil/EffectImage.h"

class TouchEffect final : public EffectImage {
public:
	static constexpr int zOrder = 999999;

	/// In place of an earlier one with the same tag. The tag tells screens apart that lie over each other. Without a
	/// parent it goes into the running scene. "TOUCH_EFFECT_END" is posted at its end.
	static void show(Point world, int tag, Node* parent = nullptr);
	static void remove(int tag, Node* parent = nullptr);

	void update(float seconds) override;
};
