// The page with all cards that the player owns.
#pragma once

#include "Classes/WithFooterScene/Busyou/BusyouListPage.h"
#include "Classes/WithFooterScene/HeaderPanel.h"

// Fills the base page with the list of save type possession, under the warlord list's header, and
// makes a tap open the details of a card.
class BusyouSelectLayer2 : public BusyouListPage {
public:
	bool init() override
	{
		const Ref<BusyouSelectUIWidget> list = BusyouSelectUIWidget::create(SaveType::possession);
		if (!initWithList(list, HeaderPanel::warlordList, "武将一覧")) {
			LOG_ERROR("BusyouSelectLayer::init() 2");
			return false;
		}
		openDetailsOnTap(*list);
		return true;
	}
};
