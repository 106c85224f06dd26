// From the first look at the field to the fight, and the fight's fixed step.
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Result/KassenResult.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/BattleShow.h"
#include "Classes/battle/Shows/BattleTicker.h"
#include "Classes/battle/Shows/PointPanels.h"
#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Skill/effectCutin.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"

namespace {

constexpr Point scroll{0, battleDataController::tallMapShift};
constexpr int startShowFrames = 68;
/// Twice what the march takes; only a broken route needs longer, and the battle doesn't wait for that.
constexpr int mostMarchSteps = 130;
constexpr int framesASecond = 30, countdownFrames = 10 * framesASecond;

void stepFrames(std::initializer_list<BattleShow*> shows)
{
	for (const Ref<BattleShow> show : shows)
		if (show)
			show->frameUpdate();
}

void stepViews(std::initializer_list<BattleShow*> shows)
{
	for (BattleShow* const show : shows)
		if (show)
			show->viewUpdate();
}

} // namespace

// --- the start -------------------------------------------------------------------------------------------------------

void screenBattle::updateFrameScroll()
{
	field_->runAction(
	    sequence(wait(1.5f), easeIn(moveBy(1, scroll), 3), wait(0.1f), call({this, &screenBattle::endScroll})));
}

void screenBattle::endScroll()
{
	const char* const movement = isGuildWar(type_)             ? "anim_sokko"
	                             : type_ == BattleType::castle ? "anim_castle"
	                                                           : "anim_quest";
	startShow_ = BattleShow::create("7_battle_start_anim", movement, startShowFrames);
	startShow_->setVisible(false);
	addChild(startShow_, depth::start);
	if (!isRaid())
		playStartCry();

	phase_ = BattlePhase::marchIn;
	schedule({this, &screenBattle::updateFrameMove}, frameSeconds);
	if (field_->isTallMap())
		updateFrameMoveForCastle();
}

void screenBattle::updateFrameMoveForCastle()
{
	field_->runAction(moveBy(2, -scroll));
}

void screenBattle::playStartCry() const
{
	static constexpr SoundID voices[] = {3, 4, 82, 83};
	SoundManager::sharedInstance()->playVOICE(voices[Random::get().nextBelow(int(std::size(voices)))]);
	SoundManager::sharedInstance()->playJINGLEforSE(jingle::toArms);
}

bool screenBattle::stepStartShow()
{
	if (startShow_) {
		stepFrames({startShow_});
		stepViews({startShow_});
		if (startShow_->isChangedAnimation())
			removeShow(startShow_);
	}
	return !startShow_;
}

void screenBattle::updateFrameMove()
{
	if (isTalkPlaying_)
		return;
	const bool haveArrived = field_->frameUpdateMove() || ++marchSteps_ > mostMarchSteps;
	const bool isShowOver = isRaid() || stepStartShow(); // a raid's comes after the boss
	if (!haveArrived || !isShowOver)
		return;

	unschedule({this, &screenBattle::updateFrameMove});
	showHud();
	if (isGuildWar(type_)) {
		phase_ = BattlePhase::startPoints;
		scheduleOnce({this, &screenBattle::startAddPointGameStart}, 0.01f);
	} else if (isRaid()) {
		startRaidEntrance();
	} else {
		startFighting();
	}
}

void screenBattle::showHud()
{
	hud_->viewAll(true);
	if (isStopped_)
		hud_->isTouchMenuAndSpeed(false);
	if (isGuildWar(type_))
		hud_->setVisiblePoint(false);
	hud_->createExtraPointNum();
	const Ref<BattleTicker> ticker = BattleTicker::createKassenTelop();
	addChild(ticker, depth::ticker);
	ticker_ = ticker.get();
}

/// Only the field stays behind the result screen.
void screenBattle::hideHud()
{
	hud_->viewAll(false);
	for (Node* const part : std::initializer_list<Node*>{hud_, getChildByTag(unitPanelsTag), pointPanels_})
		if (part)
			part->setVisible(false);
	field_->removeCastleHpBar();
	removeShow(countdown_);
	releaseKassenTelop();
}

