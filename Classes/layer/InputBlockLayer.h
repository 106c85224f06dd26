// An invisible layer that takes every touch which nobody with a lower priority wanted. -127 leaves dialogs and popups
// usable, -128 blocks alongside them, -10000 blocks everything.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

class InputBlockLayer : public Layer {
public:
	static constexpr int usualPriority = -128;

	static Ref<InputBlockLayer> create(int priority = usualPriority);
	bool init(int priority);

	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

private:
	int priority_ = usualPriority;
};
