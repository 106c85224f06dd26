/*
 * Serves the war's league and, through a derived class, the top league: both read the same list
 * and differ in header and title. Without a league name the title stays empty.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerSokko.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "net/QVDataPool.h"

RankingLayerSokko::RankingLayerSokko(RANKING_LAYER_TYPE league) : RankingLayerBase(league)
{
	// The base hides both buttons; these leagues can be filtered by class and area.
	classButton_ = areaButton_ = DISP_TYPE::enabled;
}

RankingLayerBase::Look RankingLayerSokko::getLook() const
{
	return {"gvg_rankings", dataPool().isTenka() ? HeaderPanel::tenkaRanking : HeaderPanel::guildWarRanking, "P"};
}

std::string RankingLayerSokko::getTitleName() const
{
	const std::optional<std::string> league = dataPool().getString("league_name");
	if (!league)
		return "";
	return (layerType_ == RANKING_LAYER_TYPE::tenka ? "天下戦 " : "颯鼓戦 ") + *league + " " +
	       getTextRankingType(settings_.type, layerType_);
}
