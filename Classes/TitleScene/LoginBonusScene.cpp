/*
 * Walks the player through the granted login bonuses and then goes home. Once the scene has come
 * in, each usable bonus from the data pool becomes a page with its widgets built in advance.
 * `changeBonusType` opens a page, and a chain of phase methods follows, handing on by timer,
 * animation end or slide. They share `phase_`: in three of its values the chain rests, and only
 * `pushNextButton` leads on from there. At the end the bonuses are taken out of the data pool.
 */
#include "Classes/TitleScene/LoginBonusScene.h"

#include "Classes/SceneController.h"
#include "Classes/TargetScenes.h"
#include "Classes/WithFooterScene/Common/Goods/LoginReward.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/armature/Armature.h"
#include "engine/scene/Action.h"
#include "engine/ui/Widget.h"
#include "net/QVDataPool.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <algorithm>
#include <cmath>
#include <vector>

static constexpr Point screenCenter{320, 480};
static constexpr float slideSeconds = 0.3f, pageRests = 0.5f;

Ref<Scene> LoginBonusScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(create(), 0, 1);
	return scene;
}

void LoginBonusScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();

	group_ = ui::addLayout(*this, "1_4_1_login_bonus", 0, 1);
	UIWidgetUtil::setVisible(group_, "img_117_column_next", false);

	// The pages come first: without any the scene leaves at once, before the armatures exist.
	// `changeBonusType` comes last, since it reads `pages_[0]` and moves `stampFalls_`.
	initLayer();
	if (pages_.empty())
		return phaseEnd();
	initAnimations();
	initButton();
	changeBonusType(0);
}

void LoginBonusScene::initButton()
{
	// A tap on the root does the same as the button, and still works once `phase5` has hidden the
	// button.
	UIWidgetUtil::setButtonSelector(group_, "btn_next", {this, &LoginBonusScene::pushNextButton});
	if (Widget* const root = group_->getByName("1_4_1_login_bonus")) {
		root->setTouchable(true);
		root->setTap({this, &LoginBonusScene::pushNextButton});
	}
}

void LoginBonusScene::initAnimations()
{
	// The order is relied on below: 0 is the falling stamp, 1 runs in a loop, 2 is the prompt to
	// tap.
	const std::string files[] = {getAnimeFile("stamp_sumi"), getLayoutFile("1_4_1_bonus_anm"),
	                             getAnimeFile("tap_screen")};
	Ref<Armature> armatures[3];
	for (std::size_t i = 0; i < std::size(files); ++i) {
		loaders_[i] = AnimeLoader::create(files[i]);
		armatures[i] = loaders_[i]->createArmature();
		armatures[i]->setPosition(screenCenter);
		addChild(armatures[i]);
	}
	stampFalls_ = armatures[0];
	stampFalls_->setMovementEvent({this, &LoginBonusScene::onAnimFinish});
	stampFalls_->play("03_null");
	armatures[1]->play("loop", Armature::Loop::yes);
	prompt_ = armatures[2];
	prompt_->play("03_null");
}

// --- pages -----------------------------------------------------------------------------------------------------------

void LoginBonusScene::initLayer()
{
	static constexpr float beyond = 20;
	const Widget* const root = group_->getByName("1_4_1_login_bonus");
	if (!root)
		return;
	if (Widget* const menu = group_->getByName("btn_menu"))
		menu->removeFromParent();
	for (const Ref<Widget>& sample : root->getWidgets())
		if (sample->getName().starts_with("img_item_"))
			sample->setVisible(false);

	// `right_` lies 20 beyond the right edge, and `left_` allows for the scaled width: at x = 320,
	// with width 600 and scale 1, it is −920. Total pages use `right_` and `in_` too.
	if (const Widget* const window = group_->getByName("img_item_get")) {
		in_ = window->getPosition();
		right_ = {comController::getUsableScreenSize().width + beyond, in_.y};
		left_ = {-(window->getSize().width * window->getScaleX() + in_.x), in_.y};
	}

	const Array* const bonuses = dataPool().getArray("login_bonus");
	for (int i = 0; bonuses && i < bonuses->size(); ++i) {
		Page page;
		page.data = LoginBonusData::create(comController::getArrayParamDict(bonuses, i));
		if (!hasItem(*page.data) || comController::getDictParamInt(page.data->reward_item(), "id") == 0)
			continue;
		const Widget* const sample = LoginReward::findSample(group_, *page.data);
		if (!sample) {
			LOG_WARNING("img_item_list_ not exist");
			continue;
		}
		page.widget = LoginReward::copySample(*sample, format("img_items_%d", int(pages_.size())));
		// `pages_` holds its own copy from here on, so `fillSheet` gets an index: it must store
		// the stamp and the window in that copy and not in the local `page`.
		pages_.push_back(page);
		if (page.data->is_total())
			fillTotal(*page.widget, *page.data);
		else
			fillSheet(int(pages_.size()) - 1);
	}
}

