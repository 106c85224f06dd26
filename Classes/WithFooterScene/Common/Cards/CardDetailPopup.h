// Opens the details of a kind of card for a screen, one at a time. The popup closes by itself, and pages don't hear the
// back key while it is open.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

class BusyouInfoLayer;

class CardDetailPopup {
public:
	/// As the picture book shows it, and at its best; both in the hub.
	void openZukan(int cardID);
	void openZukanSpPage(int cardID);
	/// Like a card of the player's own, over the whole scene.
	void openMaster(int cardID);

private:
	bool isPopup() const { return popup_ && popup_->getParent(); }
	void show(BusyouInfoLayer* popup, bool isInHub);

	Weak<Node> popup_;
};
