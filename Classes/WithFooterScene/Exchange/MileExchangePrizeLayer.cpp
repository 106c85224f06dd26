/*
 * Supplies the miles' side of an exchange: lists, prices, balance, limits and the request. Rows,
 * touches, dialogs and the lock against a second exchange are inherited from ExchangePrizeLayer,
 * which calls these overrides. shopID_ decides which list and info panel are used and whether
 * buying is allowed.
 */
#include "Classes/WithFooterScene/Exchange/MileExchangePrizeLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/ExchangeMileData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

void MileExchangePrizeLayer::initPage()
{
	for (const char* const mark : {"img_page", "img_pnl_dummy1", "img_pnl_dummy2"})
		ui::take(group_, mark);
	const Widget* const info = group_->getByName(getInfoPanel());
	// The info panel takes its height from the table: one of 60 leaves 600 of the 660. Without a
	// panel the table gets all of it.
	initTable({0, 170, 640, 660 - (info ? info->getSize().height : 0)});
	showHeader(HeaderPanel::mileExchange, FooterPageID::mileTop);
}

std::vector<Ref<Dictionary>> MileExchangePrizeLayer::getEntries() const
{
	return Records::at(shopID_ == platinumShop ? "exchange_mile.platinum_list" : "exchange_mile.list");
}

ExchangePrizeLayer::Prize MileExchangePrizeLayer::getPrize(Dictionary* entry) const
{
	const Ref<ExchangeMileData> data = ExchangeMileData::create(entry);
	return {data, data->point_num(), data->exchange_limit_view()};
}

int MileExchangePrizeLayer::getOwned() const
{
	return dataPool().getInt("total_mile");
}

bool MileExchangePrizeLayer::isOpen() const
{
	// The platinum list can be viewed at any rank; a false here only disables the buttons and the
	// touches on them.
	return shopID_ != platinumShop || dataPool().getInt("exchange_mile.is_platinum_rank") != 0;
}

std::optional<int> MileExchangePrizeLayer::getTimesLeft(const Prize& prize) const
{
	// No limit means no times in the question. Otherwise a limit of 5 with 2 bought gives 3;
	// double keeps the subtraction from overflowing an int.
	if (prize.data->limitNum() <= 0)
		return {};
	return toInt(double(prize.data->limitNum()) - prize.data->buyCount());
}

void MileExchangePrizeLayer::showCardLimit(const Widget* view, const std::string& text) const
{
	UIWidgetUtil::setLabel(view, "txt_card5", text);
}

void MileExchangePrizeLayer::updateExchangedItem()
{
	for (const std::string_view panel : {"img_pnl_info", "img_pnl_info2"})
		UIWidgetUtil::setVisible(group_, panel, panel == getInfoPanel());
}

void MileExchangePrizeLayer::send(int prizeID, Callback<> onSuccess, Callback<> onError)
{
	QVAPIHelper::callDoExchangeMile(prizeID, onSuccess, onError, -1);
}
