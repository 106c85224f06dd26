// One category of the cards that the player may put into his own box, and how many of them he still has to choose.
//
// Parameters: "list", the cards; "text", the heading; "select_max"; "text_middle", headings by the cards' "box_type".
#pragma once

#include "Classes/WithFooterScene/Gatya/Cell/BoxCustomCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaFrameCell.h"

#include <vector>

class BoxGachaCustomFrame : public GachaFrameCell {
public:
	void updateLayer() override;

	int getLeft() const;
	/// The chosen ones.
	std::vector<Ref<BoxGachaCustomBusyou>> getCustomBusyouList() const;

private:
	void initLayer() override { initFrame("4_8_13_list_frame"); }
	void setCellOrder() override;
	void addCellBusyou(Dictionary* entry);
	void addCellCategory(int boxType);
	void onCheck(BoxGachaCustomBusyou* card);

	std::vector<Ref<BoxGachaCustomBusyou>> cards_;
};
