// The black moment between two scenes: the old one has gone, the engine's stores are emptied over some frames, and then
// the new one is built.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "util/Game.h"

class JXPurgeScene : public Layer {
public:
	static Ref<Scene> scene();
	/// Empties the stores at once, for a screen that stays: after files have been replaced. What is shown goes on.
	static void purge();

	void onEnterTransitionDidFinish() override;
	void update(float seconds) override;

private:
	static void purgeArmatures();
	static void purgePictures();

	int frame_ = 0;
};
