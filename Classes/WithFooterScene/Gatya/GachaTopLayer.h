// The draw menu: banners, three tabs of offers, the ticker, and the rare draws of other players.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widget.h"

#include <vector>

class GachaDrawFlow;
class GachaInfoPartsBase;
class kamostudioRotationBannerWithAction;

class GachaTopLayer : public FooterSceneMainLayerBase {
public:
	GachaTopLayer();
	~GachaTopLayer() override;

	/// The question before a draw on a special page: what it costs, and how much of that the player has. `gacha` is an
	/// entry of "pc.gacha_list"; a `blank` ends the message.
	static Ref<DialogLayer> createConfirmDialogLayer(Dictionary* gacha, DialogLayer::Answer onYes,
	                                                 DialogLayer::Answer onNo, bool blank = false);

	void onEnterTransitionDidFinish() override;
	void onExit() override;
	void updateMainLayerView() override { showPanels(); }

private:
	enum Tab { rareTab, freeTab, ticketTab };

	void initBanners();
	void initButtons();
	void initTicker();
	void initTicketMarker();
	void onGachaTopSuccess();

	// --- the list ---
	void changeTab(int tab);
	void showPanels();
	void onTab(Widget* button) { changeTab(button->getTag()); }
	void onBanner();
	void scrollToBanner();

	// --- what the panels ask for ---
	void onExecute(Object* payload);
	void onCardList(Object* payload);
	void onCardListSuccess();
	void onBonusSheet(Object* payload);
	void onBonusItems(Object* payload);
	void onSpecialPage(Object* payload);
	void openSpecialPage(int specialPageID);
	void onSpecialPageSuccess() { setFooterPage(FooterPageID::specialPage); }
	void onBoxPage(Object* payload);
	void onBoxPageSuccess() { setFooterPage(FooterPageID::boxGachaChoice); }
	void onMile();
	void onMileSuccess() { setFooterPage(FooterPageID::mileTop); }

	Ref<LayoutGroup> group_;
	Ref<kamostudioRotationBannerWithAction> banners_;
	Ref<GachaDrawFlow> draw_;
	std::vector<Ref<GachaInfoPartsBase>> panels_; // from the top
	Point listTop_;
	int tab_ = rareTab;
	int listedID_ = 0; // the offer whose cards are being fetched
	int bannerID_ = 0; // the offer to scroll to
};
