// What the siege pays for points and for ranks, in two tabs, from the reply of QVAPIHelper::callRaidReward.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class CastleRewardLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	enum Tab { scoreTab, rankingTab };

	// Both answer the inner height that their tab needs.
	float setScoreRewardList();
	float setRankingRewardList();

	void pushTab(Widget* button) { changeTab(button->getTag()); }
	void changeTab(int tab);
	void pushBackButton();

	float heights_[2] = {};
};
