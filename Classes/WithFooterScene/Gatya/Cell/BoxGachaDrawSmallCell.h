// One way to draw from the box as a bare button, below the box's contents.
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCellBase.h"

class BoxGachaDrawSmallCell : public BoxGachaDrawCellBase {
public:
	void updateLayer() override { showPrice(); }

private:
	void initLayer() override { initDraw("4_8_3_gacha_btn", 20); }
};
