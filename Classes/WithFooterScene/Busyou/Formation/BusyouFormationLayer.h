// The hub's page with the deck editor. Its parameter "BACK", "Kassen" or "Castle", leads back to that opponent instead
// of the warlord menu.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class BusyouFormationLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;
	bool touchesFooterButton(int pageID, Dictionary* param) override;

	void onEnter() override;
	void onEnterTransitionDidFinish() override;
	void update(float seconds) override;

protected:
	virtual Ref<FormationLayerBase> createFormationLayer();

	Ref<FormationLayerBase> editor_;

private:
	void setDefaultBackButton();

	int frames_ = 0;
};