bool LoginBonusScene::hasItem(const LoginBonusData& bonus)
{
	const Array* const items = bonus.item_id();
	for (int day = 0; items && day < items->size(); ++day)
		if (comController::getArrayParamInt(items, day) != 0)
			return true;
	return false;
}

void LoginBonusScene::fillTotal(Widget& widget, const LoginBonusData& bonus)
{
	widget.setPosition(right_);
	UIWidgetUtil::setLabel(&widget, "txt_total_login_days", format("累計ログイン日数：%d日", bonus.count()));
	UIWidgetUtil::setVisible(&widget, "img_item_total_1", false);
	if (const Widget* const part = widget.getByName("img_item_total_0")) {
		UIWidgetUtil::setLabel(part, "txt_item_info", format("%d日目のログインボーナス", bonus.count()));
		LoginReward(bonus.reward_item()).show(part);
		LoginReward::addStamp(part->getByName("img_sumi"));
	}
}

void LoginBonusScene::fillSheet(int index)
{
	// With item ids 5, 0, 7 the entries are 0 and 2, so field 1 shows item 7. With a `count` of 2,
	// `today` is 1: field 0 is stamped openly, and field 1 gets the hidden stamp and the item
	// window.
	static constexpr int mostDays = 100, usualDays = 10, stampTag = 3100;
	Page& page = pages_[std::size_t(index)];
	const LoginBonusData& bonus = *page.data;
	const int today = bonus.count() - 1;
	const Ref<Widget> sample = ui::tryLoad("1_4_1_login_bonus/1_4_1_login_bonus_parts");
	Widget* const cell = sample ? sample->getByName("img_frame_0") : nullptr;

	// Days without a reward are left out, and the others close up.
	std::vector<int> entries;
	for (int i = 0; bonus.item_id() && i < bonus.item_id()->size(); ++i)
		if (comController::getArrayParamInt(bonus.item_id(), i) != 0)
			entries.push_back(i);

	// A sheet that stands in for a missing one has its own number of days.
	const bool hasOwnSheet = group_->getByName(format("img_item_list_%d", bonus.num())) != nullptr;
	for (int day = 0; day < (hasOwnSheet ? std::min(bonus.num(), mostDays) : usualDays); ++day) {
		const std::string name = format("img_frame_%d", day);
		Widget* const place = page.widget->getByName(name);
		if (!place)
			break;
		// Surplus fields go, and so do all when the pattern for a cell can't be loaded. Then
		// neither stamp nor window is made, and the phases pass over both.
		if (day >= std::ssize(entries) || !cell) {
			place->removeFromParent();
			continue;
		}
		UIWidgetUtil::replaceUIWidget(place, cell, 0, true);

		const int entry = entries[std::size_t(day)];
		const int id = comController::getArrayParamInt(bonus.item_id(), entry);
		const int type = comController::getArrayParamInt(bonus.item_type(), entry);
		const int number = comController::getArrayParamInt(bonus.item_num(), entry);
		// Looked up again by name, since `place` was replaced above.
		const Widget* const shown = page.widget->getByName(name);
		LoginReward(type, id, number).showDay(shown, day);
		if (day > today)
			continue;
		const Ref<Sprite> stamp = LoginReward::addStamp(shown->getByName("img_item"));
		if (day == today) {
			if (stamp) {
				stamp->setVisible(false);
				stamp->setTag(stampTag + index);
			}
			page.stamp = stamp;
			setGetItemWindow2(day, id, type, number, index);
		}
	}
}

