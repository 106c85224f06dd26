/*
 * Fills the rules page on entering: the month's league periods go from the data pool into the
 * schedule tab, the buttons get their handlers, and one of the four tabs is opened. setSchedule
 * clones a block for each league that has periods, and fillLeague clones a line in it for each
 * further period; the heights add up and in the end stretch the scroll view. Several buttons ask
 * the server first and open their page when the reply is in.
 */
#include "Classes/WithFooterScene/Kassen/KassenHowToPlayLayer.h"

#include "Classes/WithFooterScene/Etc/HelpLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Kassen/KassenLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Clock.h"
#include "engine/ui/ScrollView.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

using Self = KassenHowToPlayLayer;

// Indexed by Tab, so the order must be that of the enum. The index is also the button's tag, from
// which pushTab gets it back.
static constexpr const char* tabButtons[] = {"btn_basic", "btn_schedule", "btn_battle_tips", "btn_tenka"};

void Self::onEnterTransitionDidFinish()
{
	KassenPage::onEnterTransitionDidFinish();
	loadLayout("8_6_6_play_sokko/play_sokko");
	setSchedule();

	for (int tab = basics; tab <= topLeague; ++tab)
		UIWidgetUtil::setButtonSelector(group_, tabButtons[tab], {this, &Self::pushTab}, tab);
	for (const char* button : {"btn_detail_01", "btn_detail_03", "btn_detail_04_01"})
		UIWidgetUtil::setButtonSelector(group_, button, {this, &Self::pushBtnSchedule});
	for (const char* button : {"btn_detail_02", "btn_detail_04_02"})
		UIWidgetUtil::setButtonSelector(group_, button, {this, &Self::pushBtnRewards});
	for (const char* button : {"btn_sokko", "btn_sokko_01", "btn_sokko_02", "btn_sokko_03"})
		UIWidgetUtil::setButtonSelector(group_, button, {this, &Self::pushBtnSokko});
	UIWidgetUtil::setButtonSelector(group_, "btn_detail_04", {this, &Self::pushBtnDetailSkill});
	UIWidgetUtil::setButtonSelector(group_, "btn_chat", {this, &Self::pushBtnChat});

	changeTab(dataPool().isTenka() ? topLeague : basics);
	setHeader(HeaderPanel::guildWarRules, FooterPageID::guildWarTop, {this, &Self::pushBtnSokko});
}

void Self::changeTab(int shown)
{
	// The scroll views are numbered from 1, the tabs from 0: schedule (1) shows
	// scroll_play_sokko_2, the one that setSchedule stretches. The buttons are all enabled before
	// the shown one is marked, so the mark has to come after the loop.
	for (int tab = basics; tab <= topLeague; ++tab) {
		UIWidgetUtil::setVisible(group_, format("scroll_play_sokko_%d", tab + 1), tab == shown);
		UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, tabButtons[tab]));
	}
	UIWidgetUtil::selected(UIWidgetUtil::getButtonWidget(group_, tabButtons[shown]));
}

void Self::setSchedule()
{
	static constexpr float gap = 4;
	const QVDataPool& pool = dataPool();
	UIWidgetUtil::setLabel(group_, "txt_title",
	                       format("%d月の颯鼓戦開催期間", clock::toDate(pool.getGameTime()).month));

	Widget* const usual = find("866_schedule_01");
	Widget* const tenka = find("866_schedule_tenka");
	// Both blocks of the layout serve only as patterns for the clones. They are hidden before the
	// check below, so they stay out of sight even when there are no leagues.
	const Point top = ui::hideMark(usual);
	ui::hideMark(tenka);
	const Dictionary* const leagues = pool.getDictionary("month_schedules");
	if (!leagues || !usual || !tenka)
		return;

	float height = 0;
	for (const auto league : *leagues) {
		// The type is read from the first period, so there must be one. A league without periods
		// takes up no height.
		const auto* const periods = as<Array>(league.value);
		if (!periods || periods->isEmpty())
			continue;
		LOG_INFO("schedule_arr->count()%d", periods->size());
		// The first period's type decides for the whole league.
		const bool isTenka = comController::getDictParamInt(periods->get<Dictionary>(0), "league_type") != 0;
		const Ref<Widget> block = (isTenka ? tenka : usual)->clone();
		block->setVisible(true);
		// Shown from the second block on, as height is still 0 at the first.
		UIWidgetUtil::setVisible(block, "866_schedule_02", height > 0);
		// Has to come before the block's height is read, because each further period makes the
		// block taller.
		fillLeague(block, *periods);
		ui::add(as<Widget>(usual->getParent()), block, top - Point{0, height});
		height += block->getSize().height + gap;
	}

	auto* const view = as<ScrollView>(find("scroll_play_sokko_2"));
	if (height > 0 && view) {
		// The layout already has room for one usual block, so only the surplus is added. With two
		// blocks of 100 each, height is 2 * (100 + 4) = 208, and the panel and the scroll height
		// both grow by 108.
		const float more = height - usual->getSize().height;
		LOG_INFO("waku_mergin%d", int(ui::getHeight(find("866_titile")) - usual->getSize().height));
		ui::grow(find("866_titile"), more);
		ui::setScrollHeight(view, find("866_titile"), view->getInnerSize().height + more);
	}
}

void Self::fillLeague(Widget* block, const Array& periods)
{
	static constexpr float lineStep = 44;
	Widget* const first = block->getByName("txt_date_1_1");
	for (int i = 0; first && i < periods.size(); ++i) {
		const Dictionary* const period = periods.get<Dictionary>(i);
		// The block's own line takes the first period. Later ones get clones of it, made when it
		// is already filled, so text and end mark must be set anew on each.
		const Ref<Widget> line = i == 0 ? Ref<Widget>(first) : first->clone();
		UIWidgetUtil::setLabel(line, "txt_date_1_1",
		                       UIWidgetUtil::convEpochToYmd(comController::getDictParamLongLongInt(period, "begin"),
		                                                    epochMonthDayWeekday) +
		                           "〜" +
		                           UIWidgetUtil::convEpochToYmd(comController::getDictParamLongLongInt(period, "end"),
		                                                        epochMonthDayWeekday));
		UIWidgetUtil::setVisible(line, "img_end_1_1", comController::getDictParamInt(period, "is_closed") != 0);
		if (i > 0) {
			ui::add(block, line, first->getPosition() - Point{0, lineStep * float(i)});
			ui::grow(block, lineStep);
		}
	}
}

void Self::pushBtnSchedule()
{
	ui::playTap();
	QVAPIHelper::callUnionSchedule(0, 0, {this, &Self::open<FooterPageID::guildWarSchedule>}, {}, -1);
}

void Self::pushBtnRewards()
{
	ui::playTap();
	QVAPIHelper::callUnionRewards({this, &Self::open<FooterPageID::guildWarRewards>}, {}, -1);
}

void Self::pushBtnDetailSkill()
{
	const Ref<HelpLayer> help = HelpLayer::create();
	help->setDetail("CARD_SKILL");
	help->show();
}

void Self::pushBtnSokko()
{
	ui::playTap();
	backToTop();
}

void Self::pushBtnChat()
{
	QVAPIHelper::callUnionBattle({this, &Self::openChatTab}, {});
}

// Runs on the reply to pushBtnChat's request, since KassenLayer is built from that battle data.
// KassenLayer takes its first tab from tab_key.
void Self::openChatTab()
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("tab_key", int(KassenLayer::chatTab));
	setFooterPage(FooterPageID::guildWarTop, param);
}
