// The players by how far they have come in one endless quest.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerExp.h"

class RankingLayerEndless : public RankingLayerExp {
public:
	RankingLayerEndless() : RankingLayerExp(RANKING_LAYER_TYPE::endless, PARTS_TYPE::endless) {}

	/// Chooses the quest, then asks.
	bool callRanking(int questID, Callback<> onSuccess, Callback<> onError, int tag) override;
	using RankingLayerExp::callRanking;

	/// The choice lasts until the application ends. 0 or less leaves it to the server.
	static void setQuestID(int questID);
	static int getQuestID();

protected:
	void send(Callback<> onSuccess, Callback<> onError, int tag) override;
	Look getLook() const override { return {"endless_quest_rankings", "img_11_13_2_17"}; }
	std::string getShortTitleName() const override;
};
