// The panel of an offer that is drawn on the spot.
#pragma once

#include "Classes/WithFooterScene/Gatya/GachaNotices.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaInfoPartsBase.h"
#include "engine/ui/Widget.h"

class GachaInfoParts : public GachaInfoPartsBase {
public:
	void setParam(Widget* view, Dictionary* entry) override;

private:
	float getHeightBesideBanner() const override { return 256; }

	void onDraw() { postOffer(GachaNotices::execute); }
	void onBonusSheet() { postOffer(GachaNotices::bonusSheet); }
	void onBonusItems() { postOffer(GachaNotices::bonusItems); }
};
