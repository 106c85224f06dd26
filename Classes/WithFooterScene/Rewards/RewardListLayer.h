// The present box. A tap on a present takes it; one button takes all.
//
// Parameter: "page_id", the page to go back to.
#pragma once

#include "Classes/WithFooterScene/Rewards/RewardLayerBase.h"
#include "engine/ui/TableView.h"

#include <vector>

class RewardListLayer : public RewardLayerBase {
public:
	void onEnterTransitionDidFinish() override;

	/// Below the presents stands a note on how long they are kept.
	int numberOfCellsInTableView(TableView*) override { return presents_.empty() ? 0 : int(presents_.size()) + 1; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void tableCellTouched(TableView* table, TableCell* cell, const RowTouch& touch) override;

private:
	void initRewardList();
	void reloadTable();
	Ref<TableCell> addCoutionMsg(TableView& table) const;

	void getPresentSuccess();
	void onPresentGetMulti();
	void getPresentMultiSuccess();
	void getPresentError();
	void onDialogOk();

	std::vector<Ref<Dictionary>> presents_;
	bool isReceivingAll_ = false;
};
