// The players by the warlords in their picture books.
#pragma once

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerExp.h"

class RankingLayerZukan : public RankingLayerExp {
public:
	RankingLayerZukan() : RankingLayerExp(zukan) {}

protected:
	Look getLook() const override { return {"card_collection_rankings", HeaderPanel::pictureBookRanking}; }
	std::string getShortTitleName() const override { return "武将名鑑"; }
};
