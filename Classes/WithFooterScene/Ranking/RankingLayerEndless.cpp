#include "Classes/WithFooterScene/Ranking/RankingLayerEndless.h"

#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

static constexpr char questKey[] = "ranking_endlessquest_id";

bool RankingLayerEndless::callRanking(int questID, Callback<> onSuccess, Callback<> onError, int tag)
{
	setQuestID(questID);
	return callRanking(onSuccess, onError, tag);
}

void RankingLayerEndless::setQuestID(int questID)
{
	QVDataPool::getInstance().getPoolDictionary()->set(questKey, questID);
}

int RankingLayerEndless::getQuestID()
{
	return QVDataPool::getInstance().getInt(questKey);
}

void RankingLayerEndless::send(Callback<> onSuccess, Callback<> onError, int tag)
{
	QVAPIHelper::callEndlessQuestRanking(std::max(getQuestID(), 0), getParamOutputRange(), onSuccess, onError, tag);
}

std::string RankingLayerEndless::getShortTitleName() const
{
	return QVDataPool::getInstance()
	    .getString(format("st.scenario_data.%d.section_name", getQuestID()))
	    .value_or("ほろ記クエスト");
}
