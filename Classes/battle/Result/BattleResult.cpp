/*
 * Runs what the result screens have in common, fed from the battle's singletons and the data pool.
 * A screen loads its layout first, since the widget helpers work on layout_, then calls
 * settingResultViewCommon and after it updateExp frame by frame until that returns true: the bar
 * fills, the level-up follows, then the tutorial's talks. Taps and the back key pass through
 * takesInput, which turns them away while a popup, a level-up or a talk holds the screen. Buttons
 * that leave set leaving_, which blocks further presses until a failed request clears it.
 */
#include "Classes/battle/Result/BattleResult.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/RankingRequest.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/PlayerLevelUpEffect.h"
#include "Classes/battle/Result/ResultArmature.h"
#include "Classes/battle/Result/Rewards.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/kamostudioUtil/TouchEffect.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "engine/base/Notices.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layouts.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "sound/SoundManager.h"

static constexpr char talkEnded[] = "battleEffectEndTalkFinishEvent";

void BattleResult::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	// The layout doubles as the sign that the view is built, so a second call doesn't build it
	// again.
	if (!layout_)
		settingResultView();
}

void BattleResult::onExit()
{
	// Drops the talk's and the popup buttons' observers together, so no notice reaches a screen
	// that has left.
	notices::ignoreAll(this);
	TouchEffect::remove(touchEffectTag, this);
	Layer::onExit();
}

// --- the battle ------------------------------------------------------------------------------------------------------

Dictionary* BattleResult::getBattleData()
{
	return battleDataController::sharedInstance()->getBattleData();
}

std::string BattleResult::getBattleTitle()
{
	return Records::getText(getBattleData(), "battle_title");
}

Tuning BattleResult::getTuning()
{
	const battleDataController* const data = battleDataController::sharedInstance();
	Tuning tuning;
	for (std::size_t i = 0; i < tuning.size(); ++i)
		tuning[i] = data->getTuningParamaterData(int(i));
	return tuning;
}

bool BattleResult::isWon()
{
	return screenBattle::sharedInstance()->isWin();
}

bool BattleResult::isTutorial()
{
	return screenBattle::sharedInstance()->isTutorial();
}

int BattleResult::getTutorialId()
{
	return screenBattle::sharedInstance()->getTutorialId();
}

Array* BattleResult::getRewardItemsAll()
{
	return comController::getDictParamArray(getBattleData(), "reward", "items");
}

int BattleResult::getRewardExp()
{
	return Rewards::sum(getRewardItemsAll(), Rewards::experience);
}

int BattleResult::getClearGetExp()
{
	const screenBattle* const battle = screenBattle::sharedInstance();
	// Battles with points take the gain from the reply, won or lost. The others add it up here,
	// and a defeat gives 0.
	if (hasPoints(battle->getBattleType()))
		return dataPool().getInt("level_up.exp_gain");
	// The sum starts from a double, so adding the parts can't overflow an int. Drops of 120, a
	// clear bonus of 300 and rewards of 50 give 470.
	return isWon() ? toInt(double(battle->getDropExp()) + getBattleInt("scenario", "clear_EXP") + getRewardExp()) : 0;
}

// --- the layout ------------------------------------------------------------------------------------------------------

void BattleResult::loadLayout(const std::string& name)
{
	layout_ = ui::addLayout(*this, name);
	// Keeps what follows the slash: "a/b" becomes "b.ExportJson". Without a slash find gives npos,
	// npos + 1 wraps to 0, and the whole name stays.
	actionSet_ = name.substr(name.find('/') + 1) + ".ExportJson";
	playAction("ready");
}

void BattleResult::playAction(const char* action, Callback<> finish)
{
	if (!playingAction_.empty())
		layouts::stop(actionSet_, playingAction_);
	addAction(action, finish);
}

void BattleResult::addAction(const char* action, Callback<> finish)
{
	// Only the newest name is remembered. After addAction, playAction stops that newest action and
	// leaves the one before it running.
	playingAction_ = action;
	layouts::play(actionSet_, action, finish);
}

void BattleResult::setShown(Names widgets, bool shown)
{
	// Names that the layout lacks are passed over, so one list can serve different layouts.
	for (const std::string_view name : widgets)
		if (Widget* const widget = layout_->getByName(name))
			widget->setVisible(shown);
}

void BattleResult::setText(std::string_view label, std::string_view text)
{
	UIWidgetUtil::setLabel(layout_, label, text);
}

void BattleResult::setNumber(std::string_view label, std::int64_t number)
{
	setText(label, comController::addComma(number));
}

void BattleResult::setButton(std::string_view button, Callback<Widget*> push, bool isTouchable)
{
	if (Widget* const widget = layout_->getByName(button)) {
		widget->setTap(push);
		widget->setTouchable(isTouchable);
		widget->setBright(isTouchable);
	}
}

