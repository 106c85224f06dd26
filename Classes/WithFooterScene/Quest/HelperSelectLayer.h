// For developers: a plain list of helpers, whose choice sets up a battle from the test data instead of the server's.
// No button leads here.
#pragma once

#include "Classes/BattleModeCode.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "util/AppUtil.h"

class HelperSelectLayer : public FooterSceneMainLayerBase, public TableOwner {
public:
	bool init() override;
	void setParam(Dictionary* param) override;
	void onEnterTransitionDidFinish() override;

	int numberOfCellsInTableView(TableView*) override { return rowTemplate_ ? int(helpers_.size()) : 0; }
	Size cellSizeForTable(TableView*) override { return {640, 158}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void tableCellTouched(TableView*, TableCell* cell, const RowTouch&) override;

private:
	/// The codes of SortSelectPopupLayer.
	static constexpr int allAttributes = 100, byAttack = 200;

	void makeRows();
	void onChooser(Widget* button);
	void onChosen(Widget* button);
	void onSelect(Widget* button);
	void onProfile();
	void onStart();
	void onClose();
	void removePopup();

	Ref<LayoutGroup> layout_;
	Ref<Widget> rowTemplate_;
	Weak<TableView> table_;
	Weak<Node> popup_;
	AppUtil::Records helpers_;
	int filter_ = allAttributes, sort_ = byAttack;
	BattleModeCode battleMode_ = BattleModeCode::none;
};
