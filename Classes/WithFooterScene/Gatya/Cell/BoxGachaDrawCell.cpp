/*
 * Shows one way to draw, with lists of its bonus items and its cards. The kind in draw_, set by
 * initDraw, selects the banner, the bonus list and the play type; ticket draws show their stock
 * and the player's tickets as well.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCell.h"

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/Gatya/GachaUtil.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/ItemData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

void BoxGachaDrawCell::initLayer()
{
	// Must come first: it sets draw_ and loads the layout that holds the buttons bound below.
	// Series 10 gives the numbers 11 to 13.
	initDraw("gacha_pnl_", 10);
	UIWidgetUtil::setButtonSelector(this, "btn_omake", {this, &BoxGachaDrawCell::onOmakeList});
	UIWidgetUtil::setButtonSelector(this, "btn_busholist", {this, &BoxGachaDrawCell::onBusyouList});
}

void BoxGachaDrawCell::updateLayer()
{
	showPrice();
	showPicture(getNumbered("img_banner_dummy"),
	            GachaCellUtil::getText(draw_.getPath("banner_11_img", "banner_1_img", "banner_item_img")));
	if (draw_.kind == itemDraw)
		showTickets();
}

void BoxGachaDrawCell::showTickets()
{
	const int index = draw_.itemIndex, owned = GachaCellUtil::getInt(format("item_num[%d]", index));
	// Looks at the box's stock alone. A player without tickets still reads "あと 0 回使えます" while the
	// box has stock; once it is used up, two other labels take that one's place.
	const bool isInStock = BoxGachaStock::getStockNum(index) > 0;
	LOG_DEBUG("ITEM[%d]: num=%d, itemID=%d, itemNum=%d", index, draw_.getPrice(), draw_.getItemID(), owned);
	UIWidgetUtil::setLabel(this, "txt_info1", ItemData::createHaveItemData(draw_.getItemID())->name());
	UIWidgetUtil::setLabel(this, "txt_info3", GachaCellUtil::getTextUseItem(owned, draw_.getItemID()));
	UIWidgetUtil::setLabel(this, "txt_info41", format("あと %d 回使えます", BoxGachaStock::getLeftTimes(index)));
	UIWidgetUtil::setVisible(this, "txt_info41", isInStock);
	UIWidgetUtil::setVisible(this, "txt_info42", !isInStock);
	UIWidgetUtil::setVisible(this, "txt_info43", !isInStock);
}

void BoxGachaDrawCell::onOmakeList()
{
	// If there is no list for this draw, the press opens nothing.
	if (const Array* const items =
	        dataPool().getArray("box_gacha_info.item_info." + draw_.getPath("use_cost_11", "use_cost_1", "use_item")))
		GachaUtil::omakeItemDialog(items);
}

void BoxGachaDrawCell::onBusyouList()
{
	// Indexed by kind: eleven cards send 2, a single draw 1, tickets 3, the same numbering that
	// the result page reads for a repeated draw.
	static constexpr int playTypes[] = {2, 1, 3};
	QVAPIHelper::callBoxGachaCatalogList(GachaCellUtil::getInt("box_gacha_id"), GachaCellUtil::getInt("box_type"),
	                                     playTypes[draw_.kind], draw_.itemIndex,
	                                     {this, &BoxGachaDrawCell::onBusyouListSuccess}, {}, -1);
}

void BoxGachaDrawCell::onBusyouListSuccess()
{
	// Here the type comes from the answer in the data pool, while the choice cells use the request
	// tag.
	openCardList(dataPool().getInt("box_gacha_catalog.type"));
}
