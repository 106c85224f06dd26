// The popup with one plate for each of the player's decks. It only tells its owner which one was tapped; he removes it.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"
#include "util/Game.h"

class DeckListLayer : public LayoutGroup, public TableOwner {
public:
	using Answer = Callback<DeckListLayer*>;

	static Ref<DeckListLayer> create(bool canRename) { return make<DeckListLayer>(canRename); }
	using LayoutGroup::init;
	bool init(bool canRename);

	void setCallbackFunc(Answer close, Answer deckChosen) { close_ = close, deckChosen_ = deckChosen; }
	/// −1 until a plate was tapped.
	int getChangedDeckIndex() const { return changedDeck_; }
	void reloadTable();

	int numberOfCellsInTableView(TableView*) override;
	Size cellSizeForTable(TableView*) override { return {640, 80}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int deck) override;
	void keyBackClicked() override;

private:
	void onOk() { close_(this); }
	void onDeckChange(Widget* plate);
	void onDeckRename(Widget* button);
	void onDeckRenameOk();

	Answer close_, deckChosen_;
	Ref<Widget> plateTemplate_;
	Weak<TableView> table_;
	int changedDeck_ = -1;
	bool canRename_ = true;
};
