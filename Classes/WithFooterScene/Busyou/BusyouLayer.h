// The warlord menu: the ways to all warlord pages, how full box and picture book are, and the draws' banners.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"

class BusyouLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;
	void onEnter() override;
	void onExit() override;

private:
	void updateLayer();
	void showFreePlaces();
	void addBanner();
	/// The ways from here lead to card lists and to the formation: their files are read while the player makes up his
	/// mind, so that no frame has to do it all.
	void readAhead();
	void parseFormation();
	/// The button's tag is the page.
	void button_push(Widget* button);

	Ref<LayoutGroup> group_;
};
