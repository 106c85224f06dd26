/*
 * Lists players in one of five kinds of list, with a filter and a choice of order. The kind is
 * settled first, because the row pattern, the title and the source in the data pool depend on it.
 * Everything that changes the list then goes through reload(), which takes the users from the
 * pool, filters and sorts them into rows_ and redraws the table, the buttons and the header. Row
 * indexes therefore refer to rows_, not to the list in the pool. Requests are sent only for a
 * player's details and for deleting all applications.
 */
#include "Classes/WithFooterScene/Guild/GuildMemberLayer.h"

#include "Classes/WithFooterScene/Common/KeptPlace.h"
#include "Classes/WithFooterScene/Common/PlayerRows.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/Common/SortDialog.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "Classes/layer/DialogLayer.h"
#include "model/GuildData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

void GuildMemberLayer::onEnterTransitionDidFinish()
{
	SocialPage::onEnterTransitionDidFinish();
	// The log line is also written when there is a parameter but no "list_type" in it; the
	// constructor's type then stays.
	if (getParam() && getParam()->has("list_type"))
		type_ = comController::getDictParamInt(getParam(), "list_type");
	else
		LOG_DEBUG("param NULL");

	addLayout("5_2_2_guild_member_list");
	// Types other than applicants and scouted, even unknown ones, take the members' pattern.
	// showMember fills widgets of that pattern, so its condition in tableCellAtIndex has to match
	// this choice.
	const auto [parts, row] = type_ == applicants ? std::pair("5_4_1", "img_list_541")
	                          : type_ == scouted  ? std::pair("5_4_9", "img_list_549")
	                                              : std::pair("5_2_2", "img_list_522");
	rowPattern_ = ui::loadPanel(format("5_2_2_guild_member_list/%s_guild_member_list_parts", parts), row);
	table_ = addTable(this, "Scroll_member");
	showTitle();
	ui::bindChoices(group_, social::unitFilterButtons, {this, &Self::onFilterButton});
	reload();
}

void GuildMemberLayer::showTitle()
{
	UIWidgetUtil::setVisible(group_, "img_title_541", type_ == applicants);
	UIWidgetUtil::setVisible(group_, "img_title_549", type_ == scouted);
	UIWidgetUtil::setVisible(group_, "img_title_522", type_ != applicants && type_ != scouted);
	UIWidgetUtil::setVisible(group_, "img_tab", !isRanked());
	// Worded for applicants; reload() shows it for no other type.
	UIWidgetUtil::setLabel(group_, "txt_empty", "加入希望のプレイヤーはいません");
	UIWidgetUtil::setVisible(group_, "img_index_522", type_ != applicants);
	ui::setTap(group_, "btn_sort", {this, &Self::onSortChange});
	ui::setTap(group_, "btn_deleat", {this, &Self::onDeleteAll});
}

PlayerRows::Users GuildMemberLayer::getUsers() const
{
	// In the order of GuildMemberListType, as the type is the index: 3 gives
	// "other_guild.member_list". A type from outside, which "list_type" can bring, gives an empty
	// list and not a read past the array.
	static constexpr const char* lists[] = {"guild.member_list", "guild_request_list", "guild_request_scout_list",
	                                        "other_guild.member_list", "player.recommend_list"};
	return type_ >= 0 && type_ < int(std::size(lists)) ? PlayerRows::at(lists[type_]) : PlayerRows::Users();
}

