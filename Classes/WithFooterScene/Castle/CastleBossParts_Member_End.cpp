/*
 * Fills the panel of a finished siege with showBoss and a win or lose mark; its own setParam
 * leaves the join button, the countdown and raid_ alone.
 */
#include "Classes/WithFooterScene/Castle/CastleBossParts_Member_End.h"

#include "Classes/WithFooterScene/Castle/CastleUtil.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

Ref<CastleBossParts_Member_End> CastleBossParts_Member_End::create(Dictionary* raid, bool rare)
{
	const auto parts = make<CastleBossParts_Member_End>();
	parts->setParam(loadPanel(rare ? "siege_end_pnl1_rare" : "siege_end_pnl1", "img_siege_pnl1"),
	                RaidInfoData::create(raid));
	return parts;
}

void CastleBossParts_Member_End::setParam(Widget* panel, RaidInfoData* raid)
{
	setPanel(panel);
	showBoss(*raid);
	// Exactly one of the two icons is switched on; any status but slain counts as lost.
	UIWidgetUtil::setVisible(panel, "img_icon_win", raid->slay_status() == castle::slain);
	UIWidgetUtil::setVisible(panel, "img_icon_lose", raid->slay_status() != castle::slain);
}
