// A bare list that holds the place of a page for the sum of all logins. Nothing leads here.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/TableView.h"

class TotalLoginBonusLayer : public FooterSceneMainLayerBase, public TableOwner {
public:
	void onEnterTransitionDidFinish() override;

	int numberOfCellsInTableView(TableView*) override { return 10; }
	Size cellSizeForTable(TableView*) override { return {640, 110}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void tableCellTouched(TableView*, TableCell* cell, const RowTouch&) override
	{
		LOG_INFO("touch %d", cell->getIndex());
	}

private:
	void onLoginBonusButton() { setFooterPage(FooterPageID::loginBonus); }
};
