// Walks through a tree of values, one container at a time, over the whole screen.
//
//     scene->addChild(DictionaryLogLayer::create(dataPool().getPoolDictionary()));
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Menu.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

class DictionaryLogLayer : public Layer, public TableOwner {
public:
	static Ref<DictionaryLogLayer> create(Dictionary* root) { return make<DictionaryLogLayer>(root); }
	bool init(Dictionary* root);

	/// Rows of the container that is shown. In an array the keys are the places, from 0.
	int getCount() const;
	std::string getKey(int row) const;
	Object* getValue(int row) const;

	/// To the container around it; at the root nothing.
	void onBack();
	void onClose() { removeFromParent(); }

	int numberOfCellsInTableView(TableView*) override { return getCount(); }
	Size cellSizeForTable(TableView*) override;
	Ref<TableCell> tableCellAtIndex(TableView* table, int row) override;
	void tableCellTouched(TableView* table, TableCell* cell, const RowTouch& touch) override;

	void onEnter() override;
	bool touchBegan(Touch&) override { return true; }

private:
	void enter(Ref<Object> container);
	void show();

	std::vector<Ref<Object>> path_; // from the root to what is shown
	Ref<Array> keys_;               // of what is shown, when it is a dictionary
	Ref<TableView> table_;
	Ref<Menu> menu_;
};
