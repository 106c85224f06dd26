// What the popups for action points and battle points share: a list of the means to get them back, gems first and then
// items. The server does the recovery; the popup tells the result, calls its opener and goes.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

class PointRecoveryLayer : public Layer, public TableOwner {
public:
	/// After a recovery, with the popup.
	using Done = Callback<Node*>;

	virtual void updateLayer();

	void keyBackClicked() override;

	int numberOfCellsInTableView(TableView*) override { return rowTemplate_ ? int(items_.size()) : 0; }
	Size cellSizeForTable(TableView*) override { return {540, 170}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

protected:
	struct ShopItem {
		static constexpr int gem = 7;

		/// An item with its texts and the number that the player has; one is spent at a time.
		static ShopItem ofItem(int item, int effect = 0);
		static ShopItem ofGems(int price, std::string explanation);
		bool isPaid() const { return itemID == gem; }

		int itemID = 0, shopItemID = 0;
		std::string icon, name, unit, explanation;
		int spend = 1, effect = 0, owned = 0;
	};

	/// `layout` is the folder and the name of the layout; the row's has "_parts" after it.
	void initLayer(const std::string& layout, std::vector<ShopItem> items, Done done);
	/// A row was pressed. No other can be until `becomeReady`.
	virtual void choose(const ShopItem& item) = 0;
	void becomeReady() { isReady_ = true; }
	/// Its OK ends the popup.
	void showResult(std::string_view title, std::string_view message);

	Ref<LayoutGroup> layout_;

private:
	void onSelectParts(Widget* button);
	void onResultOK();
	void onClose();

	std::vector<ShopItem> items_;
	Ref<Widget> rowTemplate_;
	Weak<TableView> table_;
	Done done_;
	bool isReady_ = true;
};
