// The popularity vote's top page, after QVAPIHelper::callElectionIndex: its dates, the player's tickets, and the ways
// to the candidates and the results.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"
#include "model/ElectionData.h"

class VoteTopPageLayer : public ContestPage, public ElectionData {
public:
	void onEnterTransitionDidFinish() override;

private:
	void showDates();
	void onButton(Widget* button);

	const Ref<SpPageBehavior> behavior_ = SpPageBehavior::create();
};
