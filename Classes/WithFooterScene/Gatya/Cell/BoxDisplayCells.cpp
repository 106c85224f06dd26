/*
 * Fills the display cells of the box pages from the server's data. Some rebuild their children at
 * each update, so these updates clear the old ones first; the SSR row keeps two pattern panels and
 * clones one per slot. A result card is the exception: it gets its content from outside, through
 * addLayer.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxDisplayCells.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxCardPanel.h"
#include "Classes/WithFooterScene/Gatya/Cell/BusyouSSRCellParts.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaOmakeItemParts.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaReportList.h"
#include "Classes/WithFooterScene/Gatya/Parts/GachaResultCardParts.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/Records.h"

#include <vector>

void BusyouAppealCell::updateLayer()
{
	// Tag 1 takes the picture from the selection of boxes, tag 0 from the box being shown.
	showPicture("img_sp_dummy", getTag() >= ofChoice ? GachaCellUtil::getDialogText(
	                                                       GachaCellUtil::getBoxGachaSelectInfo(), "select_sp_img")
	                                                 : GachaCellUtil::getText("sp_img"));
}

void BusyouLECell::updateLayer()
{
	// Without this, each update would stack another panel on the last.
	removeAllChildren();
	addChild(make<BoxCardPanel>(ui::loadPart(getLayout("busho_pnl1"), "img_size"), format("le[%d]", getTag())));
}

void BusyouSSRCell::initLayer()
{
	// Both patterns stay loaded for later updates. empty_ must exist before the row is sized,
	// because getCellSize measures it.
	full_ = ui::loadPart(getLayout("busho_pnl2"), "img_size");
	empty_ = ui::loadPart(getLayout("busho_pnl2b"), "img_size");
	row_ = Widget::create();
	row_->setSize(getCellSize());
	addChild(row_);
}

void BusyouSSRCell::updateLayer()
{
	static constexpr float left = 15, step = 154;

	// Clears only the row's content; the row itself stays a child of the cell.
	row_->removeAllChildren();
	for (int column = 0; column < columns; ++column) {
		// Row 1, column 2 shows "ssr[6]".
		const std::string path = format("ssr[%d]", columns * getTag() + column);
		// A slot whose card ID is below 1 gets the empty pattern, so a last row that isn't full
		// still has four panels.
		const Ref<Widget>& sample = GachaCellUtil::getInt(path + ".card_id") >= 1 ? full_ : empty_;
		const auto panel = make<BusyouSSRCellParts>(sample->clone(), path);
		// Column 2 stands at 15 + 154 * 2 = 323.
		panel->setPosition(left + step * float(column), 0);
		row_->addChild(panel);
	}
}

// Meant to be called once per cell, after its creation: it adds to what is there and does not
// clear it.
void GachaResultCardCell::addLayer(Widget* panel, const CardData& card, bool isNew)
{
	// The card is only borrowed for this call, so its ID is kept for a later tap.
	cardID_ = card.getCardID();
	const Ref<GachaResultCardParts> parts = make<GachaResultCardParts>();
	parts->setParam(panel, card, isNew);
	parts->setSize(panel->getSize());
	addChild(parts);
	// No page of the box hears the row's own notice.
	ui::setTap(panel, "img_card", {this, &GachaResultCardCell::onCard});
	ui::setTap(panel, "link_button", {this, &GachaResultCardCell::onCard});
}

void GachaResultCardCell::onCard()
{
	ui::playTap();
	detail_.openMaster(cardID_);
}

void GachaResultOmakeCell::updateLayer()
{
	// All the lines are gathered first, because setView lays out the whole block in one go.
	std::vector<GachaOmakeItemParts::Line> lines;
	for (const Ref<Dictionary>& bonus : Records::of(GachaCellUtil::getBoxGachaPresents())) {
		const int type = intOf(bonus->get("type")), id = intOf(bonus->get("item_id"));
		LOG_DEBUG("omake: type=%d, id=%d", type, id);
		const Goods goods(type, id, intOf(bonus->get("num")));
		lines.push_back(
		    {goods.getName(), format("%d  %s", goods.number, goods.getUnit().c_str()), goods.getItemIcon()});
	}
	removeAllChildren();
	load("result_omake1");
	// The frame grows by what setView returns for these lines. A layout without the block is left
	// as loaded.
	if (Widget* const block = getByName("img_result_omake1"))
		ui::grow(this, "img_size",
		         GachaOmakeItemParts::setView(*block, {"img_base", "txt_omake_name", "txt_omake_num", "img_icon_item"},
		                                      lines));
}

void RareGetPlayerListCell::initLayer()
{
	// The frame is added first; the report list then fills it with rows made from the second
	// layout.
	const Ref<Widget> frame = ui::loadPart(getLayout("others"), "img_others");
	addChild(frame);
	GachaReportList::addTo(*frame, getLayout("others_pnl1"));
}
