// The table of helpers, with the buttons of its page that filter and sort it.
#pragma once

#include "Classes/WithFooterScene/Common/Profile/ForeignPlayerListPartsData.h"
#include "Classes/WithFooterScene/Quest/HelperOrder.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"

class ForeignPlayerList : public LayoutGroup, public TableOwner {
public:
	using SaveType = HelperOrder::SaveType;
	static constexpr int tableTag = 12131834;

	/// `controls` holds "btn_sort", "txt_sort" and the filters "btn_sort_a1" to "btn_sort_a5".
	static Ref<ForeignPlayerList> create(Size size, Point position, Widget* controls, SaveType type);
	using LayoutGroup::init;
	bool init(Size size, Point position, Widget* controls, SaveType type);

	/// They show from the next `setSort` on, or when the list enters.
	void addParts(Ref<ForeignPlayerListPartsData> parts) { parts_.push_back(std::move(parts)); }
	void clearParts();
	const std::vector<Ref<ForeignPlayerListPartsData>>& getParts() const { return parts_; }

	/// One of HelperOrder::Sort.
	void setSort(int sort);
	virtual void setSort(int sort, std::string_view name);
	virtual void updateLayer();
	/// Of a row that is on the screen; else null.
	LayoutGroup* getCellUILayer(int row) const;

	void onEnter() override;
	void onExit() override;

	int numberOfCellsInTableView(TableView*) override { return rowTemplate_ ? int(shown_.size()) : 0; }
	Size cellSizeForTable(TableView*) override { return {624, 166}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

protected:
	virtual void onSort();
	virtual void setDispItem();

private:
	void onFilter(Widget* button);
	void onSortChosen(Dictionary* choice);

	std::vector<Ref<ForeignPlayerListPartsData>> parts_;
	std::vector<int> shown_;
	HelperOrder order_;
	std::optional<SaveType> saveType_; // none in the first tutorial, which keeps nothing
	Ref<Array> sortNames_;
	std::int64_t now_ = 0;

	Ref<Widget> rowTemplate_;
	Weak<TableView> table_;
	Weak<Widget> controls_;
	Weak<Node> sortDialog_;
};
