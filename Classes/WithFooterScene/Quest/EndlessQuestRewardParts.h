// One block of the endless quest's rewards: what a range of ranks brings, or what so many points do.
#pragma once

#include "Classes/WithFooterScene/Common/Goods/RankingRewardParts.h"

class EndlessQuestRewardParts : public RankingRewardParts {
public:
	/// Hangs by the middle of its upper edge.
	static Ref<EndlessQuestRewardParts> createWithRankingDic(const Dictionary* record);
	/// Lies around its place; stamped when the player has reached its points.
	static Ref<EndlessQuestRewardParts> createWithPointDic(const Dictionary* record, int reached);

	/// The layout that has room for these ranks.
	static const char* getRankingLayout(int first, int last);
};
