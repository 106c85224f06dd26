/*
 * Runs a shop's list page by page for subclasses that supply the entries and draw the rows.
 * initFrame loads the layout, settles the shop and its currency and cuts out the first rows;
 * initTable has to follow, since it hangs the table into group_. Choosing another page only
 * refills rows_ and reloads the table. Choosing another shop sends a request, and its success
 * opens the page anew with "shop_id", which setParam reads.
 */
#include "Classes/WithFooterScene/Exchange/ExchangeLayer.h"

#include "Classes/WithFooterScene/Common/Cards/CardWidgets.h"
#include "Classes/WithFooterScene/Exchange/ExchangePageBar.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "model/CardData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

#include <algorithm>

static constexpr int tabTag = 300; // plus the shop's id

void ExchangeLayer::setParam(Dictionary* param)
{
	FooterSceneMainLayerBase::setParam(param);
	// Without the parameter shopID_ keeps its value, and the initial 0 makes initShops take the
	// first shop.
	if (param && param->has("shop_id"))
		shopID_ = intOf(param->get("shop_id"));
}

void ExchangeLayer::initFrame()
{
	group_ = ui::addLayout(*this, getFolder());
	UIWidgetUtil::setVisible(group_, "img_tab", true);
	initShops();
	const Ref<ExchangePageBar> bar =
	    ExchangePageBar::create(getFolder() + "/" + getPageBarLayout(), {this, &ExchangeLayer::pushPageButton});
	// reloadList does two jobs here: it fills rows_ and tells the bar how many pages to offer.
	bar->setPageButton(page_, reloadList());
	addChild(bar, 1);
}

void ExchangeLayer::initTable(const Rect& place, int z)
{
	static constexpr int tableTag = 123;

	const Ref<TableView> table = TableView::create(this, place.getSize());
	table->setPosition(place.getOrigin());
	table->setTopDown(true);
	table->setTouchPriority(touchOrder::onPage);
	group_->addChild(table, z, tableTag);
	table_ = table;
}

// --- shops -----------------------------------------------------------------------------------------------------------

void ExchangeLayer::initShops()
{
	static constexpr int tabs = 3;

	const std::vector<Ref<Dictionary>> shops = Records::at("medal_shop_list");
	if (shops.empty())
		LOG_INFO("no shop list");
	for (int i = 0; i < tabs; ++i) {
		// Tabs without a shop are hidden; a fourth shop or later ones get no tab.
		if (i >= int(shops.size())) {
			UIWidgetUtil::setVisible(group_, format("btn_exchange_%d", i), false);
			continue;
		}
		const Dictionary* const shop = shops[std::size_t(i)];
		const int id = intOf(shop->get("ID"));
		// With shopID_ at 0 the first shop claims it, and the later ones no longer match. Shops 5
		// and 8 thus show 5 and leave 8 to be tapped. This has to precede initTab, which compares
		// with shopID_.
		if (shopID_ == 0 || shopID_ == id) {
			shopID_ = id;
			readCurrency(shop);
		}
		initTab(i, id);
	}
}

void ExchangeLayer::initTab(int index, int shopID)
{
	const std::string name = format("btn_exchange_%d", index);
	if (shopID == shopID_)
		UIWidgetUtil::selected(UIWidgetUtil::getButtonWidget(group_, name));
	else
		UIWidgetUtil::setButtonSelector(group_, name, {this, &ExchangeLayer::pushTab}, tabTag + shopID);
}

void ExchangeLayer::readCurrency(const Dictionary* shop)
{
	const int itemID = comController::getDictParamInt(shop, "need_item_id");
	currency_ = {ItemData::createHaveItemData(itemID), itemID, comController::getDictParamLongLongInt(shop, "begin"),
	             comController::getDictParamLongLongInt(shop, "end")};
}

void ExchangeLayer::pushTab(Widget* tab)
{
	// Undoes the sum in initTab: tag 305 stands for shop 5. The wish is kept apart from shopID_,
	// which goes on naming the shop that is shown.
	wantedShopID_ = tab->getTag() - tabTag;
	requestShop();
}

void ExchangeLayer::requestShop()
{
	QVAPIHelper::callExchangePrizeList(wantedShopID_, {this, &ExchangeLayer::callExchangeListSuccess}, {}, -1);
}

void ExchangeLayer::callExchangeListSuccess()
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("shop_id", wantedShopID_);
	// The mile exchange returns to itself; from any other page the medal exchange is opened.
	setFooterPage(getWithFooterSceneNowPageID() == FooterPageID::mileExchange ? FooterPageID::mileExchange
	                                                                          : FooterPageID::medalExchange,
	              param);
}

// --- the list --------------------------------------------------------------------------------------------------------

void ExchangeLayer::pushPageButton(int page)
{
	page_ = page;
	reload();
}

int ExchangeLayer::reloadList()
{
	static constexpr int pageLength = 10;

	const std::vector<Ref<Dictionary>> entries = getEntries();
	const int count = int(entries.size());
	// Pages count from 1. With 23 entries page 3 takes those from 20 up to 23, and a page beyond
	// the end comes out empty instead of running past the list.
	rows_.assign(entries.begin() + std::min((page_ - 1) * pageLength, count),
	             entries.begin() + std::min(page_ * pageLength, count));
	// completeEntry writes into the entry itself, not into a copy, so an override may meet an
	// entry that it has already completed.
	for (const Ref<Dictionary>& row : rows_)
		completeEntry(*row);
	// Rounded up: 23 entries make 3 pages, 20 make 2 and none make 0.
	return (count + pageLength - 1) / pageLength;
}

void ExchangeLayer::reload()
{
	// The rows come first, because the table asks for their number and contents when it reloads.
	reloadList();
	table_->reload();
}

ExchangeLayer::Row ExchangeLayer::createRow(TableView& table, std::string_view layout)
{
	Row row{table.takeSpareCell(), ui::load(getFolder() + "/" + std::string(layout))};
	// A spare cell may be missing, as when the table is first filled; then a new one is made. A
	// reused one still holds its former row, which has to go before the new view is added.
	if (!row.cell)
		row.cell = TableCell::create();
	row.cell->removeAllChildren();
	row.view->setPosition(table.getViewSize().width / 2, cellSizeForTable(&table).height);
	row.cell->addChild(row.view);
	return row;
}

void ExchangeLayer::showCard(const Widget* view, const CardData& card)
{
	CardWidgets::setFace(view, "img_card_thumb", card);
	CardWidgets::setMarks(view, card);
}
