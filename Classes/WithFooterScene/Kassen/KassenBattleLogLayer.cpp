/*
 * Builds the page of the war's log in one pass. The layout comes first, because the rows and the
 * scroll height are set on widgets found in it.
 */
#include "Classes/WithFooterScene/Kassen/KassenBattleLogLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/kamostudioUtil/Ui.h"

void KassenBattleLogLayer::onEnterTransitionDidFinish()
{
	KassenPage::onEnterTransitionDidFinish();
	loadLayout("8_1_1_sokko_before/8_6_1_sokko_log");
	addLogRows(find("img_log"), countLogEntries());
	ui::setScrollHeight(find("scroll_8_6_1"), find("img_all"), getLogHeight(find("img_log")));
	setHeader(getWarPanel(), FooterPageID::guildWarTop, {this, &KassenBattleLogLayer::backToTop});
	observeLogRows();
}
