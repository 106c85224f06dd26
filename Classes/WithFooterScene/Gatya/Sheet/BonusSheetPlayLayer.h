// The page that is open while the sheet is stamped after a draw. The draw's result follows.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/WithFooterScene/Gatya/Sheet/BonusSheetAnimLayer.h"

class BonusSheetPlayLayer : public FooterSceneMainLayerBase {
public:
	bool init() override
	{
		const Ref<BonusSheetAnimLayer> sheet = BonusSheetAnimLayer::create(GachaUtil::getDrawnID());
		sheet->setCallbackFunc({this, &BonusSheetPlayLayer::onClose});
		sheet->show();
		return FooterSceneMainLayerBase::init();
	}

private:
	void onClose() { setFooterPage(FooterPageID::gachaResult); }
};
