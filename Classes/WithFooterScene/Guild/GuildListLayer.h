// Guilds as cards, each of which leads to its home page: those that a search has found, or that have scouted the
// player.
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "engine/ui/TableView.h"
#include "model/GuildData.h"

class GuildListLayer : public SocialPage, public TableOwner {
public:
	enum ListType { scoutOffers = 0, searchResult = 1, tutorialChoice = 2 };

	explicit GuildListLayer(ListType type) : type_(type) {}
	/// Name, class, members, leader with his face, times and message.
	static void fillCard(Widget* card, const GuildData& guild, std::string_view face);

	void onEnterTransitionDidFinish() override;
	int numberOfCellsInTableView(TableView*) override { return int(guilds_.size()); }
	Size cellSizeForTable(TableView*) override { return {640, 284}; }
	Ref<TableCell> tableCellAtIndex(TableView* table, int index) override;

private:
	void onSelect(Widget* button);
	void onAccept();
	void showAccept();

	const ListType type_;
	std::vector<Ref<GuildData>> guilds_;
	Ref<Widget> cardPattern_;
};
