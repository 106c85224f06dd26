/*
 * Runs an enemy frame by frame: updateFrame() picks the fighter's or the healer's step, which goes
 * through beginStep(), then attacking or moving, then endStep(). Moving finds a card unit through
 * search() and closes in until attackOrWait() starts a motion. The callbacks registered in init()
 * add the swing, return the enemy to waiting and take it off the field. action_ decides which
 * branch runs; target_ and slotAtTarget_ are kept in step and name the opponent and the place
 * taken beside it.
 */
#include "Classes/battle/Unit/ZKEnemy.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Hud/NamePlate.h"
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/SoldierImage.h"
#include "Classes/battle/Unit/UnitHPBar.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "model/Records.h"
#include "sound/SoundID.h"
#include "sound/SoundManager.h"
#include "util/comController.h"

namespace {

/// An enemy of the first id is never seen and never acts; it goes by the second.
constexpr int unseenUnit = 999, unseenUnitAlias = 101;

constexpr int strongMarkTag = 22, alertZ = 10, frontZ = 99999;
constexpr float arrivedY = 650, alertY = 320;

// The middle of the eleven places in slotsTaken_, 0 to 10; both sides start their search from it.
constexpr int middleSlot = 5;

constexpr int skillOrb = 8, skillOrbPoints = 500, skillOrbDelay = 5;
/// The frames of attacking that one orb is worth on average.
constexpr int framesAnOrb = 660;

// Keeps a step at least 0.01 long in its own direction: 0.004 becomes 0.01, -0.004 becomes -0.01,
// and 0 counts as positive.
float pushFromZero(float step)
{
	constexpr float least = 0.01f;
	return step >= 0 ? std::max(step, least) : std::min(step, -least);
}

Rect getRange(Point origin, Size size, float front, int addition)
{
	const auto whole = float(addition);
	return {origin.x - (size.width / 2 + whole), origin.y - (float(addition / 2) + front), size.width + whole,
	        size.height + whole};
}

} // namespace

Ref<ZKEnemy> ZKEnemy::create(Dictionary* unit, EnemyRank rank)
{
	return make<ZKEnemy>(unit, rank);
}

ZKEnemy::ZKEnemy() = default;
ZKEnemy::~ZKEnemy() = default;

bool ZKEnemy::init(Dictionary* unit, EnemyRank rank)
{
	readSoldier(unit, int(rank));
	isEnemy_ = true;
	rank_ = rank;
	direction_ = UnitDirection::down;
	name_ = Records::getText(unit_, "name");
	drop_ = {readInt("get_item_id"), readInt("get_item_type"), readInt("get_item_vol"), readInt("get_item_new_fg"),
	         readInt("get_item_extra_vol")};
	// Without the key the line stays at 9999, so isCheckSearchLine() holds from any lower
	// position.
	if (unit_->has("attack_line_Y"))
		attackLineY_ = readInt("attack_line_Y");
	targetPriority_ = readInt("attack_target_priority");

	SoundManager::sharedInstance()->playSE(se::enemyAppears);
	// Leaves before an image is made. With image_ null, beginStep() stops each frame after the
	// cooldown, so such an enemy does not move or strike. The methods that can run for it have to
	// check image_.
	if (unitID_ == unseenUnit) {
		unitID_ = unseenUnitAlias;
		return true;
	}
	image_ = SoldierImage::create(unitID_, unit_, direction_);
	image_->setUnitData(this);
	addChild(image_);
	SoldierImage::observe({this, &ZKEnemy::attackStart}, {this, &ZKEnemy::attackEnd}, {this, &ZKEnemy::dieEnd});
	return true;
}

// --- what it shows ---------------------------------------------------------------------------------------------------

