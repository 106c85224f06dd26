/*
 * Builds the vote's top page from the election data and sends its buttons on to SpPageBehavior.
 * One table links each button with an action, and the button's tag is its row there. Which buttons
 * can be seen depends on the period: the interim result in the middle one, the final result in
 * place of voting in the last one.
 */
#include "Classes/WithFooterScene/Vote/VoteTopPageLayer.h"

#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Clock.h"
#include "util/AppUtil.h"
#include "util/comController.h"

using Self = VoteTopPageLayer;

static constexpr struct {
	const char *button, *action;
} roads[] = {{"btn_vote", "VOTE_LIST"},
             {"btn_result", "VOTE_MIDDLE_RESULT"},
             {"btn_poll", "VOTE_FINAL_RESULT"},
             {"btn_gacha", "GACHA_TOP"}};

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("13_12_1_vote_top");
	LOG_INFO("election %d", getCurrentElectionID());
	UIWidgetUtil::setAtlasLabel(group_, "number_ticket_1", comController::addComma(getCurrentTicketCount()));
	UIWidgetUtil::setAtlasLabel(group_, "number_ticket_2", std::to_string(getExchangeTicketCount()));
	// The tags count from 0 in table order, and onButton uses them as the index into roads.
	for (int tag = 0; const auto& road : roads)
		UIWidgetUtil::setButtonSelector(group_, road.button, {this, &Self::onButton}, tag++);
	UIWidgetUtil::setVisible(group_, "btn_result", isMiddlePeriod());
	if (Widget* const gacha = group_->getByName("btn_gacha"); gacha && !isMiddlePeriod()) // alone in its row
		gacha->setPositionX(ui::getPlace(group_, "btn_vote").x);
	// Voting and the final result exclude each other: isLastPeriod() shows one and hides the
	// other.
	UIWidgetUtil::setVisible(group_, "btn_vote", !isLastPeriod());
	UIWidgetUtil::setVisible(group_, "btn_poll", isLastPeriod());
	UIWidgetUtil::setVisible(group_, "img_bg_patch", isLastPeriod());
	showDates();
	setHeader(HeaderPanel::vote, FooterPageID::home);
}

void Self::showDates()
{
	// A moment looks like 5/3, the weekday in brackets, then 09:05; only hour and minute are
	// padded.
	const auto getMoment = [](const char* key) {
		const clock::Date date = clock::toDate(getElectionValue(key));
		return format("%d/%d(%s)%02d:%02d", date.month, date.day, AppUtil::getWeekdayName(date.weekday), date.hour,
		              date.minute);
	};
	const auto showDay = [&](const char* label, const char* what, const char* key) {
		const clock::Date date = clock::toDate(getElectionValue(key));
		UIWidgetUtil::setLabel(group_, label, format("%s:%d/%d", what, date.month, date.day));
		UIWidgetUtil::setVisible(group_, label, true);
	};
	UIWidgetUtil::setLabel(group_, "txt_date", "開催期間:" + getMoment("begin") + "〜" + getMoment("end"));
	showDay("txt_spare_01", "中間発表日", "middle_begin");
	showDay("txt_spare_02", "結果発表日", "last_begin");
}

void Self::onButton(Widget* button)
{
	ui::playTap();
	// The number has no effect on where these four lead: the election actions look up the current
	// election themselves, and the request of GACHA_TOP ignores it.
	behavior_->onAction(roads[button->getTag()].action, getCurrentElectionID(), "");
}