void screenBattle::releaseKassenTelop()
{
	if (ticker_)
		std::exchange(ticker_, nullptr)->removeFromParent();
}

void screenBattle::startAddPointGameStart()
{
	constexpr Point pointsPanel{70, 800};
	const fieldImage::Units& units = field_->getUnits();
	for (float delay = 0; ZKUnit* const unit : units) {
		const Ref<BattleShow> orb = BattleShow::create("points_dama", "ougidama", 31);
		orb->setLoopFlag(true);
		orb->play();
		orb->setPosition(unit->getPosition() + field_->getPosition());
		const Ref<Action> arrival = unit == units.back()
		                                ? call({this, &screenBattle::endAddPointGameStart})
		                                : callWith({this, &screenBattle::endAddPointGameStartOne}, unit);
		orb->runAction(sequence(wait(delay), moveBy(0.1f, {0, 50}), engine::moveTo(0.1f, pointsPanel), arrival));
		addChild(orb, depth::startOrb);
		startOrbs_.push_back(orb);
		delay += 0.3f;
	}
	if (units.empty())
		endAddPointGameStart();
}

void screenBattle::endAddPointGameStartOne(Object* object)
{
	const ZKUnit* const unit = as<ZKUnit>(object);
	startPower_ = sum(startPower_, unit->getCardPower());
	hud_->updatePointNum(KassenResult::getPoint_DamageNoTokkouOne(startPower_, unit->getHP(), unit->getMaxHP()));
	hud_->setVisiblePoint(true);
}

void screenBattle::endAddPointGameStart()
{
	unschedule({this, &screenBattle::startAddPointGameStart});
	for (Ref<BattleShow>& orb : startOrbs_)
		removeShow(orb);
	startOrbs_.clear();
	startPower_ = 0;
	hud_->updatePointNum(KassenResult::getPoint_DamageNoTokkouUpdate());
	hud_->setVisiblePoint(true);
	startFighting();
}

void screenBattle::startFighting()
{
	phase_ = BattlePhase::fighting;
	if (pointPanels_)
		pointPanels_->endAddPointEffect();
	schedule({this, &screenBattle::gameLoop}, frameSeconds);
	setBackKeyEnabled(true);
}

// --- the loop --------------------------------------------------------------------------------------------------------

void screenBattle::gameLoop(float seconds)
{
	gatheredSeconds_ += seconds;
	if (gatheredSeconds_ < frameSeconds)
		return;
	const bool hasStepped = gameFrameManager();
	if (isFast_)
		updateFrame(0);
	updateView();
	if (hasStepped || isFast_)
		endTick();
}

bool screenBattle::gameFrameManager()
{
	if (gatheredSeconds_ <= frameSeconds)
		return false;
	// What is left over is dropped: a slow device plays the same battle, only more slowly.
	gatheredSeconds_ = 0;
	updateFrame(frameSeconds);
	return true;
}

void screenBattle::updateFrame(float seconds)
{
	if (finger_)
		finger_->setVisible(true);
	if (isTalkPlaying_)
		return guideDuringTalk();
	if (field_->isEffectPause())
		return;

	stepShows(seconds);
	if (isEndRequested_)
		checkWinOrLose();
	if (stepBossIntro())
		return;

	field_->frameUpdateSkill(seconds);
	stepFrames({skillAppear_});
	if (field_->getActiveManager()->getIsPlayFlag())
		return quakefunc();
	if (isEndRequested_) {
		if (!hasPresentationStarted_)
			field_->dieUnitsUpdate();
		return;
	}

	hud_->decOpenScoreDialogDulation();
	if (isStopped_ || isHeldBySkill())
		return;
	field_->frameUpdateForPassiveSkill();
	if (!field_->getPassiveManager()->isStackPlay())
		stepField();
}

