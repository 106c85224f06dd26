/*
 * Fills a player's row by letting the level ranking's view run first and then adding the class and
 * region; the castle's row runs all of that, then changes the title and hides what it has no use
 * for.
 */
#include "Classes/WithFooterScene/Ranking/RankingPersonalParts.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"

void RankingPersonalParts::setView()
{
	RankingExpParts::setView();
	UIWidgetUtil::setLabel(panel_, "txt_status3", getClassAndAreaString(row_, classNameIndex, areaIndex));
}

void RankingCastleParts::setView()
{
	RankingPersonalParts::setView();
	UIWidgetUtil::setLabel(panel_, "txt_title1", "獲得P");
	UIWidgetUtil::setVisible(panel_, "img_subtitle", false);
	UIWidgetUtil::setVisible(panel_, "txt_status3", false);
}
