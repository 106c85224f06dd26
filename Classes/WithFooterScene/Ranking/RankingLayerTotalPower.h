// The players by the power of their decks.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerExp.h"

class RankingLayerTotalPower : public RankingLayerExp {
public:
	RankingLayerTotalPower() : RankingLayerExp(RANKING_LAYER_TYPE::totalPower, PARTS_TYPE::totalPower) {}

protected:
	void send(Callback<> onSuccess, Callback<> onError, int tag) override;
	Look getLook() const override { return {"deck_power_rankings", "img_11_13_2_11"}; }
	std::string getShortTitleName() const override { return "総戦力"; }
};
