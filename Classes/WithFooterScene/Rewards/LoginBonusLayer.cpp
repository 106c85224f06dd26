/*
 * Shows the login bonuses one after the other, each with its own view, background and period.
 * `initLayer` turns the records into campaigns and fills their views, either as a sheet with one
 * field per reward or as a running total, and then empties the records. `changeBonusType` shows
 * the campaign at `next_` and moves on; after the last one it leads to the menu page. A tapped
 * field finds its reward in `rewards_` through its tag.
 */
#include "Classes/WithFooterScene/Rewards/LoginBonusLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/armature/Armature.h"
#include "engine/ui/Widgets.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <algorithm>
#include <optional>

enum ChildTag { groupTag = 1, detailTag = 2 };

// A field's tag is this plus its index in `rewards_`, which runs on across all sheets.
static constexpr int firstFieldTag = 5000;

void LoginBonusLayer::onEnterTransitionDidFinish()
{
	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	group_ = ui::addLayout(*this, "1_4_1_login_bonus", 0, groupTag);
	// Fills `campaigns_`, so it must come before the check below.
	initLayer();
	UIWidgetUtil::setButtonSelector(group_, "btn_next", {this, &LoginBonusLayer::changeBonusType});
	UIWidgetUtil::setVisible(group_, "btn_menu", false);
	UIWidgetUtil::setVisible(group_, "img_date", false);
	if (campaigns_.empty())
		schedule({this, &LoginBonusLayer::onMenuButton}); // leaves as soon as the hub lets it
	else
		changeBonusType();
	showHeader(HeaderPanel::loginBonus, FooterPageID::home);
	getWithFooterScene()->footerSetVisible(false);

	petals_ = AnimeLoader::create(getLayoutFile("1_4_1_bonus_anm"));
	const Ref<Armature> petals = petals_->createArmature();
	petals->setPosition(comController::getUsableScreenCenter());
	petals->play("loop");
	group_->addChild(petals);
}

void LoginBonusLayer::onExit()
{
	// The footer was hidden on entry and has to come back for the pages that follow.
	if (WithFooterScene* const hub = getWithFooterScene())
		hub->footerSetVisible(true);
	FooterSceneMainLayerBase::onExit();
}

void LoginBonusLayer::initLayer()
{
	ui::take(group_, "img_item_get");
	// The samples in the layout stay hidden; what a campaign shows is a copy of one.
	if (const Widget* const root = group_->getByName("1_4_1_login_bonus"))
		for (const Ref<Widget>& sample : root->getWidgets())
			if (sample->getName().starts_with("img_item_"))
				sample->setVisible(false);

	for (const Ref<Dictionary>& record : Records::at("login_bonus")) {
		const Ref<LoginBonusData> bonus = LoginBonusData::create(record);
		std::vector<LoginReward> rewards;
		// Days with an id of 0 give no reward. A bonus left without any gets no campaign, so the
		// fill methods are called only when `item_id` exists.
		for (int day = 0; bonus->item_id() && day < bonus->item_id()->size(); ++day)
			if (const int id = intOf(bonus->item_id()->get(day))) {
				const LoginReward& reward = rewards.emplace_back(*bonus, day);
				LOG_DEBUG("item_id:%d,type:%d,num:%d", id, comController::getArrayParamInt(bonus->item_type(), day),
				          reward.number);
			}
		if (rewards.empty())
			continue;
		const Widget* const sample = LoginReward::findSample(group_, *bonus);
		if (!sample) {
			LOG_WARNING("img_item_list_ not exist");
			continue;
		}
		// Named by the campaign's index, which is the size before the push: the first is
		// `img_items_0`.
		const Ref<Widget> view = LoginReward::copySample(*sample, format("img_items_%d", int(campaigns_.size())));
		campaigns_.push_back({bonus, view});
		if (bonus->is_total())
			fillTotal(*view, *bonus);
		else
			fillSheet(*view, *bonus, rewards);
	}
	// The home page would take them for today's, and celebrate them.
	dataPool().getPoolDictionary()->set("login_bonus", Array::create());
}

void LoginBonusLayer::fillTotal(const Widget& view, const LoginBonusData& bonus)
{
	int day = bonus.count();
	std::optional<LoginReward> reward;
	// A reward given in the record itself goes first, and its day is the login count. Otherwise
	// the latest day with an item is searched for.
	if (comController::getDictParamInt(bonus.reward_item(), "id") > 0) {
		reward.emplace(bonus.reward_item());
	} else {
		// With a count of 5 and the ids 11, 0, 12, 0, the search starts at day 4, steps over its 0
		// and stops at day 3 with 12. The limit to the list's size keeps the index in range, and a
		// result of 0 means no reward.
		for (day = std::min(day, bonus.item_id()->size()); day > 0 && intOf(bonus.item_id()->get(day - 1)) <= 0;)
			--day;
		if (day > 0)
			reward.emplace(bonus, day - 1);
	}

	UIWidgetUtil::setLabel(&view, "txt_total_login_days", format("累計ログイン日数：%d日", bonus.count()));
	UIWidgetUtil::setVisible(&view, "img_item_total_0", reward.has_value());
	UIWidgetUtil::setVisible(&view, "img_item_total_1", false);
	if (!reward)
		return;
	const Widget* const part = view.getByName("img_item_total_0");
	reward->show(part);
	UIWidgetUtil::setLabel(part, "txt_item_info", format("%d日目のログインボーナス", day));
	UIWidgetUtil::setVisible(part, "img_sumi", false);
}

