// For developers: the tree of command skills of the simulated player (DataPoolTest). Skills are unlocked here, each
// only after the one that it builds on.
#pragma once

#include "Classes/WithFooterScene/Etc/GetHelmSkillLayerParts.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

class GetHelmSkillLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;
	void onEnterTransitionDidFinish() override;

	/// Shows the points, and which skills can be had.
	void updateStatusView();

private:
	static constexpr int popupTag = 300001;

	void buildList();
	void getSkill_button_push(Object* request);
	void skillget_confirm_ok_button_push(Object* button);
	void skillget_confirm_cancel_button_push();
	void closeConfirmation();

	std::vector<Ref<GetHelmSkillLayerParts>> parts_;
	Weak<LayoutGroup> group_;
	int points_ = 0;
	bool isDialogOpen_ = false;
};
