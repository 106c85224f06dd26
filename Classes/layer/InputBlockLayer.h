// An invisible layer that takes every touch which nobody with a lower priority wanted. `touchOrder::behindPopup` leaves
// dialogs and popups usable, `popup` blocks alongside them, `beforeAll` blocks everything.
#pragma once

#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class InputBlockLayer : public Layer {
public:
	static Ref<InputBlockLayer> create(int priority = touchOrder::popup);
	bool init(int priority);

	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

private:
	int priority_ = touchOrder::popup;
};
