// The list of what points would buy ("exchange.exchange_list"). Nothing leads here, and the server has no request for
// it.
#pragma once

#include "Classes/WithFooterScene/Exchange/ExchangeLayer.h"
#include "engine/ui/TableView.h"

#include <vector>

class ExchangeFeatLayer : public ExchangeLayer {
public:
	void onEnterTransitionDidFinish() override;

	Size cellSizeForTable(TableView*) override { return {620, 132}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void tableCellTouched(TableView* table, TableCell* cell, const RowTouch& touch) override;

private:
	std::vector<Ref<Dictionary>> getEntries() const override;
	void doExchange() { LOG_INFO("doExchange ID:%d", chosenID_); }

	int chosenID_ = 0;
};
