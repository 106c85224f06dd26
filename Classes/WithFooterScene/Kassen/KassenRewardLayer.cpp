/*
 * Shows the rewards of one class in the guild war and lets the player switch between classes. The
 * class is settled first, since getEntries uses it as the key into every ranking and count list.
 * setReward then stacks the groups downwards: each one is placed at the running offset top and
 * answers its own height, from which the next offset and finally the scroll height follow. Another
 * class isn't swapped in; changeTab opens the page afresh with it as a parameter.
 */
#include "Classes/WithFooterScene/Kassen/KassenRewardLayer.h"

#include "Classes/WithFooterScene/Common/Goods/SokkosenPointRewardParts.h"
#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "model/GuildData.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

using Self = KassenRewardLayer;

void Self::onEnterTransitionDidFinish()
{
	KassenPage::onEnterTransitionDidFinish();
	class_ = comController::getDictParamInt(getParam(), "classtype");
	// Without a class in the parameter the guild's own level is shown.
	if (const Ref<GuildData> guild = GuildData::getCurrent(); guild && class_ == 0)
		class_ = guild->level();
	// Comes last so that it covers both sources: with neither parameter nor guild the 0 becomes
	// class 1.
	class_ = std::clamp(class_, 1, classCount);

	initLayer();
	setHeader(getWarPanel(), FooterPageID::guildWarTop, {this, &Self::onPushButtonBack});
	for (const char* notice : {SokkosenPointRewardParts::cardNotice, RankingRewardParts::cardNotice})
		notices::observe(notice, {this, &Self::detail_button_push});
	allowBackSoon();
}

void Self::initLayer()
{
	loadLayout(dataPool().isTenka() ? "8_6_2_sokko_reward/9_6_2_tenka_reward" : "8_6_2_sokko_reward");
	UIWidgetUtil::setLabel(group_, "txt_date", KassenUtil::getPeriodText("current_league"));
	// The number is also the button's tag, from which changeTab learns the class.
	for (int number = 1; number <= classCount; ++number)
		UIWidgetUtil::setButtonSelector(group_, format("btn_class%d", number), {this, &Self::changeTab}, number);
	UIWidgetUtil::selected(UIWidgetUtil::getButtonWidget(group_, format("btn_class%d", class_)));
	setReward();
}

void Self::setReward()
{
	static constexpr float rankingGap = 10;
	using enum RankingRewardParts::Form;
	setBattleReward("img_pnl_reward1", "battle_win_reward");
	setBattleReward("img_pnl_reward2", "battle_lose_reward");

	const bool isTenka = dataPool().isTenka();
	// top is the distance below the place of "img_pnl_reward3". A first group 300 high puts the
	// second one at 310.
	float top = addRankingGroup("group_guild_ranking_rewards",
	                            isTenka ? "ギルドランキング報酬(階級)" : "ギルドランキング報酬(地域)", threeSlots, 0) +
	            rankingGap;
	top += addRankingGroup("group_pc_ranking_rewards",
	                       isTenka ? "個人貢献ポイントランキング報酬(階級)" : "個人貢献ポイントランキング報酬", oneSlot,
	                       top) +
	       rankingGap;
	LOG_INFO("list_height:%d", int(top));

	const Widget* const wins = find("img_pnl_reward5");
	const Widget* const joins = find("img_pnl_reward6");
	// Takes over the spacing of the layout: with the wins at y = 500, 180 high, and the joins at
	// 300, the gap is 20. It has to be measured before setCountGroup moves the panels.
	const float gap = wins && joins ? wins->getPositionY() - joins->getPositionY() - wins->getSize().height : 0;
	top += setCountGroup(5, {"daily_wins_rewards", "pc_wins_rewards", "period_wins_rewards"}, "勝", top) + gap;
	const float last =
	    setCountGroup(6, {"daily_joins_rewards", "league_joins_rewards", "period_joins_rewards"}, "回", top);
	// The joins are the lowest group, and their place is read after setCountGroup has moved them.
	ui::setScrollHeight(find("scroll_8_6_2"), find("img_all"), last - ui::getPlace(joins).y + footerRoom);
}

void Self::setBattleReward(const char* panel, const char* key)
{
	const std::vector<Goods> rewards = Goods::listOf(dataPool().getDictionary(key));
	// Only the first reward has a slot here; with none, the slot is filled from null.
	const Ref<Dictionary> shown = rewards.empty() ? nullptr : rewards[0].describe(Goods::plainName);
	if (shown)
		shown->set("num_countname", format("%d枚", rewards[0].number));
	RewardRow::fillSlot(find(panel), 1, shown, {});
}

