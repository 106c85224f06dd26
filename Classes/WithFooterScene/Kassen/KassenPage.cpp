/*
 * Gives the war's pages a shared way to list the battle log and to answer taps on its rows.
 * addLogRows draws rows from the log in the data pool, and the rows report taps as notices, which
 * reach the handlers here only after observeLogRows. A detail tap looks its entry up in the log
 * again, while a cheer goes to the server first and is confirmed by a dialog and in the chat.
 */
#include "Classes/WithFooterScene/Kassen/KassenPage.h"

#include "Classes/WithFooterScene/Common/Chat/ChatAPIManager.h"
#include "Classes/WithFooterScene/Common/Chat/ChatInputBox.h"
#include "Classes/WithFooterScene/Common/Chat/ChatLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Kassen/SokkoBattleLogDetail.h"
#include "Classes/WithFooterScene/Kassen/SokkoBattleLogParts.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

static Array* getLog()
{
	// Fetched from the pool at each use and never kept, so a log that was loaded anew is seen at
	// once. It may be null, which countLogEntries turns into 0.
	return dataPool().getArray("union_battle.union_log");
}

const char* KassenPage::getWarPanel()
{
	return dataPool().isTenka() ? HeaderPanel::tenkaOpponent : HeaderPanel::guildWarOpponent;
}

void KassenPage::backToTop()
{
	// The page changes only when the answer has come, so the top never opens on an older state of
	// the war.
	QVAPIHelper::callUnionBattle({this, &KassenPage::changeSceneSokkosenTop}, {});
}

// --- the log ---------------------------------------------------------------------------------------------------------

int KassenPage::countLogEntries()
{
	return getLog() ? getLog()->size() : 0;
}

float KassenPage::addLogRows(Widget* panel, int most)
{
	const int status = dataPool().getInt("league_entry_status"), count = std::min(most, countLogEntries());
	// Searched within the given panel, because the info page and the log tab each have a mark of
	// this name.
	const Point top = ui::hideMark(WidgetTree(panel).find("img_log_dummy1"));
	UIWidgetUtil::setVisible(panel, "txt_no_log", count == 0);
	float height = 0;
	for (int i = 0; i < count; ++i) {
		// The row is told its index, as its position in the log is what identifies an entry later.
		const Ref<SokkoBattleLogParts> row = SokkoBattleLogParts::create(getLog()->get<Array>(i), i, status);
		ui::add(panel, row, top - Point{0, height});
		// Summed from the real heights, since rows may differ: after rows of 60 and 80 the third
		// starts 140 below the mark.
		height += row->getSize().height;
	}
	ui::grow(panel, height);
	return height;
}

float KassenPage::getLogHeight(const Widget* panel)
{
	static constexpr float margin = 24;
	// Call it after addLogRows, whose growth it includes. A panel 500 high at y = -100 needs 500 +
	// 100 + 24 and the footer's room; trunc drops a fraction.
	return std::trunc(ui::getHeight(panel) - ui::getPlace(panel).y + footerRoom + margin);
}

void KassenPage::observeLogRows()
{
	notices::observe(SokkoBattleLogParts::playerNotice, {this, &KassenPage::button_push_player});
	notices::observe(SokkoBattleLogParts::detailNotice, {this, &KassenPage::button_push_detail});
	notices::observe(SokkoBattleLogParts::cheerNotice, {this, &KassenPage::button_push_cheer});
}

void KassenPage::button_push_player(Object* notice)
{
	showProfile(Records::getText(notice, "player_id"), GuildUserDetailLayer::member);
}

void KassenPage::button_push_detail(Object* notice)
{
	Array* const entry =
	    comController::getArrayParamArray(getLog(), comController::getDictParamInt(as<Dictionary>(notice), "idx"));
	// The log may have changed since the row was drawn, so the index can lead to nothing. Then no
	// popup opens.
	if (!entry || entry->isEmpty()) {
		LOG_WARNING("%s", entry ? "log_detail size = 0" : "log_detail = NULL");
		return;
	}
	const Ref<SokkoBattleLogDetail> detail = SokkoBattleLogDetail::create();
	detail->setParam(entry);
	// Hung into the scene's popup container rather than into this page.
	getWithFooterScene()->getPopupContainer()->addChild(detail);
}

// --- cheers ----------------------------------------------------------------------------------------------------------

void KassenPage::button_push_cheer(Object* notice)
{
	// A second tap in quick succession would send a second cheer.
	if (UIWidgetUtil::checkDoubleTap())
		return;
	const std::string player = Records::getText(notice, "player_id");
	LOG_INFO("button_push_cheer:%s", player.c_str());
	// The success callback gets no arguments, so the name waits in a member for the dialog and the
	// chat.
	cheeredName_ = Records::getText(notice, "player_name");
	QVAPIHelper::callSupport(player, {this, &KassenPage::onCheerSuccess}, {}, 0);
}

void KassenPage::onCheerSuccess()
{
	if (const Ref<DialogLayer> dialog =
	        ChatLayer::createCheerSuccessDialog(cheeredName_, {this, &KassenPage::checkDialogBeginnerCheer}))
		dialog->show();
	// The chat hears of the cheer even if no dialog could be made.
	ChatAPIManager::getInstance().onCheerSuccess(cheeredName_);
}

void KassenPage::checkDialogBeginnerCheer()
{
	ChatInputBox::showBeginnerCheer();
}
