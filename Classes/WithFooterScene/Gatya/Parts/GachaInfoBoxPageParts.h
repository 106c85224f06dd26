// The panel that leads to a box.
#pragma once

#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/GachaOfferView.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPartsBase.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/ui/Widget.h"

// Adds to the common panel a button that asks for the box's own page, and the end of the offer.
// Nothing is drawn from here.
class GachaInfoBoxPageParts : public GachaInfoPartsBase {
public:
	void setParam(Widget* view, Dictionary* entry) override
	{
		// Has to run first: it sets offer_, which showEnd and a later tap both dereference.
		GachaInfoPartsBase::setParam(view, entry);
		UIWidgetUtil::setButtonSelector(view, "btn_boxgacha", {this, &GachaInfoBoxPageParts::onOpen});
		GachaOfferView::showEnd(view, *offer_);
	}

private:
	void onOpen() { postOffer(GachaNotices::boxPage); }
};