void BattleResult::setButtonPictures(std::string_view button, const std::string& name)
{
	if (auto* const widget = layout_->getByName<Button>(button))
		widget->setPictures(name + "_def.png", name + "_no.png", "", PictureFrom::frame);
}

void BattleResult::fitLineTo(std::string_view label)
{
	Widget* const line = layout_->getByName("img_line");
	// The label's width is read now, so its text has to be set first. A label 88 wide gets a line
	// of 100; the line's height stays.
	if (const Widget* const text = layout_->getByName(label); text && line)
		line->setSize(text->getSize().width + 12, line->getSize().height);
}

void BattleResult::addEffects(Names placeholders)
{
	for (const std::string_view name : placeholders)
		if (Widget* const place = layout_->getByName(name)) {
			// Each placeholder gets an armature of its own under effectTag, which is how
			// playEffect finds it again. Where there is no placeholder or no effect, playEffect
			// does nothing.
			const Ref<Armature> effect = createResultArmature("7_2_1_result_effect");
			effect->setFrameEvent({this, &BattleResult::FrameEvent});
			place->addNode(effect, 0, effectTag);
		}
}

void BattleResult::playEffect(std::string_view placeholder, const char* movement)
{
	const Widget* const place = layout_->getByName(placeholder);
	if (auto* const effect = place ? as<Armature>(place->getNodeByTag(effectTag)) : nullptr)
		effect->play(movement);
}

void BattleResult::FrameEvent(Bone*, const std::string& event)
{
	UIWidgetUtil::playSoundAnimeEditerFrameEventForBattleResult(event);
}

void BattleResult::playSE(SoundID sound)
{
	SoundManager::sharedInstance()->playSE(sound);
}

void BattleResult::playJingle(SoundID jingle)
{
	SoundManager::sharedInstance()->playJINGLEforSE(jingle);
}

void BattleResult::playJingleAfter(SoundID jingle, float seconds)
{
	// The jingle's number travels as an Integer object, because the delayed call hands on an
	// object; onJingleDue unpacks it.
	runAction(sequence(wait(seconds), callWith({this, &BattleResult::onJingleDue}, Integer::create(jingle))));
}

bool BattleResult::count(CountUp& number, std::string_view label)
{
	number.step();
	setNumber(label, number.getShown());
	return number.isThrough();
}

// --- taps and the back key -------------------------------------------------------------------------------------------

void BattleResult::startListening(int touchPriority)
{
	listenToTouches(touchPriority, false);
	setBackKeyEnabled(true);
}

PlayerLevelUpEffect* BattleResult::getLevelUp() const
{
	return getChildByTag<PlayerLevelUpEffect>(levelUpTag);
}

bool BattleResult::isPopupOpen() const
{
	// popup_ is a weak pointer and may outlast the popup's stay on the screen, so it counts only
	// while the popup has a parent.
	return DialogLayer::isShowedPopup() || (popup_ && popup_->getParent()) || getChildByTag(discoveryTag);
}

bool BattleResult::isHeld() const
{
	// A tutorial holds the screen for its whole length: there neither a tap nor the back key ever
	// reaches skip().
	return isPopupOpen() || getLevelUp() || isTutorial() || isTalkPlaying_ || isTalkCheckPending_;
}

bool BattleResult::takesInput()
{
	// A level-up gets the tap only when no popup is open, so a tap meant for a popup doesn't hurry
	// what lies under it.
	if (PlayerLevelUpEffect* const levelUp = getLevelUp(); levelUp && !isPopupOpen())
		levelUp->touchFunc();
	return !isHeld();
}

bool BattleResult::touchBegan(Touch& touch)
{
	TouchEffect::show(touch.getLocation(), touchEffectTag, this);
	if (takesInput())
		skip();
	return false;
}

void BattleResult::keyBackClicked()
{
	if (!takesInput())
		return;
	// The back key first hurries the show. Once that is done it opens a raid boss that waits, and
	// only a press that finds none goes on to the next scene.
	if (!isDone())
		skip();
	else if (!openCastleBattleOccerPopUp())
		button_push_next();
}

// --- experience ------------------------------------------------------------------------------------------------------

void BattleResult::settingResultViewCommon()
{
	// The starting level is kept apart from progress_, which moves with the count; updateLevelUp
	// compares the two to see whether a level was gained.
	startLevel_ = battleDataController::getBattleStartParam_Level();
	progress_ = {startLevel_, battleDataController::getBattleStartParam_Exp()};
	// The total has to be set before the label and the bars, as both read it.
	expCount_.setTotal(getClearGetExp());
	setShown({"img_exp_bar", "txt_exp4", "txt_exp3"}, false);
	// At the highest level nothing can be gained, so the label shows a gain of 0 whatever the
	// battle gave.
	setText("txt_exp3", comController::addCommaAndPlus(progress_.isAtTop() ? 0 : expCount_.getTotal()));
	drawExpBar();
	addEffects({"img_exp_dummy1"});
}

