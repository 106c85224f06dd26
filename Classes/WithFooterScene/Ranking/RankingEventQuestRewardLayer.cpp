/*
 * Builds the reward rows of one tab, for players or for guilds, once the page's transition has
 * ended. A press on a tab does not swap the rows in place: it opens eventRankingRewards with the
 * tab in "classtype", and hands "sppage_id" on so that the back button keeps its target. Going
 * back fetches the special page before opening it, or leads straight home when there is none.
 */
#include "Classes/WithFooterScene/Ranking/RankingEventQuestRewardLayer.h"

#include "Classes/WithFooterScene/Common/Goods/RankingRewardParts.h"
#include "Classes/WithFooterScene/Common/Goods/SokkosenPointRewardParts.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

using Self = RankingEventQuestRewardLayer;

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	initLayer();
	setHeader(HeaderPanel::eventRankingRewards, FooterPageID::home, {this, &Self::onPushButtonBack});
	// Two kinds of parts can stand in a row's slots, each with a notice of its own; one handler
	// takes both.
	for (const char* notice : {SokkosenPointRewardParts::cardNotice, RankingRewardParts::cardNotice})
		notices::observe(notice, {this, &Self::detail_button_push});
	allowBackSoon();
}

int Self::getReturnPage() const
{
	return comController::getDictParamInt(getParam(), "sppage_id");
}

void Self::initLayer()
{
	loadLayout("8_6_2_sokko_reward/evquest_reward");
	UIWidgetUtil::setLabel(group_, "txt_title1", "イベントランキング報酬");
	UIWidgetUtil::setLabel(group_, "txt_date", getPeriod("begin", "end", epochMonthDayWeekday));
	UIWidgetUtil::setVisible(group_, "img_castle_reward3", false);
	UIWidgetUtil::setButtonSelector(group_, "btn_reward1", {this, &Self::pushTab}, personal);
	UIWidgetUtil::setButtonSelector(group_, "btn_reward2", {this, &Self::pushTab}, guild);

	// Any value but guild (2) becomes personal, so the button name formed below is btn_reward1 or
	// btn_reward2 and nothing else.
	const REWARD_TYPE tab = comController::getDictParamInt(getParam(), "classtype") == guild ? guild : personal;
	UIWidgetUtil::selected(UIWidgetUtil::getButtonWidget(group_, format("btn_reward%d", tab)));
	setReward(tab);
}

void Self::setReward(REWARD_TYPE tab)
{
	static constexpr float headingHeight = 52, gap = 10, footerHeight = 98;
	Widget* const list = find("img_castle_reward1");
	UIWidgetUtil::setLabel(list, "txt_title1",
	                       tab == guild ? "イベントランキング報酬(ギルド)" : "イベントランキング報酬(個人)");
	const float height = setRewardList(list, tab == guild ? "guild_reward" : "player_reward");
	ui::setHeight(list, height + headingHeight);
	// A negative y of the list adds the room above it: rows of 300 and a y of -40 give 300 + 52 +
	// 10 + 98 + 40 = 500.
	ui::setScrollHeight(find("scroll_10_4_1"), find("img_all"),
	                    std::trunc(height + headingHeight + gap + footerHeight - ui::getPlace(list).y));
}

float Self::setRewardList(Widget* list, const char* key)
{
	using enum RankingRewardParts::Form;
	Widget* const mark = WidgetTree(list).find("img_reward_dummy");
	// Without the mark there is no place for the rows, and the height of 0 leaves room for heading
	// and footer alone.
	if (!mark) {
		LOG_ERROR("the event's rewards have no img_reward_dummy");
		return 0;
	}

	// Moves from the mark's anchor up to its top edge: a mark 80 high with its anchor at 0.5 is
	// raised by 40.
	const Point first = ui::hideMark(mark) + Point{0, mark->getSize().height * mark->getAnchorPoint().y};
	float height = 0;
	for (const Dictionary* const entry : Records::at(key)) {
		// Ranks 4 to 10 need the wide form, while a single rank has the same minimum and maximum.
		const bool isRange =
		    comController::getDictParamInt(entry, "rank_min") != comController::getDictParamInt(entry, "rank_max");
		ui::add(list, RankingRewardParts::create(entry, Goods::listOf(entry), isRange ? threeSlotsWide : threeSlots),
		        first - Point{0, height});
		// The step of threeSlots serves both forms, so the rows stay evenly spaced and the sum is
		// the number of entries times that step.
		height += RankingRewardParts::getStep(threeSlots);
	}
	return height;
}

void Self::pushTab(Widget* button)
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("classtype", button->getTag());
	param->set("sppage_id", getReturnPage());
	setFooterPage(FooterPageID::eventRankingRewards, param);
}

void Self::onPushButtonBack()
{
	if (!takeBack())
		return;
	// The special page's data must be fetched first; allowBack is the failure callback, so that
	// the player can try again.
	if (getReturnPage() > 0)
		QVAPIHelper::callGetSpPage(getReturnPage(), {this, &Self::open<FooterPageID::specialPage>},
		                           {this, &Self::allowBack}, 0);
	else
		setFooterPage(FooterPageID::home);
}
