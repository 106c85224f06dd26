/*
 * Lists what can be had for points, on the frame of ExchangeLayer. The base cuts the entries from
 * getEntries into rows_; this class draws a row of rows_ as a card or an item and, on a tap, asks
 * for confirmation. Rows are found by index, so drawing and tapping both read the page that is
 * shown now.
 */
#include "Classes/WithFooterScene/Exchange/ExchangeFeatLayer.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "model/CardDataZukan.h"
#include "model/ExchangeItemData.h"
#include "model/Records.h"
#include "util/FileResource.h"

void ExchangeFeatLayer::onEnterTransitionDidFinish()
{
	ExchangeLayer::onEnterTransitionDidFinish();
	// Has to come before the rest: it sets group_, which the next steps use, and fills rows_,
	// which the table shows.
	initFrame();
	ui::take(group_, "img_exchange_1");
	UIWidgetUtil::setVisible(group_, "img_pnl_status2", false); // points aren't medals
	initTable({0, 200, 640, 600});
	showHeader(HeaderPanel::exchange, FooterPageID::home);
}

std::vector<Ref<Dictionary>> ExchangeFeatLayer::getEntries() const
{
	return Records::at("exchange.exchange_list");
}

Ref<TableCell> ExchangeFeatLayer::tableCellAtIndex(TableView* table, int index)
{
	const Ref<ExchangeItemData> entry = ExchangeItemData::create(rows_[std::size_t(index)]);
	// Cards and items have layouts of their own whose labels differ only in the prefix, so
	// "txt_card1" and "txt_item1" both hold the name.
	const bool isCard = entry->itemType() == Goods::cardType;
	const std::string label = isCard ? "txt_card" : "txt_item";
	const auto [cell, view] = createRow(*table, isCard ? "card_pnl1" : "item_pnl1");
	UIWidgetUtil::setLabel(view, label + "1", entry->name());
	UIWidgetUtil::setLabelWithComma(view, label + "4", entry->cost(), true);
	// Padded to three digits: 7 left reads "あと007回".
	UIWidgetUtil::setLabel(view, label + "5", format("あと%03d回", entry->limitTimes()));
	if (isCard)
		showCard(view, CardDataZukan(entry->itemId()));
	else
		UIWidgetUtil::setImage(view, "img_item", FileResource::getItemIcon(entry->itemType()));
	// An entry with no exchanges left stays in the list, but its button is disabled.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(view, "btn_select"), entry->limitTimes() > 0);
	return cell;
}

void ExchangeFeatLayer::tableCellTouched(TableView*, TableCell* cell, const RowTouch&)
{
	const Ref<ExchangeItemData> entry = ExchangeItemData::create(rows_[std::size_t(cell->getIndex())]);
	// Kept in the object because the dialog's callback takes no argument.
	chosenID_ = entry->itemId();
	DialogLayer::createYesNo("交換確認", format("%sを%dポイントで交換します", entry->name().c_str(), entry->cost()),
	                         {this, &ExchangeFeatLayer::doExchange}, {})
	    ->show();
}
