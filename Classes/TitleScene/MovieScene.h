// Stands in for a movie before a battle: a still layout for two seconds.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

class MovieScene : public Layer {
public:
	static Ref<Scene> scene();

	bool init() override;
	void onEnterTransitionDidFinish() override;
	void keyBackClicked() override;

private:
	void makeTransition();
	void nextScene();
};
