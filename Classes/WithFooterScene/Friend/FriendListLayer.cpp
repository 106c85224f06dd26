/*
 * Shows players as a table for four pages: comrades, recommendations, and those found by name or
 * by code. The page number selects the source in the data pool, and reload filters and sorts it
 * into users_. A row's index in users_ is also the tag of its button, which leads a tap back to
 * the player. A new filter, or a friend added or removed in the profile, runs reload again.
 */
#include "Classes/WithFooterScene/Friend/FriendListLayer.h"

#include "Classes/WithFooterScene/Common/KeptPlace.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "model/MyUserData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

using Self = FriendListLayer;

void FriendListLayer::onEnterTransitionDidFinish()
{
	FriendBaseLayer::onEnterTransitionDidFinish();
	ui::take(group_, "scroll_serch");
	// Row pattern and table must both exist before reload below, which uses table_ at once; the
	// cells are built from the pattern.
	rowPattern_ = ui::loadPanel("11_5_1_friend_list/11_5_1_friend_parts", "11_5_1_friend_parts");
	table_ = addTable(this, "scroll_foreignplayer");
	ui::bindChoices(group_, social::unitFilterButtons, {this, &Self::changeTab});
	reload();
}

/// The player of the last profile, as a row of a list would have him.
static PlayerRows::Users getFoundByCode()
{
	const QVDataPool& pool = dataPool();
	const Dictionary* const profile = pool.getDictionary("other");
	// With no profile the list is empty, and reload then shows txt_empty.
	if (!profile)
		return {};
	// The flat keys that a list row has are added to a copy, so the profile in the pool keeps its
	// own form.
	const Ref<Dictionary> row = profile->copy();
	row->set("player_user_id", pool.get("other.pc.id"));
	row->set("player_name", pool.get("other.pc.name"));
	row->set("player_level", pool.get("other.pc.level"));
	row->set("last_update_time", pool.get("other.last_login_time"));
	const auto cards = Records::at("other.card"); // of oneself all that one has
	// Card number and level must both agree. If the row says card 7 at level 30, a card 7 at level
	// 12 is passed over. When none agrees the first card stands in, and with no cards at all the
	// row's "card" is left untouched.
	const auto isLeader = [&](const Dictionary* card) {
		const auto agree = [&](const char* key, const char* ofRow) {
			return comController::getDictParamInt(card, key) == comController::getDictParamInt(row, ofRow);
		};
		return agree("card_id", "card_id") && agree("lvl", "card_lvl");
	};
	if (const auto leader = std::ranges::find_if(cards, isLeader); leader != cards.end())
		row->set("card", *leader);
	else if (!cards.empty())
		row->set("card", cards.front());
	return {GuildUserData::create(row)};
}

PlayerRows::Users FriendListLayer::getUsers() const
{
	switch (getWithFooterSceneNowPageID()) {
	case FooterPageID::friendList:
		return PlayerRows::at("friend.friend_list");
	case FooterPageID::friendRecommended:
		return PlayerRows::at("friend.recommend_list");
	case FooterPageID::friendsByName:
		return PlayerRows::at("pc_list");
	default:
		return getFoundByCode();
	}
}

void FriendListLayer::reload()
{
	// Filtering starts from the full source each time, not from users_, so that changing the
	// filter can bring back players hidden before.
	users_ = PlayerRows::filter(getUsers(), filter_);
	// Highest attack first, and equal players keep their order: 500, 800, 500 becomes 800, then
	// the first 500, then the second.
	std::ranges::stable_sort(users_, std::greater(),
	                         [](const Ref<GuildUserData>& user) { return user->playerAttack(); });
	LOG_DEBUG("friendnum:%d", int(users_.size()));
	table_->reload();
	ui::showChoice(group_, social::unitFilterButtons, filter_);
	// Judged after filtering, so the text also appears when there are players but none passes the
	// filter.
	UIWidgetUtil::setVisible(group_, "txt_empty", users_.empty());

	const int page = getWithFooterSceneNowPageID();
	// Found players lead back to the search, the two standing lists to the menu.
	if (page == FooterPageID::friendsByName || page == FooterPageID::friendByCode)
		showHeader(HeaderPanel::friendsFound, FooterPageID::friendSearch);
	else
		showHeader(HeaderPanel::friends, FooterPageID::menu);
}

Ref<TableCell> FriendListLayer::tableCellAtIndex(TableView* table, int index)
{
	const Size size = cellSizeForTable(table);
	const auto [cell, row] = ui::takeCell(*table, *rowPattern_, {size.width / 2, size.height / 2});
	const GuildUserData& user = *users_[std::size_t(index)];
	PlayerRows::fill(row, user);
	ui::setParagraph(row, "txt_message", user.freeMessage());
	// The index is valid only for the present users_, so whatever changes users_ must also reload
	// the table.
	ui::setTap(row, "btn_select", {this, &Self::selectFriend}, index);

	// Without the test for an empty ID, two players who are both in no guild would count as guild
	// mates. The guild takes precedence: a friend in the same guild shows img_relation_0 only.
	const bool isMate = !user.guildID().empty() && user.guildID() == MyUserData::getMyData()->guildID();
	UIWidgetUtil::setVisible(row, "img_relation_0", isMate);
	UIWidgetUtil::setVisible(row, "img_relation_1", !isMate && user.isFriend());
	return cell;
}

void FriendListLayer::changeTab(Widget* button)
{
	// The button's tag serves directly as the filter value, the same one that showChoice later
	// gets to mark the button.
	filter_ = button->getTag();
	reload();
}

void FriendListLayer::selectFriend(Widget* button)
{
	QVAPIHelper::callfriendProfile(users_[std::size_t(button->getTag())]->playerID(),
	                               {this, &Self::onUserDetailSuccess}, {}, button->getTag());
	ui::playTap();
}

void FriendListLayer::onUserDetailSuccess()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::comrade, {this, &Self::onUserDetailLayerEvent});
}

void FriendListLayer::onUserDetailLayerEvent(Node*, UserDetailLayerEvent event)
{
	// Only a changed friendship needs new rows; other events leave the table alone.
	if (event != UserDetailLayerEvent::friendRemoved && event != UserDetailLayerEvent::friendAdded)
		return;
	// Must be created before reload and live until after it, because the table is rebuilt in
	// between.
	const KeptPlace place(table_.get());
	reload();
}
