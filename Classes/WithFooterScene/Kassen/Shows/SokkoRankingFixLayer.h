// The end of a league: the player's rank, his guild's, its three best members, and his rank among them. It leads to the
// league's ranking.
#pragma once

#include "Classes/WithFooterScene/Common/FinalRankingPage.h"

class SokkoRankingFixLayer : public FinalRankingPage {
public:
	SokkoRankingFixLayer() : FinalRankingPage("8_rankfix_anim") {}

private:
	std::vector<std::string> start(Armature* armature) override;
	void askRanking() override;
	void onRanking();
	void onCallError();
};