void LoginBonusScene::setGetItemWindow2(int day, int id, int type, int number, int page)
{
	static constexpr int outlook = -1;
	// For a day a new window is copied, for −1 the one already there is rewritten. Either way it
	// is put at `right_`, so that the same slide brings it in, even after it has gone out on the
	// left.
	Ref<Widget>& window = pages_[std::size_t(page)].window;
	if (day == outlook) {
		if (!window)
			return;
		UIWidgetUtil::setLabel(window, "txt_frame_title", "次回獲得アイテム");
		UIWidgetUtil::setLabel(window, "txt_login_bonus", "次のログインボーナス");
		UIWidgetUtil::setVisible(window, "img_balloon", false);
	} else if (const Widget* const sample = group_->getByName("img_item_get")) {
		window = LoginReward::copySample(*sample, format("img_item_get%d", page));
		UIWidgetUtil::setLabel(window, "txt_login_bonus", format("%d日目のログインボーナス", day + 1));
	} else {
		return;
	}
	window->setPosition(right_);
	LoginReward(type, id, number).show(window);
}

// --- the course of a page --------------------------------------------------------------------------------------------

void LoginBonusScene::changeBonusType(int index)
{
	page_ = index;
	const Page& page = pages_[std::size_t(index)];
	UIWidgetUtil::setImage(group_, "img_bg", FileResource::getLoginBonusBG(page.data->gra_id_bg()));
	const std::string period = LoginReward::getPeriod(*page.data);
	UIWidgetUtil::setVisible(group_, "img_date", !period.empty());
	UIWidgetUtil::setLabel(group_, "txt_date", period);

	for (const Page& other : pages_)
		for (const Ref<Widget>& widget : {other.widget, other.window})
			if (widget)
				widget->setVisible(&other == &page);

	if (page.data->is_total()) {
		scheduleOnce({this, &LoginBonusScene::phaseTotal1}, pageRests);
	} else {
		// The falling stamp is a child of this layer and the printed one belongs to its field, so
		// the position goes through world coordinates.
		if (page.stamp)
			stampFalls_->setPosition(toNode(page.stamp->getParent()->toWorld(page.stamp->getPosition())));
		scheduleOnce({this, &LoginBonusScene::phase1}, pageRests);
	}
}

void LoginBonusScene::phase1()
{
	phase_ = stamping;
	if (pages_[std::size_t(page_)].stamp)
		stampFalls_->play("01_action");
	else
		phase2_1();
}

void LoginBonusScene::onAnimFinish(Armature*, MovementEvent event)
{
	// `phase_` is `stamping` from the beginning, so the name is checked too: the end of "03_null"
	// must not pass for the fall.
	if (event == MovementEvent::complete && phase_ == stamping && stampFalls_->getMovement() == "01_action")
		phase2();
}

void LoginBonusScene::phase2()
{
	static constexpr float amplitude = 10;
	static constexpr int frames = 6;
	// Reached only after "01_action", which `phase1` plays when the page has a stamp, so `stamp`
	// is set here. The shake takes 6 frames at 30 a second, 0.2 s, and so fits into the rest of
	// 0.5 s.
	phase_ = shaking;
	quakeStart(amplitude, frames);
	stampFalls_->play("03_null");
	pages_[std::size_t(page_)].stamp->setVisible(true);
	scheduleOnce({this, &LoginBonusScene::phase2_1}, pageRests);
}

void LoginBonusScene::phase2_1()
{
	waitForTap(stamped);
}

void LoginBonusScene::phase3()
{
	phase_ = itemComes;
	quakeStop();
	slide(pages_[std::size_t(page_)].window, in_, 0, {this, &LoginBonusScene::phase4});
}

