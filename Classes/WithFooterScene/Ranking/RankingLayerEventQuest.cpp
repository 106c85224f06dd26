#include "Classes/WithFooterScene/Ranking/RankingLayerEventQuest.h"

#include "engine/ui/Widgets.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

RankingLayerEventQuest::RankingLayerEventQuest() : RankingLayerBase(PARTS_TYPE::eventPersonal)
{
	initLastRequestParam(RANKING_LAYER_TYPE::eventQuest);
}

bool RankingLayerEventQuest::callRanking(Callback<> onSuccess, Callback<> onError, int tag)
{
	if (!onSuccess)
		eventID_ = 0;
	return RankingLayerBase::callRanking(onSuccess, onError, tag);
}

void RankingLayerEventQuest::send(Callback<> onSuccess, Callback<> onError, int tag)
{
	checkRangeButtonState();
	const auto ask =
	    partsType_ == PARTS_TYPE::eventGuild ? QVAPIHelper::callEventRankingGuild : QVAPIHelper::callEventRankingPlayer;
	ask(getParamPeriod(), getParamOutputRange(), onSuccess, onError, eventID_, tag);
}

RankingLayerBase::Look RankingLayerEventQuest::getLook() const
{
	return {partsType_ == PARTS_TYPE::eventGuild ? "guild_raid_rankings" : "player_event_rankings", "img_11_13_2_evq",
	        "個"};
}

std::string RankingLayerEventQuest::getTitleName() const
{
	const std::optional<std::string> event = QVDataPool::getInstance().getString("event_name");
	return event ? *event + " " + getTextRankingType(settings_.type, layerType_) : "";
}

void RankingLayerEventQuest::initLayer()
{
	static constexpr float smaller = 2; // events have long names
	RankingLayerBase::initLayer();
	if (auto* const title = WidgetTree(find("img_pnl_title")).find<TextWidget>("txt_title1"))
		title->setFontSize(title->getFontSize() - smaller);
}
