// The panel of a lucky bag, which is sold on a special page.
#pragma once

#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPartsBase.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/ui/Widget.h"

class GachaInfoHukubukuroParts : public GachaInfoPartsBase {
public:
	void setParam(Widget* view, Dictionary* entry) override
	{
		GachaInfoPartsBase::setParam(view, entry);
		keepButtonSet(1);
		UIWidgetUtil::setButtonSelector(view, "btn_gacha1", {this, &GachaInfoHukubukuroParts::onOpen});
		showTerms();
	}

private:
	void onOpen() { postSpecialPage(GachaNotices::luckyBag); }
};