Sprite* ZKEnemy::createHpBar()
{
	if (hpBar_)
		return hpBar_;
	const int face = getFaceGraID();
	hpBar_ = UnitHPBar::create(face != 0 ? UnitHPBar::Style::boss : UnitHPBar::Style::soldier, attribute_, face);
	setViewHPBar(false);

	// The height may be missing from the graphic data; the strong mark then sits at 90.
	const Object* const plateY = comController::getDictParamObject(unit_, "graphic_data", "name_plate_Y");
	if (face != 0) {
		addChild(NamePlate::create(name_, float(intOf(plateY))), -1);
	} else if (rank_ == EnemyRank::strong) {
		const Ref<Sprite> mark = createBattleSprite("ico_strong_man.png", {0, plateY ? float(intOf(plateY)) : 90});
		addChild(mark, 1, strongMarkTag);
	}
	return hpBar_;
}

Point ZKEnemy::getNowHPBar() const
{
	return getPosition() + Point{getFaceGraID() != 0 ? -50.f : -40.f, 20};
}

void ZKEnemy::updateAlert()
{
	const battleDataController* const data = battleDataController::sharedInstance();
	if (data->isCastleBattle())
		return;
	const bool isNear = screenBattle::sharedInstance()->getFieldImage()->isGridAlertView(
	    getGridNumber(), getPositionY() <= alertY + data->getMapShift());
	// The balloon is made when first needed, and from then on just shown or hidden.
	if (isNear && !alert_) {
		alert_ = createBattleSprite("battle_alert_balloon.png", {});
		alert_->setPositionY(80);
		addChild(alert_, alertZ);
	}
	if (alert_)
		alert_->setVisible(isNear);
}

void ZKEnemy::updateView()
{
	if (image_ && image_->isVisible())
		image_->viewUpdate();
	if (swing_)
		swing_->viewUpdate();
	viewHealEffect();
}

// --- one frame -------------------------------------------------------------------------------------------------------

void ZKEnemy::updateFrame()
{
	const Ref<ZKEnemy> alive(this); // the end of its death takes it off the field
	if (graphic_.role == UnitGraphic::Role::fighter)
		updateFrameTypeNormal();
	else if (graphic_.role == UnitGraphic::Role::healer)
		updateFrameTypeHeal();
	// Extra steps that were not used up in this frame do not carry over to the next.
	extraSteps_ = 0;
}

void ZKEnemy::updateFrameTypeNormal()
{
	if (!beginStep())
		return;
	if (isAttacking()) {
		if (image_->getFrameCountByNowAction() == graphic_.launchFrame)
			attackArrow(target_);
		// An extra step is a whole inner step, with its own beginStep(), launch check and
		// endStep(). It runs before this step's blow and may end the attack or lose the target, so
		// continueAttack() checks both again.
		if (takeExtraStep())
			updateFrameTypeNormal();
		continueAttack(&ZKEnemy::hit);
	} else {
		move();
	}
	endStep();
}

void ZKEnemy::updateFrameTypeHeal()
{
	if (!beginStep())
		return;
	if (isAttacking()) {
		if (takeExtraStep())
			updateFrameTypeHeal();
		continueAttack(&ZKEnemy::healItself);
	} else {
		move();
	}
	endStep();
}

bool ZKEnemy::beginStep()
{
	// While held, the enemy just idles: its cooldown stands still and endStep() is skipped. The
	// dead are let through so that their last motion can finish.
	if (isHeldByPushUp() && !isDie()) {
		changeAction(UnitAction::wait);
		removeSwing();
		if (image_)
			image_->frameUpdate();
		return false;
	}
	coolDown();
	if (!image_ || !image_->isVisible())
		return false;

	// A fallen card unit gets back the place this enemy had taken beside it. The slot may be -1
	// when no place was free; setIsPosNum() ignores that.
	if (!target_ || target_->isDie()) {
		if (auto* const fallen = as<ZKUnit>(target_.get()))
			fallen->setIsPosNum(slotAtTarget_, false);
		slotAtTarget_ = -1;
		target_ = nullptr;
	}
	followRoute();
	image_->frameUpdate();
	// Cleared each step, because moveTargetPoint() sets it just in steps that walk.
	moveVector_ = {};
	return true;
}

