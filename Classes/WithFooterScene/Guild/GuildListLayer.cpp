/*
 * Lists guilds as cards, either those that offer to scout the player or those in "guild_list", and
 * opens the one that is tapped. The records become guilds_ when the page opens, and the table
 * fills a copy of cardPattern_ from them for each index. type_ decides the source, the layout and
 * the page that a tap leads to. The page also has a button that switches whether the player
 * accepts scouts.
 */
#include "Classes/WithFooterScene/Guild/GuildListLayer.h"

#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"

static bool acceptsScouts()
{
	return dataPool().getInt("pc.scout_flag") == 1;
}

void GuildListLayer::onEnterTransitionDidFinish()
{
	SocialPage::onEnterTransitionDidFinish();
	LOG_DEBUG("GuildListLayer type=%d", int(type_));
	// Appends without clearing, so this is meant to run once for each page. The list and the card
	// pattern must be ready before the table, whose cells read both.
	for (Dictionary* const record : Records::at(type_ == scoutOffers ? "scouting_guilds" : "guild_list"))
		guilds_.push_back(GuildData::create(record, true));

	addLayout(type_ == scoutOffers ? "11_13_1_5_invitation_list" : "11_13_1_5_invitation_list/11_14_2_guild_list");
	cardPattern_ = ui::loadPanel("11_13_1_5_invitation_list/guild_pnl1", "img_guild_pnl1");
	addTable(this, "scroll_list");
	UIWidgetUtil::setLabel(group_, "txt_empty", "該当ギルドはありません");
	UIWidgetUtil::setVisible(group_, "txt_empty", guilds_.empty());
	ui::setTap(group_, "btn_accept", {this, &GuildListLayer::onAccept});
	showAccept();

	const int before = getWithFooterSceneBeforePageID();
	LOG_DEBUG("before %d,now %d", before, getWithFooterSceneNowPageID());
	// After a search the header is given the search page that the player came from, in place of
	// the menu.
	if (before == FooterPageID::guildSearch || before == FooterPageID::guildDetailSearch)
		ui::setVisible(showHeader(HeaderPanel::guildSearch, before), {"btn_change1", "btn_change2"}, false);
	else
		showHeader(HeaderPanel::guildList, FooterPageID::menu);
}

// Takes the name of the face widget as a parameter and uses no table, so a card with the same text
// widgets but another face can be filled too.
void GuildListLayer::fillCard(Widget* card, const GuildData& guild, std::string_view face)
{
	ui::setLine(card, "txt_guild_1", guild.name());
	ui::setLine(card, "txt_guild_2", guild.levelDisplayName());
	ui::setLine(card, "txt_guild_3", guild.memberCountText());
	ui::setLine(card, "txt_guild_4", guild.leaderName());
	UIWidgetUtil::setLabel(card, "txt_time_1", GuildData::battleJoinString(guild.battleJoin1()));
	UIWidgetUtil::setLabel(card, "txt_time_2", GuildData::battleJoinString(guild.battleJoin2()));
	ui::setParagraph(card, "txt_message", guild.message());
	social::showFace(card, face, guild.getLeaderCardID());
}

Ref<TableCell> GuildListLayer::tableCellAtIndex(TableView* table, int index)
{
	const Size size = cellSizeForTable(table);
	const auto [cell, card] = ui::takeCell(*table, *cardPattern_, {size.width / 2, size.height - 2});
	fillCard(card, *guilds_[std::size_t(index)], "img_busho_thumb");
	// The button's tag carries the index into guilds_, which onSelect reads back; the order of
	// guilds_ must therefore not change while the table is shown.
	ui::setTap(card, "btn_select", {this, &GuildListLayer::onSelect}, index);
	return cell;
}

void GuildListLayer::onSelect(Widget* button)
{
	const GuildData& guild = *guilds_[std::size_t(button->getTag())];
	int page = FooterPageID::otherGuildTop;
	// In the tutorial an entry can stand for founding a guild instead of joining one, and then
	// leads to the founding page.
	if (type_ == tutorialChoice)
		page = guild.isMyGuildCreate() ? FooterPageID::tutorialFounding : FooterPageID::tutorialGuildTop;
	QVAPIHelper::callShowGuild(guild.guildID(), thenOpenPage(), {}, page);
}

void GuildListLayer::onAccept()
{
	// Sends the opposite of the present state. The button is not changed here: showAccept is the
	// callback and reads the flag anew.
	QVAPIHelper::callGuildUserSetting(acceptsScouts() ? 0 : 1, {this, &GuildListLayer::showAccept}, {}, -1);
}

void GuildListLayer::showAccept()
{
	// A layout without this button is left as it is.
	if (auto* const button = group_->getByName<Button>("btn_accept"))
		button->setNormalPicture(acceptsScouts() ? "111315_btn_accept1_def.png" : "111315_btn_accept2_def.png",
		                         PictureFrom::frame);
}
