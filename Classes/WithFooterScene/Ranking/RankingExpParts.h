// A player in a ranking, with his leader card; and the rows that differ from it in their layout only.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingPartsBase.h"

class RankingExpParts : public RankingPartsBase {
public:
	explicit RankingExpParts(const char* layout = "pnl_exp") : RankingPartsBase(layout) {}
	int getRankIndex() const override { return rankIndex; }

	static bool isRankingGuild(const std::string& guildID);
	static bool isRankingFriend(const std::string& playerID);

protected:
	enum {
		levelIndex = 2,
		cardIndex = 4,
		rankIndex,
		scoreIndex,
		guildIndex,
		guildNameIndex,
		classNameIndex = 11,
		areaIndex
	};

	void setView() override;
};

struct RankingZukanParts : RankingExpParts {
	RankingZukanParts() : RankingExpParts("pnl_meikan") {}
};

struct RankingEndlessParts : RankingExpParts {
	RankingEndlessParts() : RankingExpParts("pnl_endless") {}
};

struct RankingTotalPowerParts : RankingExpParts {
	RankingTotalPowerParts() : RankingExpParts("pnl_totalpow") {}
};
