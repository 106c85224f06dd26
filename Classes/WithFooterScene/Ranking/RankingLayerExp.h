// The players by their level; also the base of the other rankings that have one figure a player.
#pragma once

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerExp : public RankingLayerBase {
public:
	RankingLayerExp() : RankingLayerExp(exp) {}

protected:
	explicit RankingLayerExp(RANKING_LAYER_TYPE kind) : RankingLayerBase(kind) {}
	Look getLook() const override { return {"level_rankings", HeaderPanel::experienceRanking}; }
	std::string getTitleName() const override { return getShortTitleName() + " ランキング"; }
	virtual std::string getShortTitleName() const { return "プレイヤーレベル"; }
};
