/*
 * Builds both reward lists once, on entering, and remembers the scroll height each of them needs;
 * changing the tab then only shows one, hides the other and applies its height. The score list
 * compares each entry with the player's points, the ranking list shows its entries as they come.
 * Going back first asks for fresh data for the siege's top.
 */
#include "Classes/WithFooterScene/Castle/CastleRewardLayer.h"

#include "Classes/WithFooterScene/Castle/PointRewardParts.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "engine/storage/Files.h"
#include "model/Records.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

#include <algorithm>

using Self = CastleRewardLayer;

// In the order of Tab, because the same number picks the button here and the height in heights_.
static constexpr const char* tabButtons[] = {"btn_reward1", "btn_reward2"};

void Self::onEnterTransitionDidFinish()
{
	ContestPage::onEnterTransitionDidFinish();
	loadLayout("8_6_2_sokko_reward/10_4_1_castle_reward");
	UIWidgetUtil::setLabel(group_, "txt_date",
	                       getPeriod("current_raid_begin", "current_raid_end", epochMonthDayTime).value_or(""));
	// If no path comes of the image's name, the layout's own banner stays.
	if (const auto banner = files::join(downloadWritablePath() + "/publicimg/update/raid/reward",
	                                    dataPool().getString("reward_guide_image").value_or("")))
		UIWidgetUtil::setImage(group_, "img_banner_dummy1", *banner);
	// Both heights must be stored before changeTab below, which reads them.
	heights_[scoreTab] = setScoreRewardList();
	heights_[rankingTab] = setRankingRewardList();
	ui::bindChoices(group_, tabButtons, {this, &Self::pushTab});
	ui::setVisible(group_, {"img_pnl_title", "img_pnl_schedule", "img_tab"}, true);
	changeTab(scoreTab);

	setHeader(HeaderPanel::castleRewards, FooterPageID::castleTop, {this, &Self::pushBackButton});
	notices::observe(RankingRewardParts::cardNotice, {this, &Self::detail_button_push});
	allowBackSoon();
}

float Self::setScoreRewardList()
{
	static constexpr float step = 150;
	Widget *const list = find("img_castle_reward2"), *const mark = find("img_reward_dummy");
	const Point first = ui::hideMark(mark);
	const std::int64_t points = dataPool().getLongLong("raid.achieve");
	float height = 0;
	for (const Dictionary* const entry : Records::at("score_rewards")) {
		std::vector<Goods> rewards = Goods::listOf(entry);
		// Slots without a reward carry the ID 0 and are dropped wherever they stand, before the
		// rest is put into the row's record.
		std::erase_if(rewards, [](const Goods& reward) { return reward.id == 0; });
		const std::int64_t needed = comController::getDictParamLongLongInt(entry, "rank");
		const Ref<Dictionary> input = Dictionary::create();
		input->set("condition", double(needed));
		input->set("rewards", Goods::describe(rewards, Goods::presentName));
		// Reaching the mark exactly is enough: with 5000 points the rows for 3000 and 5000 are
		// stamped, the one for 8000 is not.
		input->set("is_sumi", int(points >= needed));

		const Ref<PointRewardParts> row = make<PointRewardParts>();
		row->setParam(ui::loadPanel("8_6_2_sokko_reward/reward_pnl31", "reward_pnl11"), input);
		// Rows go down from the marker: 0, 150, 300 and so on below it.
		ui::add(list, row, first - Point{0, height});
		height += step;
	}
	ui::setHeight(list, height + ui::getHeight(mark) / 2);
	// Places below the top edge have a negative y, so subtracting them adds their distance. Three
	// rows make 450; with the list at -300 and the first row at -80 the answer is 830 plus the
	// room for the footer.
	return height + footerRoom - ui::getPlace(list).y - first.y;
}

float Self::setRankingRewardList()
{
	static constexpr auto form = RankingRewardParts::Form::threeSlotsWide;
	static constexpr float leastHeight = 960;
	Widget* const list = find("img_castle_reward3");
	const Point first = ui::hideMark(find("img_reward_dummy2"));
	float height = 0;
	for (const Dictionary* const entry : Records::at("ranking_reward")) {
		std::vector<Goods> rewards = Goods::listOf(entry);
		// Cuts the list at the first reward with the number 0, along with all that follows: 5, 2,
		// 0, 1 leaves 5 and 2. Without a zero the search ends at end() and nothing is removed. The
		// score list differs, as it tests the ID and drops single entries.
		rewards.erase(std::ranges::find(rewards, 0, &Goods::number), rewards.end());
		ui::add(list, RankingRewardParts::create(entry, rewards, form), first - Point{0, height});
		height += RankingRewardParts::getStep(form);
	}
	// Few or no entries still give a page of at least 960.
	return std::max(leastHeight, height + footerRoom - ui::getPlace(list).y - first.y);
}

void Self::changeTab(int tab)
{
	ui::showChoice(group_, tabButtons, tab);
	ui::setVisible(group_, {"img_castle_reward1", "img_castle_reward2"}, tab == scoreTab);
	UIWidgetUtil::setVisible(group_, "img_castle_reward3", tab == rankingTab);
	ui::setScrollHeight(find("scroll_10_4_1"), find("img_all"), heights_[tab]);
}

void Self::pushBackButton()
{
	// The top page opens only with the reply. If the call fails, allowBack is run, so that the
	// button can be used again.
	if (takeBack())
		QVAPIHelper::callCreateRaidIndex({this, &Self::open<FooterPageID::castleTop>}, {this, &Self::allowBack}, -1);
}
