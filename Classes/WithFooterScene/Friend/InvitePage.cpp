/*
 * Lays out whichever invitation page is opened and connects the buttons that lead between the two
 * pages and to the friend search. A derived page calls build first and then fills in its own
 * widgets in group_. The counts come from the data pool as it stands; no request is made for them
 * here.
 */
#include "Classes/WithFooterScene/Friend/InvitePage.h"

#include "Classes/WithFooterScene/Common/SocialWidgets.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"

int InvitePage::getBonusLevel()
{
	return dataPool().getInt("invite_code_bonus_level");
}

void InvitePage::build(Tab tab)
{
	static constexpr int banner = 1012;

	addLayout("11_5_11_invitation_code");
	// The layout file contains both halves, so the one that belongs to the other tab is taken out.
	ui::take(group_, tab == Tab::code ? "scroll_reward" : "scroll_code");
	showHeader(HeaderPanel::invitation, FooterPageID::menu);

	const QVDataPool& pool = dataPool();
	UIWidgetUtil::setLabel(group_, "txt_invite3", social::countText(pool.getInt("pc.invite_player_num"), " 名"));
	UIWidgetUtil::setLabel(group_, "txt_invite2", format("内レベル%d達成者", getBonusLevel()));
	UIWidgetUtil::setLabel(group_, "txt_invite4", social::countText(pool.getInt("pc.invite_bonus_num"), " 名"));
	for (const char* const name : {"img_navi_banner1", "img_navi_banner2"})
		UIWidgetUtil::setImage(group_, name, FileResource::getBanner(banner));

	// Several buttons lead to the same page; the name lists are the same for both tabs.
	for (const char* const name : {"btn_tab_reward", "btn_reward", "btn_reward2"})
		ui::setTap(group_, name, {this, &InvitePage::onInviteRewardButton});
	for (const char* const name : {"btn_tab_code", "btn_code", "btn_code2"})
		ui::setTap(group_, name, {this, &InvitePage::onInvitePageButton});
	for (const char* const name : {"btn_search", "btn_search2"})
		ui::setTap(group_, name, {this, &InvitePage::onFriendSearchButton});
	UIWidgetUtil::selected(group_->getByName<Button>(tab == Tab::code ? "btn_tab_code" : "btn_tab_reward"));
}

void InvitePage::onInviteRewardButton()
{
	// Unlike the other two ways, this one asks the server first, and the page opens through the
	// success callback. The error callback is empty.
	QVAPIHelper::callInviteInfo(thenOpenPage(), {}, FooterPageID::inviteInfo);
}
