// The popularity vote's top page, after QVAPIHelper::callElectionIndex: its dates, the player's tickets, and the ways
// to the candidates and the results. Its static functions answer for the current election.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"
#include "Classes/WithFooterScene/SpPageBehavior.h"

class VoteTopPageLayer : public ContestPage {
public:
	/// −1 when there is none.
	static int getCurrentElectionID();
	static int getCurrentTicketCount();
	static int getExchangeTicketCount();
	/// The interim results are out; the final ones are.
	static bool isMiddlePeriod();
	static bool isLastPeriod();
	/// A value of the election's record.
	static std::int64_t getElectionValue(const std::string& key);

	void onEnterTransitionDidFinish() override;

private:
	void showDates();
	void onButton(Widget* button);

	const Ref<SpPageBehavior> behavior_ = SpPageBehavior::create();
};
