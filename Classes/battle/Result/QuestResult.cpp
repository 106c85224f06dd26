/*
 * Builds the result screen of a quest battle and leads through it in stages: money, experience,
 * cards, items, details of new cards, then the buttons. Each stage starts the next through the end
 * of an animation or a timer, and stage_ tells a tap what it may cut short. The card and item
 * panels are filled before the first animation and set going in their own stages. Once all is
 * shown, dropMode_ says which of the two is in view, and arrows or a swipe change it. The tutorial
 * takes its own way out, by the table of lessons.
 */
#include "Classes/battle/Result/QuestResult.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/ResultPanelParts.h"
#include "Classes/battle/Result/Rewards.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Action.h"
#include "engine/ui/ScrollView.h"
#include "net/Screens.h"
#include "util/FileResource.h"

namespace {

/// The battles of the story's tutorial: the talk that ends each, and where it leads.
struct Lesson {
	int id, talk, scene, progress;
};
constexpr Lesson lessons[] = {{402, 390, 23, 403}, {405, 450, 26, 407}, {407, 520, 29, 501}, {507, 0, 38, 601}};

// Null for an id outside the table, so callers have to test the result.
const Lesson* findLesson(int id)
{
	const auto found = std::ranges::find(lessons, id, &Lesson::id);
	return found == std::end(lessons) ? nullptr : found;
}

/// The items lie one screen to the left of the cards.
constexpr Point panelInView{320, 250};
constexpr float panelDistance = 640;

} // namespace

Ref<QuestResult> QuestResult::create()
{
	return make<QuestResult>();
}

// --- building --------------------------------------------------------------------------------------------------------

void QuestResult::settingResultView()
{
	loadLayout("7_2_1_quest_result/7_2_1_quest_result");
	if (!isWon())
		UIWidgetUtil::setImage(layout_, "img_title", "721_logo_title2.png", PictureFrom::frame);
	setText("txt_quest_name", getBattleTitle());
	settingMoney();
	// Hidden before the items are placed, since settingItemPanel() shows these two again for an
	// item with an extra.
	setShown({"img_icon_saiun1", "txt_saiun1"}, false);
	if (isWon()) {
		settingCardPanel();
		settingItemPanel();
	}
	// After a defeat no panel has been placed, so both of these texts appear.
	setShown({"txt_no_card"}, cardPanels_.empty());
	setShown({"txt_no_item"}, itemPanels_.empty());
	settingButtons();
	settingResultViewCommon();

	// The buttons stay dead until viewBtnFunc2() has shown the last stage.
	buttonsEnabled_ = false;
	needOpenCastleBattlePopUp = isCastleBattleOccer();
	needOpenReviewPopUp_ = isOpenReviewDialog();
	needOpenAdvicePopUp_ = isBeginnerDialog();
	checkNeedOpenLevelUpAfterTutorial();
	animationStart0();
	startListening(touchOrder::beforePopup);
}

int QuestResult::getRewardMoney()
{
	return Rewards::sum(getRewardItemsAll(), Rewards::money);
}

// Dropped coins, the scenario's own coins and the money among the rewards, all added as doubles
// before the sum becomes an int. A defeat brings 0.
int QuestResult::getClearGetMoney()
{
	const double dropped = screenBattle::sharedInstance()->getDropMoney();
	return isWon() ? toInt(dropped + getBattleInt("scenario", "clear_coin") + getRewardMoney()) : 0;
}

void QuestResult::settingMoney()
{
	static constexpr int coinItem = 1;
	money_.setTotal(getClearGetMoney());
	setText("txt_money2", comController::addCommaAndPlus(money_.getTotal()));
	// Starts from the coins held before the battle; updateGetMoney() counts it up from there.
	setNumber("txt_money3", battleDataController::getBattleStartParam_Coin());
	setShown({"txt_money2", "txt_money3", "img_money"}, false);
	UIWidgetUtil::setImage(layout_, "img_item1", FileResource::getItemIcon(coinItem));
	UIWidgetUtil::setImage(layout_, "img_item2", FileResource::getExpIcon());
}

// Hangs the panel into the next numbered slot of the layout: with two already placed, the third
// card goes to "img_card_base3". False means that the slots have run out. The list holds weak
// references only, as the layout owns the panels.
bool QuestResult::place(const char* places, ResultPanelParts* panel, std::vector<Weak<ResultPanelParts>>& placed)
{
	static constexpr int panelTag = 100;
	Widget* const base = layout_->getByName(places + std::to_string(placed.size() + 1));
	if (!base)
		return false;
	base->addChild(panel, 0, panelTag);
	panel->setFlashDelay(0);
	placed.emplace_back(panel);
	return true;
}

