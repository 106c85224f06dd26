// The presents that the player has taken.
#pragma once

#include "Classes/WithFooterScene/Rewards/RewardLayerBase.h"
#include "engine/ui/TableView.h"

#include <vector>

// A table with one cell for each logged present and no note below, so an index is valid for
// presents_ as it stands.
class RewardLogLayer : public RewardLayerBase {
public:
	void onEnterTransitionDidFinish() override;

	int numberOfCellsInTableView(TableView*) override { return int(presents_.size()); }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	// A touch changes nothing here; it is just logged.
	void tableCellTouched(TableView*, TableCell* cell, const RowTouch&) override
	{
		LOG_DEBUG("touch %d", cell->getIndex());
	}

private:
	std::vector<Ref<Dictionary>> presents_;
};
