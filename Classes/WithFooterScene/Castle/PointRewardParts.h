// A row of the siege's rewards: what so many points bring, stamped once the player has them.
#pragma once

#include "Classes/WithFooterScene/Common/Goods/RankingRewardParts.h"

class PointRewardParts : public RewardRow {
public:
	PointRewardParts() : RewardRow(RankingRewardParts::cardNotice) {}

	/// @param input "condition" (the points), "rewards", "is_sumi"
	void setParam(Widget* panel, const Dictionary* input);
};
