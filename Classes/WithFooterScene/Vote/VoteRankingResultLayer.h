// The vote's interim or final ranking, by the number of its page, from the reply that its opener has fetched.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class VoteRankingResultLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	void showPeriod(const char* beginKey, const char* endKey);
	void showRanking(const Array* entries);
};
