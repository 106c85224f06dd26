// The ranking of the guild war's league.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerSokko : public RankingLayerBase {
public:
	RankingLayerSokko() : RankingLayerSokko(sokko) {}

protected:
	explicit RankingLayerSokko(RANKING_LAYER_TYPE league);
	Look getLook() const override;
	std::string getTitleName() const override;
};