void ZKEnemy::endStep()
{
	// The flag makes this happen once, when the enemy has come down to 650.
	if (isArrivalSounding_ && getPositionY() <= arrivedY) {
		isArrivalSounding_ = false;
		SoundManager::sharedInstance()->stopSE();
	}
	updateHealEffect();
	if (swing_) {
		swing_->frameUpdate();
		swing_->playFrameEvents();
	}
	updateHPBarDamage();
	updateAlert();
	updateRegeneration(getMaxHPBase());
}

void ZKEnemy::changeAction(UnitAction action)
{
	if (action_ == UnitAction::die)
		return;
	action_ = action;
	if (image_)
		image_->act(action);
}

bool ZKEnemy::isAttacking() const
{
	return action_ == UnitAction::attack || action_ == UnitAction::secondAttack;
}

// --- finding a card unit ---------------------------------------------------------------------------------------------

void ZKEnemy::move()
{
	if (action_ == UnitAction::die)
		return;
	image_->setLoopFlag(true);
	if (action_ == UnitAction::wait)
		stand();
	else if (action_ == UnitAction::walk)
		walk();
}

void ZKEnemy::stand()
{
	if (!target_)
		search();
	// The order matters: attackOrWait() changes the action itself, so it may be asked only with a
	// target within reach. If any of the three fails, the enemy walks.
	if (!target_ || !isHitAttack(target_) || !attackOrWait())
		changeAction(UnitAction::walk);
}

void ZKEnemy::walk()
{
	// Without a target it keeps to its own way and looks around. A unit found here is approached
	// from the next step on.
	if (!target_) {
		moveTargetPoint(getTargetPoint());
		angleCheck(getTargetPoint());
		return search();
	}
	if (!isHitAttack(target_) || !attackOrWait())
		moveTargetPoint(target_->getPosition());
	angleCheck(target_->getPosition());
}

void ZKEnemy::search()
{
	ZKUnit* const unit = screenBattle::sharedInstance()->checkEnemyRange(this);
	target_ = unit;
	// Takes a place at the unit, which beginStep() gives back when the unit falls. With -1 the
	// enemy heads for the unit's own position.
	if (unit)
		slotAtTarget_ = unit->getSetPosNum();
}

bool ZKEnemy::attackOrWait()
{
	// After a blow the flag is still set, so even a cooled-down enemy comes to the second branch
	// first. If the target can see it, the flag is cleared, it waits, and a later step may strike
	// again. If not, the result is false and the caller walks it nearer, although it is already
	// within reach.
	if (isCooledDown(0) && !isAttackPending_) {
		isAttackPending_ = true;
		changeAction(chooseAttack());
	} else if (target_->isHitSearch(this)) {
		isAttackPending_ = false;
		changeAction(UnitAction::wait);
	} else {
		return false;
	}
	return true;
}

void ZKEnemy::moveTargetPoint(Point point)
{
	point += ZKUnit::getSetPos(slotAtTarget_);
	// The image is told directly and action_ stays as it is, so the walking logic runs again in
	// the next step.
	if (point == getPosition() || getMoveSpeed() == 0) {
		image_->act(UnitAction::wait);
		moveVector_ = {};
		return;
	}
	image_->act(UnitAction::walk);
	const Point step = getStepTowards(point);
	moveVector_ = {pushFromZero(step.x), pushFromZero(step.y)};
	const Point next = getPosition() + moveVector_;
	// Arrival is judged by height: at y 300, with a step of -2 and the point at 299, the next y of
	// 298 is past it, so the enemy is set on the point.
	setPosition((moveVector_.y > 0 ? next.y > point.y : next.y < point.y) ? point : next);
}

void ZKEnemy::angleCheck(Point point)
{
	turnTo(point, point.y > getPositionY());
	if (image_)
		image_->face(direction_);
}

