// The best cards in the box, and below them the buttons that draw and reset.
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/GachaFrameCell.h"

class BoxGachaDetailCell : public GachaFrameCell {
	void initLayer() override { initFrame("4_8_3_card_list"); }
	void setCellOrder() override;
};
