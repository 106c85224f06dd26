// The ranking of the castle siege: always of players.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerCastle : public RankingLayerBase {
public:
	RankingLayerCastle() : RankingLayerBase(PARTS_TYPE::castle) { initLastRequestParam(RANKING_LAYER_TYPE::castle); }

protected:
	void send(Callback<> onSuccess, Callback<> onError, int tag) override;
	Look getLook() const override { return {"player_raid_rankings", "img_11_13_2_10", "P"}; }
	std::string getTitleName() const override;
};