// Sends no request, so whoever calls this after a change relies on the data pool being up to date.
void GuildMemberLayer::reload()
{
	const PlayerRows::Users users = getUsers();
	// Has to be done before the table reloads, since the table asks rows_ for its count and its
	// cells.
	rows_ = order_->sortListV2(PlayerRows::filter(users, filter_));
	table_->reload();
	ui::showChoice(group_, social::unitFilterButtons, filter_);
	UIWidgetUtil::setLabel(group_, "txt_title_guildmember", order_->name);
	// Looks at the unfiltered users: a filter that matches nobody leaves the table blank without
	// claiming that there are no applicants.
	UIWidgetUtil::setVisible(group_, "txt_empty", type_ == applicants && users.empty());
	const Ref<GuildData> guild = GuildData::getCurrent();
	// Also judged by the unfiltered users, because the deletion covers all applications and not
	// just those that the filter lets through.
	UIWidgetUtil::enable(group_->getByName<Button>("btn_deleat"), guild && !guild->isNormal() && !users.empty());

	const QVDataPool& pool = dataPool();
	// Applicants have their own panel whatever the pool's isTenka() says; it only decides between
	// the two panels for the other types.
	const char* const panel = type_ == applicants ? HeaderPanel::guildApplicants
	                          : pool.isTenka()    ? HeaderPanel::guildMembersTenka
	                                              : HeaderPanel::guildMembers;
	const bool isOther = type_ == otherMembers;
	// For another guild the number is the length of its list, before the filter. The pool's
	// "guild.member_num" is used for all other types, so with applicants or scouted players it is
	// not the number of rows.
	UIWidgetUtil::setLabel(showHeader(panel, isOther ? FooterPageID::otherGuildTop : FooterPageID::guildTop),
	                       "txt_number_2", isOther ? int(users.size()) : pool.getInt("guild.member_num"));
}

// --- rows ------------------------------------------------------------------------------------------------------------

Ref<TableCell> GuildMemberLayer::tableCellAtIndex(TableView* table, int index)
{
	const Size size = cellSizeForTable(table);
	const auto [cell, row] = ui::takeCell(*table, *rowPattern_, {size.width / 2, size.height / 2});
	const MemberOrder::Row& member = rows_[std::size_t(index)];
	// The part common to all types; showMember adds the rest.
	PlayerRows::fill(row, *member.user);
	UIWidgetUtil::setLabelWithComma(row, "txt_parameter_2", member.user->seasonUnionPoint(), true);
	UIWidgetUtil::setVisible(row, "img_leader", member.user->isVanguard());
	if (type_ != applicants && type_ != scouted)
		showMember(row, member);
	return cell;
}

/// What only the rows of members and of recommended players have.
void GuildMemberLayer::showMember(Widget* row, const MemberOrder::Row& member) const
{
	// What the three columns hold depends on the chosen order, so a new order changes the captions
	// and the numbers together.
	static constexpr const char* columns[] = {"txt_contribution", "txt_total_atk", "txt_conquest"};
	static constexpr int lowestRank = 20, plainPlate = 4;

	const GuildUserData& user = *member.user;
	social::showFace(row, "img_chara", user.cardID());
	ui::setLine(row, "txt_player_name", user.playerName());
	UIWidgetUtil::setLabel(row, "txt_last_time", user.lastUpdateTimeText());
	for (std::size_t i = 0; i < std::size(columns); ++i) {
		const MemberValue value = order_->columns[i];
		const int number = getUserSortValue(user, value);
		// Luck is a percentage, so 35 becomes "35%"; other values get separators, so 12345 becomes
		// "12,345".
		UIWidgetUtil::setLabel(row, columns[i],
		                       value == MemberValue::luck ? format("%d%%", number) : comController::addComma(number));
		ui::setLine(row, format("txt_index_parameter_%zu", i + 1), getLabel(value));
	}

	// The image below is set for everyone, and a plain member would get the subleader's; hiding it
	// here is what keeps that from showing.
	UIWidgetUtil::setVisible(row, "img_post", isRanked() && (user.isLeader() || user.isSubLeader()));
	UIWidgetUtil::setImage(row, "img_post",
	                       user.isLeader() ? "img_relation_guildleader.png" : "img_relation_subleader.png",
	                       PictureFrom::frame);
	UIWidgetUtil::setVisible(row, "img_rank", isRanked());
	// Ranks 1 to 3 have plates of their own, and all from 4 on share plate 4 with a number on it.
	// Rank 2 takes plate 2 without a number, rank 7 takes plate 4 with "7", and rank 35 takes
	// plate 4 with "20", where the number stops.
	UIWidgetUtil::setImage(row, "img_rank", format("111322_rank_pnl%d.png", std::min(member.rank, plainPlate)),
	                       PictureFrom::frame);
	UIWidgetUtil::setVisible(row, "dgtxt_rank", member.rank >= plainPlate);
	UIWidgetUtil::setAtlasLabel(row, "dgtxt_rank", std::to_string(std::min(member.rank, lowestRank)));
}

