/*
 * Chooses, builds and fills the panel of one offer, and holds what the kinds of panel share.
 * createFor picks the subclass from the offer's fields and calls its setParam, which first runs
 * the one here. That stores view_ and offer_, so showTerms, keepButtonSet and the posting methods
 * may only follow it. Taps go out as notices that carry the offer's id or that of its special
 * page.
 */
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPartsBase.h"

#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/GachaOfferView.h"
#include "Classes/WithFooterScene/Gatya/GachaPrice.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoBoxPageParts.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoHukubukuroParts.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPaidParts.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/LayoutWords.h"
#include "engine/ui/Widgets.h"
#include "model/Records.h"
#include "util/FileResource.h"

// Loads the layout and hands it to the setParam of Kind. The caller gets the base type and needs
// no knowledge of the kind.
template <class Kind>
static Ref<GachaInfoPartsBase> createPanel(const std::string& layout, std::string_view widget, Dictionary* entry)
{
	const Ref<Kind> panel = make<Kind>();
	panel->setParam(ui::loadPart("4_1_1_gacha_top/" + layout, widget), entry);
	return panel;
}

Ref<GachaInfoPartsBase> GachaInfoPartsBase::createFor(Dictionary* entry)
{
	const Ref<GachaData> offer = GachaPrice::noteHoldings(entry);
	// The order of the tests matters, as a special page outranks a box. With sp_page_id 7,
	// cost_type 2 and is_box 1 the offer gets the paid panel; with cost_type 0 it would be the
	// lucky bag.
	if (offer->sp_page_id() != 0 && offer->cost_type() == 0)
		return createPanel<GachaInfoHukubukuroParts>("gacha_pnl2_luckybag", "gacha_pnl2", entry);
	if (offer->sp_page_id() != 0)
		return createPanel<GachaInfoPaidParts>("gacha_pnl4_kiseki", "gacha_pnl4", entry);
	if (offer->is_box() != 0)
		return createPanel<GachaInfoBoxPageParts>("gacha_pnl3_box", "gacha_pnl3", entry);
	return createPanel<GachaInfoParts>("gacha_pnl1", "gacha_pnl1", entry);
}

void GachaInfoPartsBase::setParam(Widget* view, Dictionary* entry)
{
	view_ = view;
	offer_ = GachaData::create(entry);
	addChild(view);

	if (auto* const banner = view->getByName<ImageView>("img_banner_dummy1")) {
		banner->setPicture(FileResource::getBanner(offer_->gra_id()));
		// A picture no higher than 1 does not count, and bannerHeight_ stays at 104.
		if (const float height = banner->getFrame().rect.height; height > 1)
			bannerHeight_ = height;
	}
	// A banner 164 high gives 60: the frames grow by 60, the group below moves down by 60, and
	// getContextHeight answers 164 + 206 = 370, or 420 where a subclass adds 256. For a banner
	// lower than 104 the value is negative and the group moves up.
	const float more = bannerHeight_ - usualBannerHeight;
	for (const char* const frame : {"img_gacha1", "img_gacha4", "img_frame"})
		ui::grow(view, frame, more);
	ui::moveBy(view, "img_group", {0, -more});
}

int GachaInfoPartsBase::searchBannerTab(int id)
{
	// The first match in list order decides. Tabs count from 1 in the record and from 0 in the
	// answer, so tab_num 3 becomes 2.
	for (const Ref<Dictionary>& entry : Records::at("pc.gacha_list"))
		if (const Ref<GachaData> offer = GachaData::create(entry); compareBanner(offer->ID(), offer->relation_id(), id))
			return offer->tab_num() - 1;
	return -1;
}

void GachaInfoPartsBase::showTerms()
{
	const GachaPrice price = GachaPrice::of(*offer_);
	GachaOfferView::showPrice(view_, price, "txt_cost2", "txt_cost1");
	GachaOfferView::invite(view_, price, "btn_gacha1", "anim7_2_7");
	GachaOfferView::showBalloon(view_, *offer_, "img_balloon1", "txt_balloon1");
	GachaOfferView::showEnd(view_, *offer_);
}

void GachaInfoPartsBase::keepButtonSet(int kept)
{
	static constexpr int sets = 3;
	// The other sets are taken out of the view and not just hidden, so later searches by name
	// cannot find their buttons. With kept 2, sets 1 and 3 go.
	for (int set = 1; set <= sets; ++set)
		if (const std::string name = format("img_btn_type%d", set); set == kept)
			UIWidgetUtil::setVisible(view_, name, true);
		else
			ui::take(view_, name);
	// Comes after the removal, so only card list buttons that are still in the view are bound,
	// however many there are.
	for (Widget* const button : view_->getAllByName("btn_busholist"))
		button->setTap({this, &GachaInfoPartsBase::onCardList});
}

void GachaInfoPartsBase::onCardList()
{
	postOffer(GachaNotices::cardList);
}

void GachaInfoPartsBase::postOffer(const char* notice) const
{
	GachaNotices::post(notice, "gacha_id", offer_->ID());
}

void GachaInfoPartsBase::postSpecialPage(const char* notice) const
{
	GachaNotices::post(notice, "sp_page_id", offer_->sp_page_id());
}
