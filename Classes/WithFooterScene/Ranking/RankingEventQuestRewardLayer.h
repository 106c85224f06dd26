// What an event's ranking pays to players and to guilds, from the reply of QVAPIHelper::callEventQuestRankingRewards.
//
// Parameters: "classtype", the tab; "sppage_id", the special page that the back button returns to, else home.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class RankingEventQuestRewardLayer : public ContestPage {
public:
	enum REWARD_TYPE { personal = 1, guild = 2 };

	void onEnterTransitionDidFinish() override;

private:
	int getReturnPage() const;
	void initLayer();
	void setReward(REWARD_TYPE tab);
	/// Answers the height of the rows.
	float setRewardList(Widget* list, const char* key);
	void pushTab(Widget* button);
	void onPushButtonBack();
};
