// A row of a reward page: what so many wins or battles bring, stamped once it has been paid.
#pragma once

#include "Classes/WithFooterScene/Common/Goods/RewardRow.h"

class SokkosenPointRewardParts : public RewardRow {
public:
	static constexpr char cardNotice[] = "EVENT_REWARD_DETAIL_BUTTON";
	/// What is counted over: "p_type". With any other the layout's own words stay.
	enum Span { noSpan = -1, day, league, period, total };

	SokkosenPointRewardParts() : RewardRow(cardNotice) {}

	/// @param input "p_type", "condition" (the count), "rewardunit_str" ("勝" without), "rewards", "is_obtained"
	void setParam(Widget* panel, const Dictionary* input);
};
