/*
 * Offers two regions to choose from, whose notice carries 0 for all of them or 1 for the player's
 * own.
 */
#include "Classes/WithFooterScene/Ranking/RankingSelectDialogRegionLite.h"

#include "Classes/kamostudioUtil/Ui.h"

bool RankingSelectDialogRegionLite::init()
{
	if (!build("11_13_2_9", notice))
		return false;
	ui::take(group_, "scroll_contents");
	bindChoice("btn_all", all);
	bindChoice("btn_own", own);
	return true;
}
