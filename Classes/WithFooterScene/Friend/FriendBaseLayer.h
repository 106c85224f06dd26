// What the comrades' pages share: their layout, and the tabs that lead from one to the other.
#pragma once

#include "Classes/WithFooterScene/Common/SocialPage.h"

class FriendBaseLayer : public SocialPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	void onFriendList();
	void onRecommendList();
	void onFriendSearch();
	void onInviteCode();
};
