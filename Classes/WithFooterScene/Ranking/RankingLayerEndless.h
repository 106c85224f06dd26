// The players by how far they have come in one endless quest.
#pragma once

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerExp.h"

class RankingLayerEndless : public RankingLayerExp {
public:
	RankingLayerEndless() : RankingLayerExp(endless) {}

protected:
	Look getLook() const override { return {"endless_quest_rankings", HeaderPanel::endlessRanking}; }
	std::string getShortTitleName() const override;
};
