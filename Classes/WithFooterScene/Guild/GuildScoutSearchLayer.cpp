/*
 * Runs three tabs over one table: players already scouted, recommended ones, and a search by name.
 * The scene's current page id is the only record of the tab, and getTab() derives it each time;
 * isSearchForm_ adds whether the form or a list is showing. Tabs with a list fetch it first, then
 * set the page id and call show(), which refills users_ from the data pool and switches the
 * panels. The page id must be set before show(), because the list and the highlighted tab are
 * chosen by it.
 */
#include "Classes/WithFooterScene/Guild/GuildScoutSearchLayer.h"

#include "Classes/WithFooterScene/Common/KeptPlace.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"

// By tab.
static constexpr const char* tabButtons[] = {"btn_tab_invite1", "btn_tab_invite2", "btn_tab_invite3"};
// These arrays are indexed by Tab, so their order and that of the enum must change together.
static constexpr int tabPages[] = {FooterPageID::guildScouted, FooterPageID::guildScoutRecommended,
                                   FooterPageID::guildScoutSearch};
static constexpr const char* tabLists[] = {"guild_request_scout_list", "player.recommend_list", "pc_list"};

void GuildScoutSearchLayer::onEnterTransitionDidFinish()
{
	SocialPage::onEnterTransitionDidFinish();
	addLayout("5_4_9_invitation_list");
	rowPattern_ = ui::loadPanel("5_4_9_invitation_list/5_4_9_player_parts", "img_foreignplayer_0");
	table_ = addTable(this, "scroll_foreignplayer");
	nameBox_ = ui::replaceField(group_, "TextField_name", "こちらからプレイヤー名を入力", "img_input_pnl");
	ui::bindChoices(group_, tabButtons, {this, &Self::onTab});
	ui::bindChoices(group_, social::unitFilterButtons, {this, &Self::onFilter});
	ui::setTap(group_, "btn_search1", {this, &Self::onSearch});
	UIWidgetUtil::setLabel(group_, "txt_empty", "勧誘中のプレイヤーはいません");
	UIWidgetUtil::setLabel(
	    group_, "txt_info1",
	    "検索したい＜プレイヤー名＞を\n入力してください。戦友と共に、\n一緒のギルドで戦いましょう！");
	// Opened on the search tab, the page starts with the form. On the others it lists what the
	// pool already holds, without a request.
	show(getTab() == search);

	const QVDataPool& pool = dataPool();
	Widget* const header = showHeader(HeaderPanel::guildScouting, FooterPageID::guildTop);
	UIWidgetUtil::setLabel(header, "txt_number_2", pool.getInt("guild.member_num"));
	UIWidgetUtil::setLabel(header, "txt_number_3", format("/%d", pool.getInt("guild.member_max")));
	// Back goes through onBack, because leaving the search results is a step within this page.
	getHeader().backButtonCallback = {this, &Self::onBack};
}

GuildScoutSearchLayer::Tab GuildScoutSearchLayer::getTab() const
{
	const int page = getWithFooterSceneNowPageID();
	// A page id that is neither of the first two counts as the search tab.
	return page == tabPages[scouted] ? scouted : page == tabPages[recommended] ? recommended : search;
}

void GuildScoutSearchLayer::reloadUserList()
{
	// The form has an empty list, so no old rows lie behind it. The empty text depends on the
	// unfiltered list: it stays hidden when only the filter leaves nobody.
	const PlayerRows::Users all = isSearchForm_ ? PlayerRows::Users() : PlayerRows::at(tabLists[getTab()]);
	users_ = PlayerRows::filter(all, filter_);
	table_->reload();
	UIWidgetUtil::setVisible(group_, "txt_empty", !isSearchForm_ && all.empty());
}

