// What an endless quest pays: by rank at its end, and by the points that the player reaches. Whoever opens the page has
// fetched the list.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class EndlessQuestRewardLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;

	/// Writes a number into the widget's "dgtxt_rank1", closely set.
	static void setPointLabelAtlas(Widget* widget, int value);

private:
	/// Answers how far the second list has to move down.
	float addRankingBlocks();
	void addPointPanels(float rankingHeight);
};
