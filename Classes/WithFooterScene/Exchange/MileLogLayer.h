// The whole log of the miles.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widget.h"

#include <vector>

// Owns the table's data and answers its questions: lines_ sets the number of cells, each 640 by
// 90, and tableCellAtIndex makes them with the help of sample_.
class MileLogLayer : public FooterSceneMainLayerBase, public TableOwner {
public:
	void onEnterTransitionDidFinish() override;

	int numberOfCellsInTableView(TableView*) override { return int(lines_.size()); }
	Size cellSizeForTable(TableView*) override { return {640, 90}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

private:
	std::vector<Ref<Dictionary>> lines_;
	Ref<Widget> sample_;
};
