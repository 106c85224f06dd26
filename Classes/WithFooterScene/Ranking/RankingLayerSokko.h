// The ranking of the guild war's league.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerSokko : public RankingLayerBase {
public:
	RankingLayerSokko() : RankingLayerSokko(RANKING_LAYER_TYPE::sokko, ownArea) {}

protected:
	RankingLayerSokko(RANKING_LAYER_TYPE league, int area);
	void send(Callback<> onSuccess, Callback<> onError, int tag) override;
	Look getLook() const override;
	std::string getTitleName() const override;
};
