// The fixed step of the fight, and what lies on the screen around it.
#include "Classes/battle/Hud/battleUI_DropSPHealItemMotion.h"
#include "Classes/battle/Hud/battleUI_Image.h"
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
#include "Classes/kamostudioUtil/TouchEffect.h"

namespace {

// Ten seconds of 30 logic frames each, so the countdown covers the last 300 frames before
// timeUpFrame_.
constexpr int framesASecond = 30, countdownFrames = 10 * framesASecond;

} // namespace

// --- the loop --------------------------------------------------------------------------------------------------------

void screenBattle::gameLoop(float seconds)
{
	gatheredSeconds_ += seconds;
	// Exactly frameSeconds passes this test but not the stricter one in gameFrameManager(). Then
	// the time stays gathered, the view is refreshed, and at normal speed the logic step waits for
	// the next call.
	if (gatheredSeconds_ < frameSeconds)
		return;
	const bool hasStepped = gameFrameManager();
	// Fast mode runs a second logic step in the same tick. Its seconds are zero, so what counts
	// frames moves twice, while what is driven by the passed seconds gets no extra time.
	if (isFast_)
		updateFrame(0);
	updateView();
	if (hasStepped || isFast_)
		endTick();
}

// Returns whether a timed logic step was run. gameLoop() needs the answer to decide on endTick(),
// which runs once a tick even when fast mode has made two steps.
bool screenBattle::gameFrameManager()
{
	if (gatheredSeconds_ <= frameSeconds)
		return false;
	// What is left over is dropped: a slow device plays the same battle, only more slowly.
	gatheredSeconds_ = 0;
	updateFrame(frameSeconds);
	return true;
}

// One logic frame, built as a chain of gates: each early return holds all that comes after it.
// Units and frameCount_ advance only when the last call, stepField(), is reached, so talks,
// pauses, boss intros and skills cost no battle time.
void screenBattle::updateFrame(float seconds)
{
	guide_->showFinger();
	if (guide_->isHolding())
		return guide_->guideDuringTalk();
	if (field_->isEffectPause())
		return;

	stepShows(seconds);
	// Asked again on each frame that gets here, and before the gates for the intro and the skill,
	// so that neither of them delays the verdict.
	if (isEndRequested())
		outcome_->checkWinOrLose();
	bossIntro_->step();
	if (isBossIntroPlaying())
		return;

	// Both skill steps come before the play flag is read, so a skill that ends in this frame lets
	// the field go on in the same frame. While the flag stays set only the quake still moves.
	field_->frameUpdateSkill(seconds);
	skills_->step();
	if (field_->getActiveManager()->getIsPlayFlag())
		return quakefunc();
	// After the end has been requested the field no longer steps. Only dying units are carried on,
	// and that too stops once the presentation has started.
	if (isEndRequested()) {
		if (!outcome_->hasPresentationStarted())
			field_->dieUnitsUpdate();
		return;
	}

	if (isStopped_ || isHeldBySkill())
		return;
	// The stack is asked after this update, so a passive skill that begins here can hold the field
	// in the same frame.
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
	outcome_->step();
	stepFrames({countdown_});
}

// Shared by updateFrame() and updateView(), so that the units' logic and their pictures stop and
// resume under the same condition.
bool screenBattle::isHeldBySkill() const
{
	const effectCutin* const cutin = effectCutin::sharedInstance();
	return cutin->getStopForCutin() || cutin->getPlayCutin() || skills_->isPlaying();
}

void screenBattle::stepField()
{
	quakefunc();
	// A dead unit must not stay selected, so this is checked before the field steps on.
	if (const ZKUnitBase* const selected = getSkillUseUnit(); selected && selected->isDie())
		skills_->dropSelection();

	field_->frameUpdate();
	// Enemies are forgotten only after frameUpdate() has returned, not in the midst of it.
	// Clearing the list keeps the same pointers from being handed over again in the next frame.
	for (const ZKEnemy* const enemy : deadEnemies_)
		field_->forgetEnemy(enemy);
	deadEnemies_.clear();
	hud_->frameUpdate();

	// With timeUpFrame_ at 5400 the countdown starts at frame 5101. Frame 5400 is still fought,
	// and frame 5401 requests the end and returns before the count goes up. Endless battles skip
	// all of this.
	if (!isEndless_ && frameCount_ + countdownFrames > timeUpFrame_) {
		createTimeUpAnim();
		if (frameCount_ > timeUpFrame_)
			return requestEnd();
	}
	++frameCount_;
}

