// The players by the power of their decks.
#pragma once

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerExp.h"

class RankingLayerTotalPower : public RankingLayerExp {
public:
	RankingLayerTotalPower() : RankingLayerExp(totalPower) {}

protected:
	Look getLook() const override { return {"deck_power_rankings", HeaderPanel::powerRanking}; }
	// The base's getTitleName adds the word for ranking, giving "総戦力 ランキング". The look above names
	// no suffix, so the scores stand bare.
	std::string getShortTitleName() const override { return "総戦力"; }
};
