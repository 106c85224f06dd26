// Explains the player's skills: by itself when they have been unlocked, later from a button of the tree.
#pragma once

#include "Classes/WithFooterScene/Common/Profile/SkillPopup.h"

class UserDirectionTipsPopupLayer : public SkillPopup {
public:
	static constexpr int sceneTag = 7564;

	static Ref<UserDirectionTipsPopupLayer> create() { return make<UserDirectionTipsPopupLayer>(); }
	bool init() override;
	/// Is one in the running scene?
	static bool isShown();
	void show();

private:
	void onClose() override;
	void onDirection();

	bool opensTree_ = false;
};
