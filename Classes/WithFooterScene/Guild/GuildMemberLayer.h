// A list of players around a guild: its members, ranked; or those who have applied, were scouted or are recommended.
// The opener has fetched them. The parameter "list_type" replaces the constructor's.
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "Classes/WithFooterScene/Guild/MemberOrder.h"
#include "engine/ui/TableView.h"

class kamostudioBasePopup;
enum class UserDetailLayerEvent;

class GuildMemberLayer : public SocialPage, public TableOwner {
public:
	enum GuildMemberListType { ownMembers = 0, applicants = 1, scouted = 2, otherMembers = 3, recommended = 4 };

	explicit GuildMemberLayer(int type) : type_(type) {}
	/// From the data pool.
	void reload();

	void onEnterTransitionDidFinish() override;
	int numberOfCellsInTableView(TableView*) override { return int(rows_.size()); }
	Size cellSizeForTable(TableView*) override { return {640, 160}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;
	void tableCellTouched(TableView* table, TableCell* cell, const RowTouch& touch) override;

private:
	using Self = GuildMemberLayer;

	bool isRanked() const { return type_ == ownMembers || type_ == otherMembers; }
	std::vector<Ref<GuildUserData>> getUsers() const;
	void showTitle();
	void showMember(Widget* row, const MemberOrder::Row& member) const;

	void onMemberDetailSuccess();
	void onUserDetailLayerEvent(Node* profile, UserDetailLayerEvent event);
	void onFilterButton(Widget* button);
	void onSortChange();
	void setSortKey(std::string_view name);
	void popup_sort_ok(Dictionary* choice);
	void onDeleteAll();
	void onDeleteAllYes();
	void onDeleteAllSuccess();

	int type_;
	int filter_ = 0;
	const MemberOrder* order_ = &MemberOrder::getAll().front();
	std::vector<MemberOrder::Row> rows_;
	Ref<Widget> rowPattern_;
	Ref<TableView> table_;
	Weak<kamostudioBasePopup> sortPicker_;
};
