// The scene of a battle. It shows the controller that the loading scene has built, and the battle ends with it.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

class GameScene final : public Layer {
public:
	static Ref<Scene> scene();
	static Ref<GameScene> create() { return make<GameScene>(); }

	void onEnter() override;
	void onExit() override;
};