void LoginBonusScene::phase4()
{
	waitForTap(itemShown);
}

void LoginBonusScene::phase5()
{
	phase_ = itemGoes;
	UIWidgetUtil::setVisible(group_, "btn_next", false);
	slide(pages_[std::size_t(page_)].window, left_, slideSeconds, {this, &LoginBonusScene::phase6});
}

void LoginBonusScene::phase6()
{
	phase_ = nextComes;
	const Page& page = pages_[std::size_t(page_)];
	const Dictionary* const next = page.data->next_reward_item();
	const int id = comController::getDictParamInt(next, "id");
	if (id == 0 || !page.window)
		return phase7();
	setGetItemWindow2(-1, id, comController::getDictParamInt(next, "type"), comController::getDictParamInt(next, "num"),
	                  page_);
	slide(page.window, in_, 0, {this, &LoginBonusScene::phase7});
}

void LoginBonusScene::phase7()
{
	waitForTap(nextShown);
}

void LoginBonusScene::phaseTotal1()
{
	// A total page has no stamp and no item window: its whole widget slides in, and a single tap
	// leads on.
	phase_ = stamping;
	slide(pages_[std::size_t(page_)].widget, in_, 0, {this, &LoginBonusScene::phase7});
}

void LoginBonusScene::phaseEnd()
{
	phase_ = ended;
	updateDataPool();
	SceneController::sharedController().setNextScene(TargetScenes::home);
}

void LoginBonusScene::updateDataPool()
{
	// With the list empty, entering the scene again builds no page and goes straight home, so a
	// bonus isn't shown twice.
	dataPool().getPoolDictionary()->set("login_bonus", Array::create());
}

void LoginBonusScene::pushNextButton()
{
	const int phase = phase_;
	if (phase != stamped && phase != itemShown && phase != nextShown) {
		LOG_INFO("phase:%d", phase);
		return;
	}
	prompt_->play("03_null");
	if (phase == stamped) {
		phase3();
	} else if (phase == itemShown) {
		phase5();
	} else {
		// Shuts out taps until `phase1` or `phaseTotal1` runs. If `nextShown` stayed, a second tap
		// during that half second would skip a page.
		phase_ = ended;
		if (page_ + 1 < int(pages_.size()))
			changeBonusType(page_ + 1);
		else
			phaseEnd();
	}
}

void LoginBonusScene::waitForTap(Phase phase)
{
	phase_ = phase;
	prompt_->play("04_action_login_bonus");
}

void LoginBonusScene::slide(Widget* widget, Point to, float rest, Callback<Node*> next)
{
	// A missing widget calls `next` at once, so the chain of phases can't get stuck on it. The
	// rest follows the move: `phase5` hands on after 0.3 + 0.3 = 0.6 s.
	if (widget)
		widget->runAction(sequence(engine::moveTo(slideSeconds, to), wait(rest), call(next)));
	else
		next(this);
}

// --- the shake -------------------------------------------------------------------------------------------------------

void LoginBonusScene::quakeStart(float amplitude, int frames)
{
	static constexpr int endless = 999999;
	if (quakeFramesLeft_ > 0)
		return;
	quakeAmplitude_ = amplitude;
	quakeFramesLeft_ = frames > 0 ? frames : endless;
	quakeFrame_ = 0;
	schedule({this, &LoginBonusScene::quakefunc}, 1.f / 30);
}

void LoginBonusScene::quakeStop()
{
	unschedule({this, &LoginBonusScene::quakefunc});
	quakeFramesLeft_ = 0;
	setPosition(0, 0);
}

void LoginBonusScene::quakefunc()
{
	// The angles are radians, so the layer jumps about: with amplitude 10, frame 0 gives (10, 0)
	// and frame 1 about (−4.5, 7.2). The square keeps the height from going below 0.
	const float n = float(quakeFrame_++), up = std::sin(45 * n);
	setPosition(quakeAmplitude_ * std::cos(90 * n), quakeAmplitude_ * up * up);
	if (--quakeFramesLeft_ <= 0)
		quakeStop();
}
