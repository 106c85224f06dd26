// The panel of one way to draw from the box: banner, price, its bonus items and its cards.
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCellBase.h"

class BoxGachaDrawCell : public BoxGachaDrawCellBase {
public:
	void updateLayer() override;

private:
	void initLayer() override;
	void showTickets();
	void onOmakeList();
	void onBusyouList();
	void onBusyouListSuccess();
};