// --- striking --------------------------------------------------------------------------------------------------------

void ZKEnemy::continueAttack(void (ZKEnemy::*landBlow)(ZKUnitBase&))
{
	if (!isAttacking())
		return;
	// Held here because the blow may clear target_ while the target is still needed for turning.
	const Ref<ZKUnitBase> target = target_.get();
	if (!target || target->isDie())
		return changeAction(UnitAction::wait);

	image_->setLoopFlag(true);
	// Asking for the hit frame or later lets the blow land even if that exact frame was passed,
	// and hasHit_ keeps it to one. For a thrower the flag is set but no blow lands here;
	// attackArrow() has sent the object on the launch frame.
	if (!hasHit_ && image_->getFrameCountByNowAction() >= graphic_.hitFrame) {
		hasHit_ = true;
		if (!graphic_.throws())
			(this->*landBlow)(*target);
	}
	angleCheck(target->getPosition());
}

void ZKEnemy::hit(ZKUnitBase& target)
{
	// Read before strike(), so that nothing the blow sets off can change the answer. A blow that
	// lands late shows no spark.
	const bool isOnTime = image_->getFrameCountByNowAction() == graphic_.hitFrame;
	strike(target);
	if (isOnTime)
		showHitEffect(target.getPosition());
	screenBattle::sharedInstance()->createAddPointPanel(&target, 0);
}

// Takes a target just to fit continueAttack(); the healing goes to the enemy itself. An attack of
// 200 with a factor of 0.5 heals 100.
void ZKEnemy::healItself(ZKUnitBase&)
{
	if (image_->getFrameCountByNowAction() == graphic_.hitFrame)
		showHitEffect(getPosition());
	healAttack(toInt(float(getAttack()) * graphic_.selfHealFactor));
}

void ZKEnemy::attackArrow(ZKUnitBase* target)
{
	if (!target || !graphic_.throws())
		return;
	const float angle = getAngleTo(target->getPosition());
	Point hand;
	// The object leaves from a hand 36 up and 32 to one side: an angle of 90 gives the right, 170
	// the left. Between 112.5 and 157.5, or with the target on the same spot, it leaves from the
	// enemy's own position.
	if (target->getPosition() != getPosition() && (angle > 157.5f || angle < 112.5f))
		hand = {angle > 157.5f ? -32.f : 32.f, 36};
	screenBattle::sharedInstance()->getFieldImage()->addArrowEffect(getPosition() + hand, target, this, 0, true);
}

void ZKEnemy::attackStart(Object* unit)
{
	// The callback names the unit it is for, and other enemies and squads register too, so each
	// has to pick out its own.
	if (unit != this)
		return;
	removeSwing();
	swing_ = createSwing(action_);
	if (!swing_)
		return;
	const bool isSecondMotion = action_ == UnitAction::secondAttack;
	addChild(swing_, isSecondMotion ? frontZ : toInt(getPositionY() + 1));
	// The first motion's swing starts a frame ahead, also where it stands in for the second's.
	if (swing_->getBattleArmature() == BattleArmature::swing(graphic_.attackEffect, false))
		swing_->frameUpdate();
}

void ZKEnemy::attackEnd(Object* unit)
{
	if (unit != this)
		return;
	removeSwing();
	changeAction(UnitAction::wait);
	resetAttack();
}

void ZKEnemy::removeSwing()
{
	// The member is emptied before the sprite leaves its parent, so a second call finds nothing to
	// do.
	if (swing_)
		std::exchange(swing_, nullptr)->removeFromParent();
}

// --- falling ---------------------------------------------------------------------------------------------------------

void ZKEnemy::damage(int amount, ZKUnitBase* attacker, DamageKind kind, int damageType, bool applyRates)
{
	ZKUnitBase::damage(amount, attacker, kind, damageType, applyRates);
	fallIfDead();
	dropOrb(attacker);
}

