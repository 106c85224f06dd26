// The players by the warlords in their picture books.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerExp.h"

class RankingLayerZukan : public RankingLayerExp {
public:
	RankingLayerZukan() : RankingLayerExp(RANKING_LAYER_TYPE::zukan, PARTS_TYPE::zukan) {}

protected:
	void send(Callback<> onSuccess, Callback<> onError, int tag) override;
	Look getLook() const override { return {"card_collection_rankings", "img_11_13_2_15"}; }
	std::string getShortTitleName() const override { return "武将名鑑"; }
};
