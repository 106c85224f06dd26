/*
 * Sends the request for the ranking by deck power, limited by the output range.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerTotalPower.h"

#include "net/QVAPIHelper.h"

void RankingLayerTotalPower::send(Callback<> onSuccess, Callback<> onError, int tag)
{
	QVAPIHelper::callDeckPowerRanking(getParamOutputRange(), onSuccess, onError, tag);
}
