// Players or guilds by what they have gathered in an event.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerEventQuest : public RankingLayerBase {
public:
	RankingLayerEventQuest() : RankingLayerBase(eventQuest) {}

protected:
	Look getLook() const override;
	std::string getTitleName() const override;
	void initLayer() override;
};