void QuestResult::settingCardPanel()
{
	for (const Rewards::Entry& card : Rewards::mergeCards(screenBattle::sharedInstance()->getResultCardList(),
	                                                      Rewards::getRewardCards(getRewardItemsAll()))) {
		// An id without a panel is passed over and leaves no gap, because slots are numbered by
		// the panels placed.
		const Ref<battleResultCardPanelParts> panel = battleResultCardPanelParts::create(card.id);
		if (!panel)
			continue;
		// Leaving here also keeps a card without a slot out of newCards_, so no detail window
		// opens for it.
		if (!place("img_card_base", panel, cardPanels_))
			break;
		panel->setGetNum(card.count);
		panel->setNewFlag(card.isNew);
		if (card.isNew)
			newCards_.push_back(card.id);
	}
}

void QuestResult::settingItemPanel()
{
	for (const Rewards::Entry& item : Rewards::mergeItems(screenBattle::sharedInstance()->getResultItemList(),
	                                                      Rewards::getRewardItems(getRewardItemsAll()))) {
		const Ref<battleResultItemPanelParts> panel = battleResultItemPanelParts::create(item.id);
		if (!panel)
			continue;
		if (!place("img_item_base", panel, itemPanels_))
			break;
		panel->setItemVolume(item.count);
		panel->setExtraFlag(item.extra > 0);
		if (item.extra > 0)
			setShown({"img_icon_saiun1", "txt_saiun1"});
	}
}

void QuestResult::settingButtons()
{
	// Where no talk leads on, the button does: after the last lesson, and when the server has him at another step.
	const Lesson* const lesson = findLesson(getTutorialId());
	const bool isLastLesson = lesson && lesson->talk == 0;
	// Within the tutorial the button is left out only while a lesson's talk is to lead on.
	setButton("btn_next", {this, &QuestResult::button_push_next}, !isTutorial() || !lesson || isLastLesson);
	if (isLastLesson || !isWon())
		setButtonPictures("btn_next", isLastLesson ? "721_btn_next2" : "721_btn_again");

	const bool hasSieges = isCastleBattleGo() >= 1;
	setButton("btn_castle", {this, hasSieges ? &QuestResult::button_push_castle : &QuestResult::button_push_banner},
	          !isTutorial());
	if (!hasSieges || isFirstCastleFound())
		setButtonPictures("btn_castle", "721_btn_gacha");
	setButton("btn_bushomenu", {this, &QuestResult::button_push_kyouka}, !isTutorial());
	setButton("btn_mypage", {this, &QuestResult::button_push_mypage}, !isTutorial());
	setButton("btn_left", {this, &QuestResult::button_push_dropmode_left});
	setButton("btn_right", {this, &QuestResult::button_push_dropmode_right});
	// The arrows come with setDropMode(), the other two with the last stage.
	setShown({"img_castle_balloon", "btn_mypage", "btn_left", "btn_right"}, false);
}

// --- stages ----------------------------------------------------------------------------------------------------------

void QuestResult::animationStart0()
{
	playAction("anim1", {this, &QuestResult::animationStart1});
	playJingleAfter(jingle::panel, 1 / 6.f);
}

void QuestResult::animationStart1()
{
	stage_ = Step::counting;
	schedule({this, &QuestResult::updateAnime1});
	playJingle(jingle::judgement);
	setShown({"img_money", "txt_money2", "txt_money3"});
}

void QuestResult::updateAnime1()
{
	// The order matters: experience isn't touched until updateGetMoney() returns true, which it
	// then does on each later frame.
	if (!updateGetMoney() || !updateExp())
		return;
	unschedule({this, &QuestResult::updateAnime1});
	animationStart2();
}

bool QuestResult::updateGetMoney()
{
	if (isMoneyCounted_)
		return true;
	const int step = money_.step();
	const std::int64_t before = battleDataController::getBattleStartParam_Coin();
	// The sum shown never passes the coins held after the battle. With 900 before, 300 won and
	// 1,000 after, the count stops at 1,000.
	setNumber("txt_money3",
	          std::min<std::int64_t>(before + money_.getShown(), battleDataController::getBattleEndParam_Coin()));
	// A step of 0 means that the count has ended; the experience bar appears in that same frame.
	if (step > 0)
		return false;
	isMoneyCounted_ = true;
	if (money_.getTotal() > 0)
		playJingle(jingle::allCounted);
	showExpBar();
	return true;
}

