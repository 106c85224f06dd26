/*
 * Titles the siege's ranking with the campaign's name, left blank when the pool has none.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerCastle.h"

#include "net/QVDataPool.h"

std::string RankingLayerCastle::getTitleName() const
{
	return "攻城戦 " + dataPool().getString("campaign_name").value_or("") + " " +
	       getTextRankingType(settings_.type, layerType_);
}