/// The search form, or the list of the tab as the data pool has it.
void GuildScoutSearchLayer::show(bool isForm)
{
	isSearchForm_ = isForm;
	reloadUserList();
	// The table stays in the page while the form is up, so it must not take touches then.
	table_->setTouchEnabled(!isForm);
	ui::showChoice(group_, tabButtons, getTab());
	ui::showChoice(group_, social::unitFilterButtons, filter_);
	UIWidgetUtil::setVisible(group_, "img_search", isForm);
	UIWidgetUtil::setVisible(group_, "img_player_list", !isForm);
}

Ref<TableCell> GuildScoutSearchLayer::tableCellAtIndex(TableView* table, int index)
{
	const Size size = cellSizeForTable(table);
	const auto [cell, row] = ui::takeCell(*table, *rowPattern_, {size.width / 2, size.height / 2});
	const GuildUserData& user = *users_[std::size_t(index)];
	PlayerRows::fill(row, user);
	UIWidgetUtil::setVisible(row, "img_relation_1", user.isFriend());
	// The index refers to the filtered users_, which onSelect reads with it.
	ui::setTap(row, "btn_select", {this, &Self::onSelect}, index);
	return cell;
}

void GuildScoutSearchLayer::onTab(Widget* button)
{
	// These two are fetched anew on each tap, with the tab as the request's tag. The search tab
	// needs no data, so it changes at once and shows the form.
	if (button->getTag() == scouted)
		return QVAPIHelper::callGuildListScout({this, &Self::onTabFetched}, {}, scouted);
	if (button->getTag() == recommended)
		return QVAPIHelper::callGuildRecommendedPlayerSearch({this, &Self::onTabFetched}, {}, recommended);
	setWithFooterSceneNowPageID(tabPages[search]);
	show(true);
}

/// Only now does the tab change: a request that fails leaves it with its own list.
void GuildScoutSearchLayer::onTabFetched()
{
	// The tag is the tab that was asked for: 1, for recommended, sets guildScoutRecommended.
	setWithFooterSceneNowPageID(tabPages[ZKNetConnection::getInstance().requestTag]);
	show(false);
}

void GuildScoutSearchLayer::onFilter(Widget* button)
{
	// The filter is kept across the tabs, and choosing one works on the pool's list without a
	// request.
	filter_ = button->getTag();
	show(false);
}

void GuildScoutSearchLayer::onSearch()
{
	// An empty name, or a layout without the field, sends nothing.
	if (nameBox_ && !nameBox_->getText().empty())
		QVAPIHelper::callSearchPc(nameBox_->getText(), {this, &Self::onSearchSuccess}, {}, search);
}

void GuildScoutSearchLayer::onSearchSuccess()
{
	// Without a match the form stays as it is under the message, so the name can be corrected. The
	// list appears only when it has rows.
	if (PlayerRows::at(tabLists[search]).empty())
		DialogLayer::createOkCloseMiddle("該当データなし", "検索の結果、\n該当するデータはありませんでした", {}, {})
		    ->show();
	else
		show(false);
}

void GuildScoutSearchLayer::onSelect(Widget* button)
{
	QVAPIHelper::callGuildMemberDetail(users_[std::size_t(button->getTag())]->playerID(), {this, &Self::onProfile}, {},
	                                   -1);
}

void GuildScoutSearchLayer::onProfile()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::scouting, {this, &Self::onUserDetailLayerEvent});
}

void GuildScoutSearchLayer::onUserDetailLayerEvent(Node*, UserDetailLayerEvent event)
{
	// Of the profile's events, only a cancelled scouting refills this list. The tab and the panels
	// stay, so reloadUserList() is enough and show() is not needed.
	if (event != UserDetailLayerEvent::scoutCancelled)
		return;
	const KeptPlace place(table_.get());
	reloadUserList();
}

void GuildScoutSearchLayer::onBack()
{
	// From the search results back leads to the form; from the form and from the other tabs it
	// leaves the page.
	if (getTab() == search && !isSearchForm_)
		show(true);
	else
		goBack();
}
