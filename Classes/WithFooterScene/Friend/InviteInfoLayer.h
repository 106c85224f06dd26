// What inviting brings, and what being invited does.
#pragma once

#include "Classes/WithFooterScene/Friend/InvitePage.h"

class InviteInfoLayer : public InvitePage {
public:
	void onEnterTransitionDidFinish() override;

private:
	/// Each fills its panel, and answers by how much that has grown.
	float setInviteReward();
	float setReceiverReward();
	/// A panel has room for one row; answers by how much it has grown for these.
	float addRows(int panel, const std::vector<Ref<Widget>>& rows);
};