Ref<Array> Self::getEntries(const char* key) const
{
	Array* const entries = comController::getDictParamArray(dataPool().getDictionary(key), std::to_string(class_));
	// An empty array stands for a class without entries, so callers can loop without a check.
	return entries ? Ref<Array>(entries) : Array::create();
}

float Self::addRankingGroup(const char* key, const char* title, RankingRewardParts::Form form, float top)
{
	static constexpr float titleHeight = 52;
	Widget* const model = find("img_pnl_reward3");
	if (!model)
		return 0;
	const Ref<Widget> group = model->clone();
	// The model is hidden once the first group is placed, and a clone takes that over, so each
	// copy is made visible again.
	group->setVisible(true);
	// With a name of its own the copy isn't mistaken for the model, which is looked up by name
	// again later.
	group->setName(key);
	UIWidgetUtil::setLabel(group, "txt_title1", title);
	ui::add(find("img_all"), group, ui::hideMark(model) - Point{0, top});

	const Point first = ui::hideMark(group->getByName("img_reward_dummy"));
	const Ref<Array> entries = getEntries(key);
	float height = 0;
	for (const auto each : *entries) {
		const auto* const entry = as<Dictionary>(each);
		ui::add(group, RankingRewardParts::create(entry, Goods::listOf(entry), form), first - Point{0, height});
		height += RankingRewardParts::getStep(form);
	}
	// Two entries with a step of 100 make a group 252 high: 200 for the rows and 52 for the title.
	ui::setHeight(group, height + titleHeight);
	return height + titleHeight;
}

float Self::setCountGroup(int number, const CountKeys& keys, const char* unit, float top)
{
	using Row = SokkosenPointRewardParts;
	static constexpr float rowStep = 54, margins = 98;
	// Goes in step with keys: the first list of entries gets the first span, and so on. Change the
	// order of one and the other must follow.
	const auto spans = dataPool().isTenka() ? std::array{Row::day, Row::total, Row::noSpan}
	                                        : std::array{Row::day, Row::league, Row::period};

	Widget* const frame = find(format("img_frame_reward%d", number));
	const Point first = ui::hideMark(find(format("img_reward%d_dummy", number)));
	float height = 0;
	for (std::size_t i = 0; i < keys.size(); ++i) {
		const Ref<Array> entries = getEntries(keys[i]);
		// The rows of all three lists run on in one column, as height isn't reset between them.
		for (const auto each : *entries) {
			const auto* const entry = as<Dictionary>(each);
			const Ref<Dictionary> input = Dictionary::create();
			// In these lists "rank" holds the number of wins or joins that is asked for, not a
			// place in a ranking.
			input->set("condition", comController::getDictParamInt(entry, "rank"));
			input->set("rewards", Goods::describe(Goods::listOf(entry), Goods::presentName));
			input->set("is_obtained", comController::getDictParamInt(entry, "is_obtained"));
			input->set("p_type", int(spans[i]));
			input->set("rewardunit_str", unit);
			const Ref<Row> row = make<Row>();
			row->setParam(ui::loadPanel("8_6_2_sokko_reward/reward_pnl4", "reward_pnl4"), input);
			ui::add(frame, row, first - Point{0, height});
			height += rowStep;
		}
	}
	// The frame is drawn with one row in it. Four rows take 216, so it grows by 162.
	ui::grow(frame, height - rowStep);
	if (Widget* const panel = find(format("img_pnl_reward%d", number))) {
		// Measured from the same mark as the ranking groups, so that top means the same for both
		// kinds.
		panel->setPosition(ui::getPlace(find("img_pnl_reward3")) - Point{0, top});
		ui::setHeight(panel, height + margins);
	}
	return height + margins;
}

void Self::changeTab(Widget* button)
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("classtype", button->getTag());
	setFooterPage(FooterPageID::guildWarRewards, param);
}

void Self::onPushButtonBack()
{
	// Going back is used up by the first tap, so further taps send no request. If the request
	// fails, allowBack restores it; otherwise the player would be stuck here.
	if (takeBack())
		QVAPIHelper::callUnionBattle({this, &Self::changeSceneSokkosenTop}, {this, &Self::allowBack});
}
