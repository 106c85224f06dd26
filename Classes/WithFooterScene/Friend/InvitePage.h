// What the two pages about invitations share: their layout, how many the player has invited, and the ways between them.
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"
#include "Classes/WithFooterScene/FooterPageID.h"

class InvitePage : public SocialPage {
protected:
	enum class Tab { code, reward };

	/// Keeps that half of the layout.
	void build(Tab tab);
	/// That an invited player has to reach before he counts.
	static int getBonusLevel();

private:
	void onInviteRewardButton();
	void onInvitePageButton() { setFooterPage(FooterPageID::inviteCode); }
	void onFriendSearchButton() { setFooterPage(FooterPageID::friendSearch); }
};
