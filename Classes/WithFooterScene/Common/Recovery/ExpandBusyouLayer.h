// Stands in the way while the player has more cards than room: he may buy room for warlords, or go and part with some.
// WithFooterScene::startCardLimitCheck opens it.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

class kamostudioBasePopup;

class ExpandBusyouLayer : public Layer {
public:
	enum class Box { warlords, materials };

	static Ref<ExpandBusyouLayer> create() { return make<ExpandBusyouLayer>(); }
	/// For the box of materials, which can't be enlarged.
	static Ref<ExpandBusyouLayer> createWithMixCardMax() { return make<ExpandBusyouLayer>(Box::materials); }
	bool init() override { return init(Box::warlords); }
	bool init(Box box);

	/// The one in the running scene, or null.
	static ExpandBusyouLayer* getCurrentExpandLayer();

	void updateLayer();

	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

private:
	void onClose();
	void onMenu();
	void openWarlordMenu();
	void onExpand();
	void onExpandYes();
	void onExpanded();
	void checkAgain();

	Box box_ = Box::warlords;
	Weak<kamostudioBasePopup> popup_;
};