// The first call creates the show with "count_10"; later calls only switch the number when a whole
// second is left. With the limit at 5400, frame 5130 leaves 270 frames and plays "count_9", and
// frame 5400 plays "count_0".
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

void screenBattle::quakefunc()
{
	if (quake_.isActive())
		setQuakeOffsetPos(quake_.step());
}

void screenBattle::quakeStop()
{
	quake_.stop();
	quakeReset();
}

// Draws what the logic has reached, with gates like those of updateFrame(). Talks and effect
// pauses are not among them, so pictures are still refreshed while those hold the logic.
void screenBattle::updateView()
{
	bossIntro_->updateView();
	for (ZKUnit* const unit : field_->getUnits())
		unit->updateViewOnlySlashEffect();
	field_->viewUpdateSkill();
	skills_->updateView();
	// During a special skill the outcome, the countdown and the units keep their last picture.
	if (field_->getActiveManager()->getIsPlayFlag())
		return;

	outcome_->updateView();
	stepViews({countdown_});
	hud_->viewUpdateResorb();
	if (isEndRequested() || isBossIntroPlaying() || isStopped_ || isHeldBySkill())
		return;
	field_->viewUpdate();
	hud_->viewUpdate();
}

/// What counts ticks, not logic frames. It has no timer of its own, so that a battle ends the same at any frame rate.
void screenBattle::endTick()
{
	field_->updatePushUps();
	skills_->skillEffectMotion();
	// Gets the fixed step, not the measured time, so a cut-in slows down together with the battle
	// on a slow device and does not speed up in fast mode.
	effectCutin::sharedInstance()->update(frameSeconds);
}

// --- around the field ------------------------------------------------------------------------------------------------

void screenBattle::startFighting()
{
	if (pointPanels_)
		pointPanels_->endAddPointEffect();
	schedule({this, &screenBattle::gameLoop}, frameSeconds);
	setBackKeyEnabled(true);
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

void screenBattle::hideHud()
{
	hud_->viewAll(false);
	// The tagged child and the point panels may be absent, hence the null test for each part.
	for (Node* const part : std::initializer_list<Node*>{hud_, getChildByTag(unitPanelsTag), pointPanels_})
		if (part)
			part->setVisible(false);
	field_->removeCastleHpBar();
	removeShow(countdown_);
	releaseKassenTelop();
}

// The pointer is cleared before the ticker is removed, so calling this again does nothing.
void screenBattle::releaseKassenTelop()
{
	if (ticker_)
		std::exchange(ticker_, nullptr)->removeFromParent();
}

// --- touches ---------------------------------------------------------------------------------------------------------

void screenBattle::touchesBegan(Touch& touch)
{
	constexpr int touchEffectTag = 44;
	if (getPhase() < BattlePhase::startPoints)
		return;
	TouchEffect::show(touch.getLocation(), touchEffectTag, this);
	LOG_DEBUG("touch_f");
	if (getPhase() == BattlePhase::startPoints)
		return opening_->skipStartPoints();
	if (isOutcomeShown())
		return outcome_->touch();
	if (outcome_->isOver())
		return;
	if (isBossIntroPlaying())
		return bossIntro_->touch();
	if (field_->isEffectPause())
		return;
	// While a skill plays, a touch can do no more than skip a passive one; it never reaches drops
	// or units.
	if (skills_->isPlaying())
		return skipNowPassiveSkip();
	if (effectCutin::sharedInstance()->getStopForCutin())
		return;

	const Point point = touch.getLocationIn(this);
	// Taking a drop does not use up the touch: the same touch may also select a unit. Drops can
	// still be taken after the end was requested, when selecting is no longer possible.
	touchDrops(point);
	if (!isEndRequested() && guide_->maySelect() && !skills_->touchUnits(point))
		skills_->touchPanels(point);
}

void screenBattle::touchDrops(Point point)
{
	for (battleUI_DropSPHealItemMotion* const drop : hud_->getDropItems())
		if (drop->isActive() && drop->getTouchRect().contains(point))
			return drop->setTouchFlag(true);
}

void screenBattle::setPassiveSkipFlag(bool skips)
{
	field_->getPassiveManager()->setPassiveSkipFlag(skips, frameCount_);
}

void screenBattle::skipNowPassiveSkip()
{
	if (effectCutin::sharedInstance()->getMode() == effectCutin::Mode::passive)
		field_->getPassiveManager()->skipNowPassiveSkill();
}

void screenBattle::selectSkill()
{
	hud_->createOugiWindow();
}

void screenBattle::unselectSkill()
{
	hud_->releasaeOugiBalloonAndWindow();
}