void BattleResult::drawExpBar()
{
	UIWidgetUtil::setBar(layout_, "bar_exp1", progress_.getPercent() / 100);
	// The second bar adds what is still to be counted, and so shows where the first will end. With
	// a total of 500 and 200 shown, it looks 300 ahead.
	UIWidgetUtil::setBar(layout_, "bar_exp2", progress_.getPercent(expCount_.getTotal() - expCount_.getShown()) / 100);
	// -1 marks the highest level, which has no next one; the label then shows "-".
	const std::int64_t missing = progress_.isAtTop() ? -1 : progress_.nextLevelExp() - progress_.nowExp();
	setText("txt_exp4", missing < 0 ? "-" : comController::addComma(missing));
}

bool BattleResult::updateExp()
{
	// The && keeps the level-up waiting until the bar has finished. The talk check runs in every
	// frame, as it also has to notice when the level-up has gone.
	return updateLevelUpTutorialCheck(updateExpBar() && updateLevelUp());
}

bool BattleResult::updateExpBar()
{
	// Whoever started at the highest level has no bar to fill, so the count isn't stepped at all.
	if (startLevel_ >= PlayerLevels::highest)
		return true;
	const int step = expCount_.step();
	if (progress_.add(step) && step > 0)
		playEffect("img_exp_dummy1", "anim_exp1");
	drawExpBar();
	// A step of 0 counts as the end. The frame that adds the last experience still returns false,
	// and a gain of nothing ends at once.
	return step == 0;
}

bool BattleResult::updateLevelUp()
{
	static constexpr int z = 1000;
	// True here means there is nothing to wait for: no level was gained, or the effect has already
	// been started.
	if (progress_.level <= startLevel_ || isLevelUpShown_)
		return true;
	// With the delay at 12, twelve calls return false while it runs down to 0, and the thirteenth
	// starts the effect.
	if (levelUpDelay_-- > 0)
		return false;
	isLevelUpShown_ = true;
	const Ref<PlayerLevelUpEffect> effect = PlayerLevelUpEffect::create(startLevel_, progress_.level);
	effect->setPosition(320, 480);
	addChild(effect, z, levelUpTag);
	effect->start();
	// Asks for a talk once the effect is gone. Returning true below doesn't end the show, because
	// updateLevelUpTutorialCheck answers false as long as the effect is a child.
	isTalkCheckPending_ = isNeedOpenLevelUpAfterTutorial();
	return true;
}

// --- the tutorial's talks --------------------------------------------------------------------------------------------

void BattleResult::checkNeedOpenLevelUpAfterTutorial()
{
	enum Talk { castleOpens = 790, guildWarOpens = 860 };
	const QVDataPool& pool = dataPool();
	// 0 stands for no talk. Both fields have to be set before the level-up starts, since
	// updateLevelUp looks at them at that moment.
	castleTalk_ = pool.getInt("tutorial.is_castle_tutorial_started") != 0 ? castleOpens : 0;
	guildWarTalk_ = pool.getInt("tutorial.is_dorvel_tutorial_started") != 0 ? guildWarOpens : 0;
}

bool BattleResult::updateLevelUpTutorialCheck(bool isDone)
{
	if (getLevelUp())
		return false;
	// Taking the flag makes this a single check for each level-up. Later frames only wait for the
	// talk to end.
	if (!std::exchange(isTalkCheckPending_, false))
		return isDone && !isTalkPlaying_;
	// The castle's talk goes first, and only the chosen field is cleared. With 790 and 860 both
	// waiting, 790 plays now and 860 stays for tutorialAdventureFinish.
	if (const int talk = std::exchange(castleTalk_ != 0 ? castleTalk_ : guildWarTalk_, 0))
		tutorialAdventurePlay(talk);
	return false;
}

void BattleResult::tutorialAdventurePlay(int talk)
{
	// The talks that end a lesson's battle come when there is nothing left to hold.
	if (talk != 390 && talk != 450 && talk != 520)
		isTalkPlaying_ = true;
	// The battle hears of the talk's end first, and has cleared it away when the next one begins.
	screenBattle::sharedInstance()->createTutorialAdventure(talk);
	notices::observe(talkEnded, {this, &BattleResult::tutorialAdventureFinish});
}

