// What the guild's members have done lately. The player cheers those who fight, and blesses those who have drawn a good
// card.
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "engine/ui/TableView.h"

#include <set>

class GuildLogDetailLayer : public SocialPage, public TableOwner {
public:
	void onEnterTransitionDidFinish() override;
	/// Keeps the chat running, in which cheers are told.
	void update(float seconds) override;

	int numberOfCellsInTableView(TableView*) override { return int(entries_.size()); }
	Size tableCellSizeForIndex(TableView* table, int index) override;
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

private:
	using Self = GuildLogDetailLayer;

	const Dictionary* getEntry(int index) const { return entries_[std::size_t(index)]; }
	void showEntry(Widget* plate, int index);
	void showReport(Widget* plate, int index);
	void showName(Widget* plate, const char* label, int index);

	void onName(Widget* label);
	void onProfile();
	void onCheer(Widget* button);
	void onHttpSuccessCheer();
	void onCheerDialogClosed();
	void onSplendid(Widget* button);
	void onHttpAppareSuccess();

	std::vector<Ref<Dictionary>> entries_; // from the top
	std::set<int> blessed_;                // reports
	std::string cheeredName_;
	Ref<Widget> rowPattern_;
	Ref<TableView> table_;
};
