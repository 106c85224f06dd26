// Lets a developer choose a server. Its two lists hold nothing but the way out.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

class DebugConnectSettingLayer : public Layer {
public:
	static Ref<DebugConnectSettingLayer> create() { return make<DebugConnectSettingLayer>(); }
	bool init() override;

	/// Shows list 0 or 1.
	void setView(int list);

	void onEnter() override;
	bool touchBegan(Touch& touch) override;

private:
	/// Posts "EVENT_DEBUG_CONNECT_SETTEDURL" with the chosen address, a Text.
	void onButton();

	int list_ = 0;
};
