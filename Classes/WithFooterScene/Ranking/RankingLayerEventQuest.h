// Players or guilds by what they have gathered in an event.
#pragma once

#include "Classes/WithFooterScene/Ranking/RankingLayerBase.h"

class RankingLayerEventQuest : public RankingLayerBase {
public:
	RankingLayerEventQuest();

	/// For an opener's request; 0 is the current event. The page's own requests name none.
	void setEventID(int eventID) { eventID_ = eventID; }
	bool callRanking(Callback<> onSuccess = {}, Callback<> onError = {}, int tag = -1) override;
	using RankingLayerBase::callRanking;

protected:
	void send(Callback<> onSuccess, Callback<> onError, int tag) override;
	Look getLook() const override;
	std::string getTitleName() const override;
	void initLayer() override;

private:
	int eventID_ = 0;
};
