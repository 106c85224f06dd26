// Where a guild looks for players to scout: those it has asked already, those whom the server recommends, and a search
// by name. Each tab is a page id, which the page takes on without being built anew.
#pragma once

#include "Classes/WithFooterScene/Common/PlayerRows.h"
#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"

enum class UserDetailLayerEvent;

class GuildScoutSearchLayer : public SocialPage, public TableOwner {
public:
	void onEnterTransitionDidFinish() override;
	int numberOfCellsInTableView(TableView*) override { return int(users_.size()); }
	Size cellSizeForTable(TableView*) override { return {640, 167}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

private:
	using Self = GuildScoutSearchLayer;
	enum Tab { scouted, recommended, search };

	Tab getTab() const;
	void reloadUserList();
	void show(bool isForm);

	void onTab(Widget* button);
	void onTabFetched();
	void onFilter(Widget* button);
	void onSearch();
	void onSearchSuccess();
	void onSelect(Widget* button);
	void onProfile();
	void onUserDetailLayerEvent(Node* profile, UserDetailLayerEvent event);
	void onBack();

	PlayerRows::Users users_;
	int filter_ = 0;
	bool isSearchForm_ = false;
	Ref<Widget> rowPattern_;
	Ref<TableView> table_;
	Ref<EditBox> nameBox_;
};