/// All that goes on whatever holds the units.
void screenBattle::stepShows(float seconds)
{
	hud_->waveAndEnemyStringAnimUpdate();
	for (ZKUnit* const unit : field_->getUnits())
		unit->updateFrameOnlySlashEffect();
	field_->frameUpdateForAtkObjAndDamage();
	hud_->frameUpdateResorb(seconds);
	if (castleUnit* const castle = field_->getCastleUnit())
		castle->updateFrameAttack();
	stepFrames({timeUpShow_, outcomeShow_, starShow_, countdown_});
}

bool screenBattle::stepBossIntro()
{
	if (!bossShow_)
		return false;
	stepFrames({bossShow_, bossTapShow_});
	if (bossShow_->isChangedAnimation())
		actionBossEnd();
	return isBossIntroPlaying_;
}

bool screenBattle::isHeldBySkill() const
{
	const effectCutin* const cutin = effectCutin::sharedInstance();
	return cutin->getStopForCutin() || cutin->getPlayCutin() || isSkillPlaying_;
}

void screenBattle::stepField()
{
	quakefunc();
	if (selected_ && selected_->isDie())
		dropSelection();

	field_->frameUpdate();
	for (const ZKEnemy* const enemy : deadEnemies_)
		field_->forgetEnemy(enemy);
	deadEnemies_.clear();
	hud_->frameUpdate();

	if (!isEndless_ && frameCount_ + countdownFrames > timeUpFrame_) {
		createTimeUpAnim();
		if (frameCount_ > timeUpFrame_)
			return requestEnd();
	}
	++frameCount_;
}

void screenBattle::createTimeUpAnim()
{
	if (!countdown_) {
		countdown_ = BattleShow::create("battle_count", "count_10", framesASecond);
		countdown_->setPosition(75, 660);
		addChild(countdown_, depth::countdown);
	} else if (const int left = timeUpFrame_ - frameCount_; left >= 0 && left % framesASecond == 0) {
		countdown_->playFrames(format("count_%d", left / framesASecond), 0, framesASecond);
	}
}

void screenBattle::updateView()
{
	stepViews({bossShow_, bossTapShow_});
	for (ZKUnit* const unit : field_->getUnits())
		unit->updateViewOnlySlashEffect();
	field_->viewUpdateSkill();
	stepViews({skillAppear_});
	if (skillAppear_ && skillAppear_->isChangedAnimation())
		removeSkillAppear();
	if (field_->getActiveManager()->getIsPlayFlag())
		return;

	stepViews({timeUpShow_, outcomeShow_, starShow_, countdown_});
	hud_->viewUpdateResorb();
	if (isEndRequested_ || isBossIntroPlaying_ || isStopped_ || isHeldBySkill())
		return;
	field_->viewUpdate();
	hud_->viewUpdate();
}

/// What counts ticks, not logic frames. It has no timer of its own, so that a battle ends the same at any frame rate.
void screenBattle::endTick()
{
	field_->updatePushUps();
	skillEffectMotion();
	effectCutin::sharedInstance()->update(frameSeconds);
}

// --- quake -----------------------------------------------------------------------------------------------------------

void screenBattle::quakeStart(int strength, int frames)
{
	constexpr int untilStopped = 999'999;
	if (!quake_.isActive)
		quake_ = {.isActive = true, .strength = strength, .framesLeft = frames > 0 ? frames : untilStopped};
}

void screenBattle::quakefunc()
{
	if (!quake_.isActive)
		return;
	// In radians, so it jumps about: to both sides, but only upward.
	const double step = quake_.step++, rise = std::sin(45 * step);
	setQuakeOffsetPos(Point{float(std::cos(90 * step)), float(rise * rise)} * float(quake_.strength));
	if (--quake_.framesLeft <= 0)
		quakeStop();
}

void screenBattle::quakeStop()
{
	quake_ = {};
	quakeReset();
}
