// The ranking of the top league, which is fought over all regions.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerSokko.h"

class RankingLayerTenka : public RankingLayerSokko {
public:
	RankingLayerTenka() : RankingLayerSokko(tenka) {}
};
