// A list of small tests for developers, over the title: a session, background pictures, a notification.
#pragma once

#include "engine/scene/Label.h"
#include "engine/scene/Layer.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

class DebugTestLayer : public Layer, public TableOwner {
public:
	static Ref<DebugTestLayer> create() { return make<DebugTestLayer>(); }
	bool init() override;

	int numberOfCellsInTableView(TableView* table) override;
	Size cellSizeForTable(TableView*) override;
	Ref<TableCell> tableCellAtIndex(TableView* table, int row) override;
	void tableCellTouched(TableView* table, TableCell* cell, const RowTouch& touch) override;

	/// Shows which of the test pictures have arrived.
	void update(float) override;

	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

private:
	struct Entry;
	static const Entry entries[];

	void close() { removeFromParent(); }
	void createSession();
	template <int variant>
	void loadPictures();
	void notify();

	Ref<Label> status_;
};
