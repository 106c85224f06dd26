// A row of a reward page: what a rank, or a range of ranks, brings. It hangs by the middle of its upper edge.
#pragma once

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/WithFooterScene/Common/Goods/RewardRow.h"

class RankingRewardParts : public RewardRow {
public:
	static constexpr char cardNotice[] = "EVENT_RANKING_REWARD_DETAIL_BUTTON";
	/// One slot, or three; and three with a layout of its own for ranks of four digits.
	enum class Form { oneSlot, threeSlots, threeSlotsWide };
	static constexpr float getStep(Form form) { return form == Form::oneSlot ? 120 : 162; }

	/// In the layout that suits the entry's "rank_min" and "rank_max".
	static Ref<RankingRewardParts> create(const Dictionary* entry, const std::vector<Goods>& rewards, Form form);
	RankingRewardParts() : RewardRow(cardNotice) {}

	/// @param input "rank_min", "rank_max", "rewards"
	void setParam(Widget* panel, const Dictionary* input, bool hasThreeSlots);
};
