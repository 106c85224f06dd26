/*
 * Sends the level ranking's request, which takes the output range as its only setting.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerExp.h"

#include "net/QVAPIHelper.h"

void RankingLayerExp::send(Callback<> onSuccess, Callback<> onError, int tag)
{
	QVAPIHelper::callLevelRanking(getParamOutputRange(), onSuccess, onError, tag);
}
