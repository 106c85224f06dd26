/*
 * Chooses the event ranking's list by the kind of row, guild or player, and builds its title from
 * the event's name. Without that name the title stays empty.
 */
#include "Classes/WithFooterScene/Ranking/RankingLayerEventQuest.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "engine/ui/Widgets.h"
#include "net/QVDataPool.h"

RankingLayerBase::Look RankingLayerEventQuest::getLook() const
{
	return {partsType_ == PARTS_TYPE::eventGuild ? "guild_raid_rankings" : "player_event_rankings",
	        HeaderPanel::eventRanking, "個"};
}

std::string RankingLayerEventQuest::getTitleName() const
{
	const std::optional<std::string> event = dataPool().getString("event_name");
	return event ? *event + " " + getTextRankingType(settings_.type, layerType_) : "";
}

void RankingLayerEventQuest::initLayer()
{
	static constexpr float smaller = 2; // events have long names
	RankingLayerBase::initLayer();
	// The base has to load the layout first, as the title does not exist before that.
	if (auto* const title = WidgetTree(find("img_pnl_title")).find<TextWidget>("txt_title1"))
		title->setFontSize(title->getFontSize() - smaller);
}
