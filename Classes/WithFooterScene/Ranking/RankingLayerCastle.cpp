#include "Classes/WithFooterScene/Ranking/RankingLayerCastle.h"

#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

void RankingLayerCastle::send(Callback<> onSuccess, Callback<> onError, int tag)
{
	QVAPIHelper::callPlayerRaidRanking(getParamPeriod(), getParamOutputRange(), onSuccess, onError, tag,
	                                   getRankingRequestParamType());
}

std::string RankingLayerCastle::getTitleName() const
{
	return "攻城戦 " + QVDataPool::getInstance().getString("campaign_name").value_or("") + " " +
	       getTextRankingType(settings_.type, layerType_);
}