void LoginBonusLayer::fillSheet(Widget& view, const LoginBonusData& bonus, const std::vector<LoginReward>& rewards)
{
	const Ref<Widget> sample = ui::loadPart("1_4_1_login_bonus/1_4_1_login_bonus_parts", "img_frame_0");
	std::vector<Point> places;
	// Each mark is taken out of the view and only its place is kept. The first missing number ends
	// the loop.
	while (const Ref<Widget> mark = ui::take(&view, format("img_frame_%d", int(places.size()))))
		places.push_back(mark->getPosition());

	// The shorter of the two decides: rewards beyond the last mark get no field, and marks beyond
	// the last reward stay empty.
	for (std::size_t day = 0; day < std::min(places.size(), rewards.size()); ++day) {
		const Ref<Widget> field = sample->clone();
		field->setPosition(places[day]);
		field->setTouchable(true);
		field->setTap({this, &LoginBonusLayer::pushItem});
		// Read before the reward is added on the next line, so the tag matches that reward's
		// index. After a sheet of seven, the next sheet starts at 5007.
		view.addChild(field, 0, firstFieldTag + int(rewards_.size()));
		rewards_.emplace_back(rewards[day]).showDay(field, int(day));
		// With a count of 3, the first three fields are stamped.
		if (int(day) < bonus.count())
			LoginReward::addStamp(field->getByName("img_item"));
	}
}

void LoginBonusLayer::changeBonusType()
{
	// Reached from the button after the last campaign. With two campaigns, entry shows the first,
	// one tap the second, and another tap leaves.
	if (next_ >= campaigns_.size())
		return onMenuButton();
	const Campaign& shown = campaigns_[next_];
	LOG_DEBUG("_bonus_type_now:%d, m_gra_ids:%d", int(next_), shown.data->gra_id_bg());
	++next_;
	const std::string period = LoginReward::getPeriod(*shown.data);
	UIWidgetUtil::setImage(group_, "img_bg", FileResource::getLoginBonusBG(shown.data->gra_id_bg()));
	UIWidgetUtil::setVisible(group_, "img_date", !period.empty());
	UIWidgetUtil::setLabel(group_, "txt_date", period);
	// Compares addresses, so exactly one view is visible. `campaigns_` must not change while
	// `shown` refers into it.
	for (const Campaign& campaign : campaigns_)
		campaign.view->setVisible(&campaign == &shown);
	showNextReward(*shown.data);

	// `next_` has already moved on, so this holds while the last campaign is on show. The button
	// then takes the menu button's pictures, since its next tap leads there.
	if (Button* const button = UIWidgetUtil::getButtonWidget(group_, "btn_next");
	    button && next_ == campaigns_.size()) {
		button->setNormalPicture("141_btn_menu_def.png", PictureFrom::frame);
		button->setDisabledPicture("141_btn_menu_no.png", PictureFrom::frame);
	}
}

void LoginBonusLayer::onMenuButton()
{
	setFooterPage(FooterPageID::menu);
}

void LoginBonusLayer::showNextReward(const LoginBonusData& bonus)
{
	const Dictionary* const next = bonus.next_reward_item();
	const bool hasNext = comController::getDictParamInt(next, "id") != 0;
	for (const char* const name : {"img_117_column_next", "txt_141_next_item_name", "txt_141_next_item_num"})
		UIWidgetUtil::setOpacity(group_, name, hasNext ? 255 : 0);
	// The texts stay as they were, but are fully transparent by now.
	if (!hasNext)
		return;
	const LoginReward reward(next);
	// A total bonus names the day of its next reward; the other kind just says that it comes next
	// time.
	const std::string when = bonus.is_total() ? format("%d日目は　", intOf(next->get("day"))) : "次回は　";
	UIWidgetUtil::setLabel(group_, "txt_141_next_item_name", when + reward.getNameAndRarity());
	UIWidgetUtil::setLabel(group_, "txt_141_next_item_num", reward.getAmount());
}

void LoginBonusLayer::pushItem(Widget* field)
{
	const int index = field->getTag() - firstFieldTag;
	LOG_DEBUG("itemall_idx:%d", index);
	// The cast turns a negative index into a huge number, so one comparison covers both ends: a
	// tag of 4999 gives -1 and is refused.
	if (std::size_t(index) >= rewards_.size())
		LOG_WARNING("bad itemall_idx:%d,itemallnum:%d", index, int(rewards_.size()));
	else
		initLayerDetail(rewards_[std::size_t(index)]);
}

void LoginBonusLayer::initLayerDetail(const LoginReward& reward)
{
	// Order 1 puts it above the page's layout at 0, and the tag is how `closeDetail` finds it
	// again.
	const Ref<LayoutGroup> detail = ui::addLayout(*this, "1_4_1_login_bonus/1_4_1_login_bonus_info", 1, detailTag);
	for (const char* const name : {"btn_close", "btn_ok", "12_1_1_dialog"})
		ui::setTap(detail, name, {this, &LoginBonusLayer::closeDetail});
	reward.showPicture(detail);
	UIWidgetUtil::setLabel(detail, "txt_name", reward.getNameAndRarity());
	UIWidgetUtil::setLabel(detail, "txt_num", reward.getAmount());
}

void LoginBonusLayer::closeDetail()
{
	removeChildByTag(detailTag);
}