void QuestResult::animationStart2()
{
	stage_ = Step::cards;
	scheduleOnce({this, &QuestResult::viewCardFunc}, 0.2f);
}

void QuestResult::viewCardFunc()
{
	scheduleOnce({this, &QuestResult::viewCardFunc2}, 0.1f);
}

void QuestResult::viewCardFunc2()
{
	playAction("anim2", {this, &QuestResult::animationStart3});
	playJingle(jingle::panel);
}

// Both a tap and the end of "anim2" lead here; the stage lets only the first of them through.
void QuestResult::animationStart3()
{
	if (stage_ > Step::cards)
		return;
	// A tap may come before the cards have set out; they still have to be seen.
	unschedule({this, &QuestResult::viewCardFunc});
	unschedule({this, &QuestResult::viewCardFunc2});
	playAction("cards");
	for (ResultPanelParts* panel : cardPanels_)
		panel->setAnimeStart();
	stage_ = Step::items;
	// Taps are ignored until viewItemFunc() runs. Otherwise one could start the items before their
	// panel has come in.
	isTouchable_ = false;
	scheduleOnce({this, &QuestResult::viewItemFunc}, cardPanels_.empty() ? 0.3f : 1.2f);
}

void QuestResult::viewItemFunc()
{
	isTouchable_ = true;
	playAction("anim3", {this, &QuestResult::animationStart4});
	playJingle(jingle::panel);
}

// Guarded like animationStart3(), as a tap may come before the end of "anim3".
void QuestResult::animationStart4()
{
	if (stage_ > Step::items)
		return;
	for (ResultPanelParts* panel : itemPanels_)
		panel->setAnimeStart();
	stage_ = Step::newCards;
	setDropMode(DropMode::items);
	// Waits half a second for each item and 0.4 s more: three items give 1.9 s, none gives no
	// wait.
	scheduleOnce({this, &QuestResult::viewNewCardDetail},
	             itemPanels_.empty() ? 0 : float(itemPanels_.size()) * 0.5f + 0.4f);
}

// Shows one new card at a time. Closing its window calls this again after half a second, until the
// list is empty and the buttons follow.
void QuestResult::viewNewCardDetail()
{
	static constexpr int z = 1, tag = 2222;
	if (newCards_.empty())
		return scheduleOnce({this, &QuestResult::viewBtnFunc2}, 0.1f);
	addChild(BusyouInfoLayer::createZukan(newCards_.front(), {this, &QuestResult::viewNewCardDetailClose}), z, tag);
	newCards_.pop_front();
}

void QuestResult::viewNewCardDetailClose(Node* popup)
{
	popup->removeFromParent();
	scheduleOnce({this, &QuestResult::viewNewCardDetail}, 0.5f);
}

void QuestResult::viewBtnFunc2()
{
	static constexpr int helperOfTheGame = 4;
	addAction("anim4");
	setShown({"btn_mypage"});
	buttonsEnabled_ = true;
	stage_ = Step::done;
	// The tutorial ends here, with a talk where the lesson has one, and gets none of the dialogs
	// below.
	if (isTutorial()) {
		if (const Lesson* const lesson = findLesson(getTutorialId()); lesson && lesson->talk != 0)
			tutorialAdventurePlay(lesson->talk);
		return;
	}
	setShown({"img_castle_balloon"}, isCastleBattleGo() > 0 && !isFirstCastleFound());
	if (getBattleInt("helper_info", "social_status") == helperOfTheGame)
		checkAndOpenEtcPopup();
	else
		openHelperDialog();
}

// What a tap does depends on the stage. While counting, it hurries the money first, and the
// experience only once the money is done. During the new cards it does nothing.
void QuestResult::skip()
{
	if (!isTouchable_)
		return;
	if (stage_ == Step::counting)
		isMoneyCounted_ ? hurryExp() : money_.hurry();
	else if (stage_ == Step::cards)
		animationStart3();
	else if (stage_ == Step::items)
		animationStart4();
	else if (stage_ == Step::done && !leaving_)
		openCastleBattleOccerPopUp();
}

