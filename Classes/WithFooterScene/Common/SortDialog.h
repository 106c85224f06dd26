// The popup in which a list's order is chosen: named buttons, two in a row. It stays open after a choice; its owner
// closes it.
//
//     dialog_ = SortDialog::create(names, {this, &List::onSort});
//     Stage::get().getRunningScene()->addChild(dialog_);
//
//     void List::onSort(Dictionary* choice)   // "index" and "name"; null when the player only closed it
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/ui/TableView.h"

class SortDialog : public kamostudioBasePopup, public TableOwner {
public:
	using Pressed = Callback<Dictionary*>;

	/// The names are Texts. A count of −1 shows all of them.
	static Ref<SortDialog> create(const Array* names, Pressed pressed, int shownCount = -1);
	using kamostudioBasePopup::init;
	bool init(const Array* names, Pressed pressed, int shownCount);

	void setPressedCallbackFunc(Pressed pressed) { pressed_ = pressed; }

	int numberOfCellsInTableView(TableView*) override;
	Size cellSizeForTable(TableView*) override;
	Ref<TableCell> tableCellAtIndex(TableView* table, int row) override;

	void keyBackClicked() override;

protected:
	virtual void setButtonNames(const Array* names);
	/// The button's tag is its place.
	virtual void onSelect(Widget* button);
	void report(int place, int index);

	std::vector<std::string> names_;

private:
	void initLayer();
	int getButtonCount() const;
	void onClose();

	Pressed pressed_;
	Ref<Widget> rowTemplate_;
	int shownCount_ = -1;
};
