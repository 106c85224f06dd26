// The players by their level; also the base of the other rankings that have one figure a player.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerExp : public RankingLayerBase {
public:
	RankingLayerExp() : RankingLayerExp(RANKING_LAYER_TYPE::exp, PARTS_TYPE::level) {}

protected:
	RankingLayerExp(RANKING_LAYER_TYPE kind, PARTS_TYPE rows) : RankingLayerBase(rows) { initLastRequestParam(kind); }
	void send(Callback<> onSuccess, Callback<> onError, int tag) override;
	Look getLook() const override { return {"level_rankings", "img_11_13_2_14"}; }
	std::string getTitleName() const override { return getShortTitleName() + " ランキング"; }
	virtual std::string getShortTitleName() const { return "プレイヤーレベル"; }
};
