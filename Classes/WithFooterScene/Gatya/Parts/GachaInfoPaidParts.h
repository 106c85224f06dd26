// The panel of an offer for bought stones, which its special page explains.
#pragma once

#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPartsBase.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/ui/Widget.h"

class GachaInfoPaidParts : public GachaInfoPartsBase {
public:
	void setParam(Widget* view, Dictionary* entry) override
	{
		GachaInfoPartsBase::setParam(view, entry);
		UIWidgetUtil::setButtonSelector(view, "btn_gacha_kiseki", {this, &GachaInfoPaidParts::onOpen});
	}

private:
	void onOpen() { postSpecialPage(GachaNotices::paidOffer); }
};
