// Players as rows that open their profiles. The page's id says which: the comrades, those whom the server recommends,
// or who was found by name or by invitation code.
#pragma once

#include "Classes/WithFooterScene/Common/PlayerRows.h"
#include "Classes/WithFooterScene/Friend/FriendBaseLayer.h"
#include "engine/ui/TableView.h"

enum class UserDetailLayerEvent;

class FriendListLayer : public FriendBaseLayer, public TableOwner {
public:
	void onEnterTransitionDidFinish() override;
	int numberOfCellsInTableView(TableView*) override { return int(users_.size()); }
	Size cellSizeForTable(TableView*) override { return {640, 286}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

private:
	PlayerRows::Users getUsers() const;
	void reload();
	void changeTab(Widget* button);
	void selectFriend(Widget* button);
	void onUserDetailSuccess();
	void onUserDetailLayerEvent(Node* profile, UserDetailLayerEvent event);

	PlayerRows::Users users_;
	int filter_ = 0;
	Ref<Widget> rowPattern_;
	Ref<TableView> table_;
};