void ZKEnemy::fallIfDead()
{
	if (!isDie())
		return;
	screenBattle* const battle = screenBattle::sharedInstance();
	// Further hits on a dying enemy come here as well; without this check they would drop the item
	// and count the enemy again.
	if (action_ != UnitAction::die) {
		battle->setDropItem(this);
		removeChildByTag(strongMarkTag);
		changeAction(UnitAction::die);
		if (image_)
			image_->setColor({255, 0, 0});
		if (battle->isEndless())
			battle->enemyNumIncrement();
		else
			battle->enemyNumDecrement();
	}
	battle->getFieldImage()->getPassiveManager()->getStartPassive(PassiveTiming::death, battle->getFrameCount());
}

void ZKEnemy::dropOrb(const ZKUnitBase* attacker)
{
	// The chance grows with the attacker's base interval, so slow and fast attackers earn orbs at
	// a like rate. An interval of 66 frames gives 66 * 100 / 660 = 10 percent a hit, or 20 in a
	// guild war. Without an attacker it is 0, yet the draw below is still made and moves the
	// random sequence on.
	const int interval = attacker ? toInt(attacker->getParameters().attackInterval.base) : 0;
	int percent = scale(interval, 100, framesAnOrb);
	if (battleDataController::sharedInstance()->isGuildWar())
		percent = sum(percent, percent);
	if (drawBelow(100) < percent)
		screenBattle::sharedInstance()->getUIImage()->setSPHealDropItem(skillOrb, skillOrbPoints, getPosition(),
		                                                                skillOrbDelay);
}

void ZKEnemy::dieEnd(Object* unit)
{
	if (unit != this)
		return;
	// Hidden, so that any further step ends in beginStep().
	image_->setVisible(false);
	target_ = nullptr;
	slotAtTarget_ = -1;
	if (hpBar_)
		hpBar_->removeFromParent();
	screenBattle::sharedInstance()->removeEnemy(this);
}

// --- its size, and where card units stand to attack it ---------------------------------------------------------------

Rect ZKEnemy::getHitRect() const
{
	Size size{64, 16};
	if (rank_ == EnemyRank::boss)
		size = {640, 32};
	else if (rank_ == EnemyRank::castlePart || rank_ == EnemyRank::large)
		size = {640, 960};
	// Centred on the enemy: a boss at x 320 covers 0 to 640.
	return {getPositionX() - size.width / 2, getPositionY() - size.height / 2, size.width, size.height};
}

Rect ZKEnemy::getActionRect() const
{
	return isSilentCastleUnit() ? Rect{getPositionX() - 90, getPositionY() - 600, 180, 600}
	                            : ZKUnitBase::getActionRect();
}

Rect ZKEnemy::getSeekRange() const
{
	return getRange(getPosition(), seek_.getSize(), seek_.front, parameters_.seekRange.skill);
}

Rect ZKEnemy::getAttackRange() const
{
	return getRange(getPosition(), reach_.getSize(), reach_.front, parameters_.attackRange.skill);
}

int ZKEnemy::getSetPosNum(bool onItsLeft)
{
	// Goes 5, 4, 3 down to 0 on the left and 5, 6, 7 up to 10 on the right, so whichever side asks
	// first gets the middle. Below 0 the cast makes a huge number, which ends the loop.
	for (int slot = middleSlot; std::size_t(slot) < slotsTaken_.size(); slot += onItsLeft ? -1 : 1)
		if (!std::exchange(slotsTaken_[std::size_t(slot)], true))
			return slot;
	return -1;
}

Point ZKEnemy::getSetPos(int slot)
{
	// Whole-number division rounds towards zero, so both sides mirror each other: slot 6 gives 10,
	// slot 4 gives -10, and slots 10 and 0 give 54 and -54. The height is the same distance, so
	// the places form a V that opens upwards.
	const auto x = float(slot < 0 ? 0 : 120 * (slot - middleSlot) / 11);
	return {x, std::abs(x)};
}
