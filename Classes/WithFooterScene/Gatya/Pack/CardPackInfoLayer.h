// Presents a new pack of cards ("card_pack_info"): one large panel for each, the LE cards on one tab, the SSR cards on
// the other.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widget.h"

#include <vector>

class CardPackInfoLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void onTab(Widget* button) { showTab(button->getTag()); }
	void showTab(int tab);
	void onGachaTop() { behavior_->onAction("GACHA_TOP", 0, ""); }
	void onBanner();

	const Ref<SpPageBehavior> behavior_ = SpPageBehavior::create();
	Ref<LayoutGroup> group_;
	std::vector<Ref<Widget>> panels_;
};
