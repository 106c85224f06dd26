/*
 * Adds the common layout once the transition has finished and connects three tabs and the
 * invitation button. Both lists and the invite code are requested before their page opens; the
 * search needs no data and opens at once.
 */
#include "Classes/WithFooterScene/Friend/FriendBaseLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVAPIHelper.h"

// The order must match FriendTab, whose values index this array and also name the chosen tab for
// showChoice.
static constexpr const char* tabButtons[] = {"btn_tab_list", "btn_tab_recommend", "btn_tab_search"};
enum FriendTab { comrades, recommended, search };

void FriendBaseLayer::onEnterTransitionDidFinish()
{
	SocialPage::onEnterTransitionDidFinish();
	addLayout("11_5_1_friend_list");
	const int page = getWithFooterSceneNowPageID();
	ui::setTap(group_, tabButtons[comrades], {this, &FriendBaseLayer::onFriendList});
	ui::setTap(group_, tabButtons[recommended], {this, &FriendBaseLayer::onRecommendList});
	ui::setTap(group_, tabButtons[search], {this, &FriendBaseLayer::onFriendSearch});
	// Every other page number marks the search tab, so the pages with results by name or by code
	// keep it lit.
	ui::showChoice(group_, tabButtons,
	               page == FooterPageID::friendList          ? comrades
	               : page == FooterPageID::friendRecommended ? recommended
	                                                         : search);
	ui::setTap(group_, "btn_invitation", {this, &FriendBaseLayer::onInviteCode});
}

void FriendBaseLayer::onFriendList()
{
	// thenOpenPage is given no page, so the target travels as the request's last argument.
	QVAPIHelper::callFriendGetFriendList(thenOpenPage(), {}, FooterPageID::friendList);
}

void FriendBaseLayer::onRecommendList()
{
	QVAPIHelper::callFriendGetRecommend(thenOpenPage(), {}, FooterPageID::friendRecommended);
}

void FriendBaseLayer::onFriendSearch()
{
	setFooterPage(FooterPageID::friendSearch);
}

void FriendBaseLayer::onInviteCode()
{
	QVAPIHelper::callInviteInfo(thenOpenPage(), {}, FooterPageID::inviteCode);
}
