/*
 * Fills a guild's row by position from its array and flashes the player's own guild. The event's
 * row runs the same steps and then replaces one label.
 */
#include "Classes/WithFooterScene/Ranking/RankingGuildParts.h"

#include "Classes/WithFooterScene/Ranking/RankingExpParts.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "util/comController.h"

void RankingGuildParts::setView()
{
	showName("txt_status2", guildNotice, "id");
	showScore(scoreIndex);
	ui::setLine(panel_, "txt_name1", getArrayString(leaderIndex));
	UIWidgetUtil::setLabel(panel_, "txt_status3", getClassAndAreaString(row_, classNameIndex, areaIndex));
	if (RankingExpParts::isRankingGuild(getArrayString(idIndex)))
		setFlashAnimation();
}

void RankingEvGuildParts::setView()
{
	// The base must run first: it writes class and area into txt_status3, which the member count
	// then overwrites.
	RankingGuildParts::setView();
	UIWidgetUtil::setLabel(panel_, "txt_status3", comController::getArrayParamInt(row_, membersIndex));
	UIWidgetUtil::setVisible(panel_, "txt_status3", true);
}
