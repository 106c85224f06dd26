// The ranking of the castle siege: always of players.
#pragma once

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerCastle : public RankingLayerBase {
public:
	RankingLayerCastle() : RankingLayerBase(castle) {}

protected:
	Look getLook() const override { return {"player_raid_rankings", HeaderPanel::castleRanking, "P"}; }
	std::string getTitleName() const override;
};
