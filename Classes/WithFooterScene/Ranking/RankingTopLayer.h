// The menu of the rankings. A button fetches its ranking as the player saw it last, and opens its page.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"
#include "Classes/WithFooterScene/FooterPageID.h"

class RankingTopLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	void initLayer();
	void initEndlessQuestList();
	void onButton(Widget* button);
	void onEndlessQuestRankingButton();
	void selectEndlessQuest(int index);
	void askEndlessQuest(int questID);
	void onButtonSuccess() { setFooterPage(wantedPage_); }

	std::vector<Ref<Dictionary>> endlessQuests_; // the newest first
	int wantedPage_ = FooterPageID::rankingTop;
};
