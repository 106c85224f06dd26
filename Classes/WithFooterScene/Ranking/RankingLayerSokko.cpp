#include "Classes/WithFooterScene/Ranking/RankingLayerSokko.h"

#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

RankingLayerSokko::RankingLayerSokko(RANKING_LAYER_TYPE league, int area) : RankingLayerBase(PARTS_TYPE::guild)
{
	settings_.type = RANKING_TYPE::guild;
	settings_.area = area;
	classButton_ = areaButton_ = DISP_TYPE::enabled;
	initLastRequestParam(league);
}

void RankingLayerSokko::send(Callback<> onSuccess, Callback<> onError, int tag)
{
	static constexpr int noPage = 0;
	checkRangeButtonState();
	const auto ask =
	    partsType_ == PARTS_TYPE::guild ? QVAPIHelper::callUnionRankingGuild : QVAPIHelper::callUnionRankingPlayer;
	ask(onSuccess, onError, tag, getRankingRequestParamType(), layerType_ == RANKING_LAYER_TYPE::tenka ? 1 : 0,
	    getParamOutputRange(), noPage, getParamPeriod(), settings_.area, getRankingRequestParamClass());
}

RankingLayerBase::Look RankingLayerSokko::getLook() const
{
	return {"gvg_rankings", QVDataPool::getInstance().isTenka() ? "img_11_13_2_2_tenka" : "img_11_13_2_2", "P"};
}

std::string RankingLayerSokko::getTitleName() const
{
	const std::optional<std::string> league = QVDataPool::getInstance().getString("league_name");
	if (!league)
		return "";
	return (layerType_ == RANKING_LAYER_TYPE::tenka ? "天下戦 " : "颯鼓戦 ") + *league + " " +
	       getTextRankingType(settings_.type, layerType_);
}
