// A candidate's picture and story, with a button to vote for it.
#pragma once

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"

class VoteBusyouDetailLayer : public BusyouInfoLayer {
public:
	/// Either answer has to remove the popup.
	static Ref<VoteBusyouDetailLayer> create(int cardID, Answer back, Answer vote);

private:
	void initLayer() override;
	void changeButton() override {}
	void updateStatusDetail() override;
	void onVote() { vote_(this); }

	Answer vote_;
};
