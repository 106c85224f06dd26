// Shows how far the download has come that runs behind the tutorial.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class TutorialLoadingGauge : public Layer {
public:
	static Ref<TutorialLoadingGauge> create() { return make<TutorialLoadingGauge>(); }
	bool init() override;
	void update(float seconds) override;

private:
	Ref<LayoutGroup> group_;
	float dotSeconds_ = 0;
};
