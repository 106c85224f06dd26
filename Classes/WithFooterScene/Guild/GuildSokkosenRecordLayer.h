// The guild's record in the guild war: how often it has placed, and its past battles. The opener has asked for it
// (QVAPIHelper::callGuildUnionLog).
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "engine/ui/TableView.h"

class GuildSokkosenRecordLayer : public SocialPage, public TableOwner {
public:
	void onEnterTransitionDidFinish() override;
	int numberOfCellsInTableView(TableView*) override { return int(battles_.size()); }
	Size cellSizeForTable(TableView*) override { return {532, 70}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

private:
	std::vector<Ref<Dictionary>> battles_; // newest first
	Ref<Widget> rowPattern_;
};
