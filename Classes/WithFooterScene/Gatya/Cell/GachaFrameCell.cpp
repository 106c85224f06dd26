/*
 * Builds a frame with a stack of cells inside: initFrame loads the frame, setCellOrder adds the
 * cells through addCell, and reload refreshes and places them.
 */
#include "Classes/WithFooterScene/Gatya/Cell/GachaFrameCell.h"

#include "Classes/kamostudioUtil/Ui.h"

void GachaFrameCell::initFrame(std::string_view layout)
{
	frame_ = ui::loadPart(getLayout(layout), "img_card_list");
	addChild(frame_);
	// The frame must be in place by now, as addCell hangs each cell into it.
	setCellOrder();
	reload();
}

Ref<GachaCellBase> GachaFrameCell::addCell(GachaCellUtil::GachaCellType type, int tag, Dictionary* param)
{
	const Ref<GachaCellBase> cell =
	    GachaCellUtil::createGachaCellFactory(type, tag, param, getParentLayerBackkeyInterface());
	frame_->addChild(cell);
	cells_.push_back(UIWidgetCell::create(cell, margin, margin));
	return cell;
}

void GachaFrameCell::reload()
{
	static constexpr float headHeight = 56, left = -320;
	updateLayerWithCellBase(cells_);
	UIWidgetCell::placeOrder(cells_, {left, -headHeight}, headHeight, frame_);
}