void BattleResult::tutorialAdventureFinish()
{
	isTalkPlaying_ = false;
	// Has to come before the next talk starts, since that observes the same notice anew and would
	// lose it if this ran later.
	notices::ignore(this, talkEnded);
	// In these three lessons the end of a talk leads straight to the next scene. Elsewhere it
	// makes room for a guild war talk that still waits.
	if (const int lesson = getTutorialId(); lesson == 402 || lesson == 405 || lesson == 407)
		goNextScene();
	else if (guildWarTalk_ != 0)
		tutorialAdventurePlay(std::exchange(guildWarTalk_, 0));
}

// --- buttons ---------------------------------------------------------------------------------------------------------

bool BattleResult::isBaseButtonUsable() const
{
	return !isPopupOpen() && buttonsEnabled_ && !leaving_;
}

bool BattleResult::acceptsPush()
{
	// The order matters: opening the raid boss uses up its flag, so a press that doesn't count
	// mustn't get that far. The press that opens it ends there, and the player presses again after
	// closing it.
	return isBaseButtonUsable() && !openCastleBattleOccerPopUp();
}

bool BattleResult::beginLeaving()
{
	if (!acceptsPush())
		return false;
	ui::playTap();
	// Stays set while the request runs, so a second press can't send another. onHttpError gives
	// the buttons back.
	leaving_ = true;
	return true;
}

void BattleResult::openPage(int page)
{
	SceneController::sharedController().openHubAt(page);
}

// Unlike the buttons that go through beginLeaving, this one plays no tap and doesn't look for a
// raid boss; keyBackClicked does that before calling it.
void BattleResult::button_push_next()
{
	if (!isBaseButtonUsable())
		return;
	leaving_ = true;
	goNextScene();
}

void BattleResult::button_push_mypage()
{
	if (beginLeaving())
		goHome();
}

void BattleResult::goHome()
{
	leaving_ = true;
	QVAPIHelper::callLogin({this, &BattleResult::onLoggedIn}, {this, &BattleResult::onHttpError}, noTag);
}

void BattleResult::onLoggedIn()
{
	openPage(FooterPageID::home);
}

void BattleResult::button_push_banner()
{
	if (beginLeaving())
		goToGacha();
}

void BattleResult::goToGacha()
{
	QVAPIHelper::callGachaInfo({this, &BattleResult::onGachaInfo}, {this, &BattleResult::onHttpError}, gachaInfo);
}

void BattleResult::onGachaInfo()
{
	openPage(FooterPageID::gachaTop);
}

void BattleResult::button_push_castle()
{
	if (beginLeaving())
		goToCastle();
}

void BattleResult::goToCastle()
{
	// Set here as well, because the raid boss's join button comes this way without beginLeaving.
	leaving_ = true;
	QVAPIHelper::callCreateRaidIndex({this, &BattleResult::onRaidIndex}, {this, &BattleResult::onHttpError}, noTag);
}

void BattleResult::onRaidIndex()
{
	SceneController& scenes = SceneController::sharedController();
	// While the castle's tutorial is on, its lesson takes the place of the castle's page.
	if (scenes.isTutorialStatusCastleWithFooterScene())
		scenes.setNextScene(TargetScenes::castleLesson);
	else
		openPage(FooterPageID::castleTop);
}

void BattleResult::button_push_kyouka()
{
	if (beginLeaving())
		openPage(FooterPageID::warlordTop);
}

void BattleResult::button_push_ranking()
{
	if (!beginLeaving())
		return;
	// Without battle data there is no scenario to name, and the ranking is asked for with -1.
	RankingRequest(RankingRequest::endless)
	    .callRanking(getBattleData() ? getBattleInt("scenario", "ID") : -1, {this, &BattleResult::onRanking},
	                 {this, &BattleResult::onHttpError}, noTag);
}

void BattleResult::onRanking()
{
	openPage(FooterPageID::endlessRanking);
}

void BattleResult::onPresentList()
{
	openPage(FooterPageID::presentBox);
}

void BattleResult::button_push_gotoquest()
{
	// Looks at leaving_ alone; neither an open popup nor buttonsEnabled_ stops it.
	if (!std::exchange(leaving_, true))
		openPage(FooterPageID::questTop);
}

void BattleResult::showHelp(int message)
{
	// The help gives way to a raid boss too, but leaves leaving_ alone, as the player stays on
	// this screen.
	if (const Ref<DialogLayer> dialog = acceptsPush() ? DialogLayer::createByDataID_Large(message) : nullptr)
		dialog->show();
}

void BattleResult::button_push_castlehelp1()
{
	showHelp(9);
}

void BattleResult::button_push_kassenhelp1()
{
	showHelp(10);
}

void BattleResult::button_push_kassenhelp2()
{
	showHelp(11);
}