void QuestResult::goNextScene()
{
	screenBattle::sharedInstance()->releaseFinger();
	// If a popup opens, the player stays on this screen, and leaving_ is taken back so that he can
	// leave later.
	if (openCastleBattleOccerPopUp()) {
		leaving_ = false;
		return;
	}
	ui::playTap();
	// A lost battle leads to the quests even within the tutorial; the lesson's next scene needs a
	// victory.
	if (!isWon() || !isTutorial())
		openPage(FooterPageID::questTop);
	else if (const Lesson* const lesson = findLesson(getTutorialId()))
		SceneController::sharedController().setNextTutorialScene(TargetScenes(lesson->scene), lesson->progress);
	else // the server has him at another step, to which the title leads
		Screens::get().restart();
}

// --- between cards and items -----------------------------------------------------------------------------------------

void QuestResult::setDropMode(DropMode mode)
{
	dropMode_ = mode;
	setShown({"btn_left"}, mode == DropMode::cards);
	setShown({"btn_right"}, mode == DropMode::items);
}

void QuestResult::slideByButton(DropMode from)
{
	if (!isBaseButtonUsable() || dropMode_ != from)
		return;
	playJingle(jingle::panel);
	// Set before the animation starts, so that neither an arrow nor a swipe can begin a second
	// slide on top of it.
	dropMode_ = DropMode::sliding;
	if (from == DropMode::items)
		addAction("anim5", {this, &QuestResult::dropItemModeChangedToBusyou});
	else
		addAction("anim6", {this, &QuestResult::dropItemModeChangedToItem});
}

// The base class sees each touch, even one that is no swipe. Its answer isn't used: only a touch
// on the swipe area, with everything shown and no slide under way, is followed further.
bool QuestResult::touchBegan(Touch& touch)
{
	BattleResult::touchBegan(touch);
	const Widget* const area = layout_->getByName("img_touch_dummy");
	if (!isDone() || isHeld() || dropMode_ == DropMode::sliding || !area || !area->isHit(touch.getLocation()))
		return false;
	dragStart_.reset();
	// A touch that never becomes a drag leaves this at 0, by which touchEnded() knows that there
	// is nothing to move.
	dragOffset_ = 0;
	return true;
}

void QuestResult::touchMoved(Touch& touch)
{
	if (dropMode_ == DropMode::sliding)
		return;
	if (!dragStart_ && std::abs(touch.getLocation().x - touch.getStart().x) < ScrollView::dragStart)
		return; // a tap on an arrow, by a hand that isn't still
	// The way is measured from where the drag was recognised, not from where the finger came down,
	// so the panels don't jump at the start.
	dragStart_ = dragStart_.value_or(touch.getLocation().x);
	const float way = touch.getLocation().x - *dragStart_;
	// Only the side with the other panel gives way. If the drag began at 220 and the finger is at
	// 300, the cards move by 80, while the items would stay at 0.
	dragOffset_ = dropMode_ == DropMode::cards ? std::max(way, 0.f) : std::min(way, 0.f);
	movePanels(dropMode_, dragOffset_, 0);
}

void QuestResult::touchEnded(Touch&)
{
	static constexpr float leastSwipe = 100, seconds = 0.5f;
	if (dragOffset_ == 0 || dropMode_ == DropMode::sliding)
		return;
	// More than 100 changes the view, less or just as much springs back. Cards dragged by 130 give
	// true != true, so the items come; dragged by 60 they give true != false, so the cards return.
	const bool toCards = (dropMode_ == DropMode::cards) != (std::abs(dragOffset_) > leastSwipe);
	dropMode_ = DropMode::sliding;
	movePanels(toCards ? DropMode::cards : DropMode::items, 0, seconds);
	// Timed to the length of the movement, so that the mode stays at sliding until the panels have
	// arrived.
	scheduleOnce({this, toCards ? &QuestResult::dropItemModeChangedToBusyou : &QuestResult::dropItemModeChangedToItem},
	             seconds);
}

// Moves both panels as one strip, 640 apart. With the cards in view they stand at 320 and the
// items at -320; an offset of 80 makes that 400 and -240. With the items in view, the cards stand
// at 960. Zero seconds places them at once, as a drag needs.
void QuestResult::movePanels(DropMode view, float offset, float seconds)
{
	const Point cards = panelInView + Point{(view == DropMode::cards ? 0 : panelDistance) + offset, 0};
	for (const auto& [name, at] : {std::pair{"img_card", cards}, {"img_item", cards - Point{panelDistance, 0}}}) {
		Widget* const panel = layout_->getByName(name);
		if (panel && seconds > 0)
			panel->runAction(engine::moveTo(seconds, at));
		else if (panel)
			panel->setPosition(at);
	}
}
