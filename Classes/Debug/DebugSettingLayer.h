// A menu for developers: switches for automatic tap tests, and an endurance test of the data pool.
#pragma once

#include "Classes/Debug/QVAutoTestManager.h"
#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "util/Game.h"

class DebugSettingLayer : public Layer {
public:
	static Ref<DebugSettingLayer> create() { return make<DebugSettingLayer>(); }
	bool init() override;
	/// Puts it into the running scene.
	void show();

	/// The endurance test: loads the master tables anew in every frame.
	void update(float) override;

	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

private:
	void onClose() { removeFromParent(); }
	template <AutoTestType type>
	void setTest();
	void startEnduranceTest();

	Ref<Label> status_;
	int count_ = 0;
};
