// The warlord menu: the ways to all warlord pages, how full box and picture book are, and the draws' banners.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

class BusyouLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;
	void onEnter() override;
	void onExit() override;
	void update(float seconds) override;

private:
	void updateLayer();
	void showFreePlaces();
	void addBanner();
	/// The ways from here lead to card lists and to the formation: their files are read while the player makes up his
	/// mind, so that no frame has to do it all.
	void readAhead();
	void parseFormation();

	void goTo(int pageID);
	void button_push_btn_formation() { goTo(FooterPageID::formation); }
	void button_push_btn_sell() { goTo(FooterPageID::warlordSale); }
	void button_push_btn_reinforcement() { goTo(FooterPageID::strengthen); }
	void button_push_btn_evo() { goTo(FooterPageID::evolve); }
	void button_push_btn_succession() { goTo(FooterPageID::inherit); }
	void button_push_btn_posses() { goTo(FooterPageID::warlordList); }
	void button_push_btn_reference() { goTo(FooterPageID::pictureBook); }
	/// The banner takes no second tap while the draws are fetched.
	void button_push_btn_banner();

	Ref<LayoutGroup> group_;
};
