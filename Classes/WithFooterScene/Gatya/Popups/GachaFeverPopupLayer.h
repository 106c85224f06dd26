// Announces a time of better rates with a picture from the server.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Touch.h"
#include "util/Game.h"

class GachaFeverPopupLayer : public Layer {
public:
	static Ref<GachaFeverPopupLayer> create(int picture) { return make<GachaFeverPopupLayer>(picture); }
	/// False without its layout.
	bool init(int picture);

	/// Puts it into the running scene.
	void show();

	bool touchBegan(Touch&) override { return true; }

private:
	void onClose() { removeFromParent(); }
};
