// For developers: asks whether to skip the tutorial, or lists its steps one by one. No road leads here.
#pragma once

#include "engine/scene/Scene.h"
#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class TutorialScene : public Layer {
public:
	enum class MODE { question, step };

	static Ref<Scene> scene();
	void onEnterTransitionDidFinish() override;

	void setLayer(MODE mode, int index = 0);
	void startTutorial();
	void endTutorial();

	/// Off: the tutorial starts at once.
	bool asks = true;

private:
	void initLayer();
	void onYes();
	void onNo();
	void onNext();

	Ref<LayoutGroup> group_;
	int step_ = 0;
};