void GuildMemberLayer::tableCellTouched(TableView*, TableCell* cell, const RowTouch&)
{
	// The details are fetched before the profile opens, in onMemberDetailSuccess.
	QVAPIHelper::callGuildMemberDetail(rows_[std::size_t(cell->getIndex())].user->playerID(),
	                                   {this, &Self::onMemberDetailSuccess}, {}, -1);
	ui::playTap();
}

// Both kinds of member list open the same kind of profile. The other types are passed on as
// numbers, so renumbering them would open a different kind.
void GuildMemberLayer::onMemberDetailSuccess()
{
	// The other types of list are the profile's kinds.
	GuildUserDetailLayer::show(isRanked() ? GuildUserDetailLayer::member : type_,
	                           {this, &Self::onUserDetailLayerEvent});
}

void GuildMemberLayer::onUserDetailLayerEvent(Node*, UserDetailLayerEvent event)
{
	using enum UserDetailLayerEvent;
	// The events after which the list or a shown post can differ. Any other leaves the table
	// untouched.
	static constexpr UserDetailLayerEvent changes[] = {expelled,      subLeaderAppointed, subLeaderDismissed,
	                                                   leaderChanged, scoutCancelled,     applicantAnswered};
	if (std::ranges::find(changes, event) == std::end(changes))
		return;
	// Made before the reload and named, so that it lives until the function ends, after the table
	// has been rebuilt.
	const KeptPlace place(table_.get());
	reload();
}

// --- filter and order ------------------------------------------------------------------------------------------------

void GuildMemberLayer::onFilterButton(Widget* button)
{
	filter_ = button->getTag();
	reload();
}

void GuildMemberLayer::onSortChange()
{
	// order_ points into the list from getAll(), which is why the subtraction gives its index.
	LOG_DEBUG("onSortChange currentSortType=%d", int(order_ - MemberOrder::getAll().data()));
	ui::playTap();
	// One dialog at a time. The reference is weak, so a dialog that has gone by itself does not
	// block the next.
	if (sortPicker_)
		return;
	const Ref<Array> names = Array::create();
	for (const MemberOrder& order : MemberOrder::getAll())
		names->append(Text::create(order.name));
	const Ref<SortDialog> picker = SortDialog::create(names, {this, &Self::popup_sort_ok});
	ui::addToScene(picker);
	// The scene holds the dialog from here on; the member only observes it.
	sortPicker_ = picker.get();
}

/// A name that is none of the orders' changes nothing.
void GuildMemberLayer::setSortKey(std::string_view name)
{
	// The dialog reports a name and not an index, so the names of the orders have to differ. With
	// two alike, the later one would win.
	for (const MemberOrder& order : MemberOrder::getAll())
		if (name == order.name)
			order_ = &order;
}

void GuildMemberLayer::popup_sort_ok(Dictionary* choice)
{
	if (!sortPicker_)
		return;
	setSortKey(Records::getText(choice, "name"));
	// The member is cleared as the dialog closes, so a second confirmation stops at the check
	// above and the sort button works again at once.
	std::exchange(sortPicker_, nullptr)->closePopup(-1);
	reload();
}

// --- applicants ------------------------------------------------------------------------------------------------------

void GuildMemberLayer::onDeleteAll()
{
	// Only "yes" has a callback; "no" just closes the dialog.
	DialogLayer::createYesNoSwapMiddle("申請一括削除確認", "現在保留中の申請全てを削除しますか？",
	                                   {this, &Self::onDeleteAllYes}, {})
	    ->show();
}

void GuildMemberLayer::onDeleteAllYes()
{
	QVAPIHelper::callGuildRemoveAllRequest({this, &Self::onDeleteAllSuccess}, {}, -1);
}

void GuildMemberLayer::onDeleteAllSuccess()
{
	DialogLayer::createOK("申請一括削除完了", "現在保留中の申請全てを削除しました。")->show();
	// If the pool's list is now empty, this shows the empty text and disables the delete button.
	reload();
}
