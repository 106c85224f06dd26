// A guild in a ranking.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingPartsBase.h"

class RankingGuildParts : public RankingPartsBase {
public:
	explicit RankingGuildParts(const char* layout = "pnl_guild") : RankingPartsBase(layout) {}
	int getRankIndex() const override { return rankIndex; }

protected:
	enum { rankIndex = 2, scoreIndex, leaderIndex = 5, membersIndex, classNameIndex, areaIndex };

	void setView() override;
};

/// An event counts the members in place of the class.
class RankingEvGuildParts : public RankingGuildParts {
public:
	RankingEvGuildParts() : RankingGuildParts("pnl_evquest_g") {}

private:
	void setView() override;
};
