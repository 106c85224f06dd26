// The frame of the exchanges: tabs for the shops, a list of ten entries a page, and the bar of pages. As it stands the
// shops are those of "medal_shop_list", each with a medal of its own.
//
// Parameter: "shop_id", the shop that is shown.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widget.h"
#include "model/ItemData.h"

#include <vector>

class CardData;

class ExchangeLayer : public FooterSceneMainLayerBase, public TableOwner {
public:
	void setParam(Dictionary* param) override;

	int numberOfCellsInTableView(TableView*) override { return int(rows_.size()); }

protected:
	/// What the shop takes.
	struct Currency {
		Ref<ItemData> item = ItemData::create(nullptr);
		int itemID = 0;
		std::int64_t begin = 0, end = 0; // of the shop's period
	};

	/// The folder of the page's layouts, which is the name of the first one too.
	virtual std::string getFolder() const { return "11_8_1_item_exchange"; }
	virtual std::string getPageBarLayout() const { return "11_8_1_page"; }
	/// Binds the tabs, and finds the shop that is shown and its currency.
	virtual void initShops();
	/// Fetches the shop whose tab has been pressed.
	virtual void requestShop();
	/// The whole list of the shop.
	virtual std::vector<Ref<Dictionary>> getEntries() const = 0;
	/// Writes into an entry of the page that is shown what the server leaves to the client.
	virtual void completeEntry(Dictionary&) const {}
	/// After another page of the list has been chosen.
	virtual void reload();

	/// Layouts, shops, the first page of the list and the bar.
	void initFrame();
	void initTable(const Rect& place, int z = 0);
	/// The shop that is shown has its tab selected; the others answer taps.
	void initTab(int index, int shopID);
	void readCurrency(const Dictionary* shop);
	/// Shows the page anew with the shop whose tab has been pressed.
	void callExchangeListSuccess();

	struct Row {
		Ref<TableCell> cell;
		Ref<Widget> view;
	};
	/// A cell with a new copy of a layout of the page.
	Row createRow(TableView& table, std::string_view layout);
	static void showCard(const Widget* view, const CardData& card);

	Ref<LayoutGroup> group_;
	std::vector<Ref<Dictionary>> rows_; // of the page that is shown
	int shopID_ = 0;
	Currency currency_;
	Weak<TableView> table_;

private:
	void pushTab(Widget* tab);
	void pushPageButton(int page);
	/// Answers the number of pages.
	int reloadList();

	int page_ = 1;
	int wantedShopID_ = 0;
};
