// One of the four small panels in a row of SSR cards. It has a bare level and a smaller sign, and only its button opens
// the details.
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/BoxCardPanel.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardData.h"
#include "util/FileResource.h"

class BusyouSSRCellParts : public BoxCardPanel {
	void updateLayerBusyou(const CardData& card) override
	{
		UIWidgetUtil::setLabelWithComma(this, "txt_level", card.getLvl(), true);
		UIWidgetUtil::setImage(this, "img_heika", FileResource::getAttributeIconS(card.getAttribute()));
	}
};
