// What the skill tree and its introduction share: a layout in a popup, and the back key, which is theirs while they are
// open.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class SkillPopup : public Layer {
public:
	void keyBackClicked() override;

protected:
	/// Of the player's skills.
	enum Status { locked = 0, justUnlocked = 1 };
	static int getStatus();

	/// Opens the layout, whose "btn_close" closes.
	void open(std::string_view layout);
	virtual void onClose() { removeFromParent(); }

	Ref<LayoutGroup> group_;
};
