/*
 * Completes the common panel with the one set of buttons that suits the offer's extras, and with
 * its terms.
 */
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoParts.h"

#include "Classes/WithFooterScene/Gatya/GachaOfferView.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

void GachaInfoParts::setParam(Widget* view, Dictionary* entry)
{
	enum ButtonSet { plain = 1, withSheet, withBonusItems };

	GachaInfoPartsBase::setParam(view, entry);
	// A sheet wins over bonus items: with sheet_relation_id 3 and item_table_id 5, set 2 stays.
	// With both at 0 it is set 1.
	keepButtonSet(offer_->sheet_relation_id() >= 1 ? withSheet : offer_->item_table_id() >= 1 ? withBonusItems : plain);
	// Bound after the other sets are gone, so a name that several sets share can only match in the
	// kept one.
	UIWidgetUtil::setButtonSelector(view, "btn_gacha1", {this, &GachaInfoParts::onDraw});
	UIWidgetUtil::setButtonSelector(view, "btn_bonussheet", {this, &GachaInfoParts::onBonusSheet});
	UIWidgetUtil::setButtonSelector(view, "btn_omake", {this, &GachaInfoParts::onBonusItems});

	showTerms();
	if (GachaUtil::checkGachaFriendShip(offer_->type())) {
		GachaOfferView::blink(view, "txt_cost2");
		UIWidgetUtil::setVisible(view, "img_pnl_free", true);
	}
}
