#include "Classes/WithFooterScene/Vote/VoteTopPageLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Clock.h"
#include "model/ItemData.h"
#include "net/QVDataPool.h"
#include "util/AppUtil.h"
#include "util/comController.h"

using Self = VoteTopPageLayer;

static constexpr struct {
	const char *button, *action;
} roads[] = {{"btn_vote", "VOTE_LIST"},
             {"btn_result", "VOTE_MIDDLE_RESULT"},
             {"btn_poll", "VOTE_FINAL_RESULT"},
             {"btn_gacha", "GACHA_TOP"}};

// --- the election ----------------------------------------------------------------------------------------------------

std::int64_t Self::getElectionValue(const std::string& key)
{
	return QVDataPool::getInstance().getLongLong("st.event_election_data." + key);
}

int Self::getCurrentElectionID()
{
	const int id = int(getElectionValue("ID"));
	return id > 0 ? id : -1;
}

int Self::getCurrentTicketCount()
{
	return ItemData::getHaveItemCount(int(getElectionValue("vote_ticket_id")));
}

int Self::getExchangeTicketCount()
{
	return ItemData::getHaveItemCount(int(getElectionValue("exchange_ticket_id")));
}

bool Self::isMiddlePeriod()
{
	return QVDataPool::getInstance().getInt("event_period.is_middle_period") == 1;
}

bool Self::isLastPeriod()
{
	return QVDataPool::getInstance().getInt("event_period.is_last_period") == 1;
}

// --- the page --------------------------------------------------------------------------------------------------------

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("13_12_1_vote_top");
	LOG_INFO("election %d", getCurrentElectionID());
	UIWidgetUtil::setAtlasLabel(group_, "number_ticket_1", comController::addComma(getCurrentTicketCount()));
	UIWidgetUtil::setAtlasLabel(group_, "number_ticket_2", std::to_string(getExchangeTicketCount()));
	for (int tag = 0; const auto& road : roads)
		UIWidgetUtil::setButtonSelector(group_, road.button, {this, &Self::onButton}, tag++);
	UIWidgetUtil::setVisible(group_, "btn_result", isMiddlePeriod());
	if (Widget* const gacha = group_->getByName("btn_gacha"); gacha && !isMiddlePeriod()) // alone in its row
		gacha->setPositionX(ui::getPlace(group_, "btn_vote").x);
	UIWidgetUtil::setVisible(group_, "btn_vote", !isLastPeriod());
	UIWidgetUtil::setVisible(group_, "btn_poll", isLastPeriod());
	UIWidgetUtil::setVisible(group_, "img_bg_patch", isLastPeriod());
	showDates();
	setHeader("img_13_12_1", FooterPageID::home);
}

void Self::showDates()
{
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
	behavior_->onAction(roads[button->getTag()].action, getCurrentElectionID(), "");
}
