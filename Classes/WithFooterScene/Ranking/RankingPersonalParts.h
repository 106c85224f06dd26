// A player in a ranking that also knows his guild's class and region.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingExpParts.h"

class RankingPersonalParts : public RankingExpParts {
public:
	explicit RankingPersonalParts(const char* layout = "pnl_personal") : RankingExpParts(layout) {}

protected:
	void setView() override;
};

struct RankingEvPlayerParts : RankingPersonalParts {
	RankingEvPlayerParts() : RankingPersonalParts("pnl_evquest_p") {}
};

/// The siege has the guild war's layouts, and no classes.
class RankingCastleParts : public RankingPersonalParts {
	void setView() override;
};
