/*
 * Sends the request for the picture book ranking, limited by the output range.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerZukan.h"

#include "net/QVAPIHelper.h"

void RankingLayerZukan::send(Callback<> onSuccess, Callback<> onError, int tag)
{
	QVAPIHelper::callZukanRanking(getParamOutputRange(), onSuccess, onError, tag);
}
