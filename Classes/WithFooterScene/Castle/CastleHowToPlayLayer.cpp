/*
 * Shows the siege's rules in three tabs, fills in the month's dates from the data pool, and leads
 * to the castle page. The layout has to be loaded before anything else, since dates, tabs and
 * buttons are looked up in it.
 */
#include "Classes/WithFooterScene/Castle/CastleHowToPlayLayer.h"

#include "Classes/WithFooterScene/Castle/CastleUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

using Self = CastleHowToPlayLayer;

static constexpr const char* tabButtons[] = {"btn_basic", "btn_schedule", "btn_battle_tips"};

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("10_2_1_play_kojoh/play_kojoh");
	setSchedule();
	ui::bindChoices(group_, tabButtons, {this, &Self::pushTab});
	for (Widget* const button : group_->getRoot()->getAllByName("btn_detail"))
		button->setVisible(false);
	// The layout may hold several buttons of this name, so each one gets the tap.
	for (Widget* const button : group_->getRoot()->getAllByName("btn_sokko"))
		button->setTap({this, &Self::pushSiege});
	changeTab(0);
	setHeader(HeaderPanel::castleRules, FooterPageID::castleTop);
}

void Self::setSchedule()
{
	const QVDataPool& pool = dataPool();
	UIWidgetUtil::setLabel(group_, "txt_title",
	                       UIWidgetUtil::convEpochToYmd(pool.getGameTime(), epochPeriodMonth) + "の開戦日程");
	// These are defaults for a month without sieges. With one siege the loop replaces the first
	// line and the second stays empty.
	UIWidgetUtil::setLabel(group_, "txt_date_01", castle::noDateText);
	UIWidgetUtil::setLabel(group_, "txt_date_02", "");
	ui::setVisible(group_, {"img_end_01", "img_end_02"}, false);

	for (int line = 0; const Dictionary* const siege : castle::getShownSchedules(pool.getArray("month_schedules"))) {
		const auto getDay = [&](const char* key) {
			return UIWidgetUtil::convEpochToYmd(comController::getDictParamLongLongInt(siege, key),
			                                    epochMonthDayWeekday);
		};
		// `line` goes up here, before the mark below uses it, so the first siege fills
		// `txt_date_01` and `img_end_01`.
		UIWidgetUtil::setLabel(group_, format("txt_date_%02d", ++line), getDay("begin") + "〜" + getDay("end"));
		UIWidgetUtil::setVisible(group_, format("img_end_%02d", line),
		                         comController::getDictParamInt(siege, "is_closed") != 0);
	}
}

void Self::changeTab(int tab)
{
	ui::showChoice(group_, tabButtons, tab);
	// Tabs count from 0 but the scroll areas from 1: tab 2 shows `scroll_play_sokko_3`.
	for (int each = 0; each < int(std::size(tabButtons)); ++each)
		UIWidgetUtil::setVisible(group_, format("scroll_play_sokko_%d", each + 1), each == tab);
}

void Self::pushSiege()
{
	ui::playTap();
	// The page changes in the success callback, when the list of castles has been answered.
	QVAPIHelper::callCreateRaidIndex({this, &Self::open<FooterPageID::castleTop>}, {}, -1);
}
