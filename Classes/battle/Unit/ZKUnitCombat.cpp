// What a squad decides in each frame of the fight, how it moves and strikes, and how it falls.
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/SoldierImage.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"

namespace {

constexpr int swingZ = 99999;
constexpr int specialAttribute = 4;
// A follower gets the second colour when its death starts, and the first in each later step while
// it is visible.
constexpr Color dyingColor{225, 0, 0}, struckDownColor{255, 0, 0};

/// Of its speed: the way by which a squad steps aside from a place that is taken.
constexpr Point sidestep{-0.44807363f, 0.89399666f};

void firePassives(PassiveTiming timing)
{
	const screenBattle* const battle = screenBattle::sharedInstance();
	battle->getFieldImage()->getPassiveManager()->getStartPassive(timing, battle->getFrameCount());
}

Rect getRange(Point origin, Size size, float back, int addition)
{
	// The range widens evenly to both sides: a width of 80 around x 100 with an addition of 10
	// starts at 55 and is 90 wide. An odd addition loses its half in the whole-number division.
	const auto half = float(addition / 2), whole = float(addition);
	return {origin.x - (size.width / 2 + half), origin.y - back + half, size.width + whole, size.height + whole};
}

} // namespace

// --- one frame -------------------------------------------------------------------------------------------------------

void ZKUnit::updateFrame()
{
	if (soldiers_.empty())
		return;
	if (graphic_.role == UnitGraphic::Role::fighter)
		updateFrameTypeNormal();
	else if (graphic_.role == UnitGraphic::Role::healer)
		updateFrameTypeHeal();
	// fight and updateFrameTypeHeal can run the whole step again from within, so the count may
	// only be cleared out here, when the frame is over.
	extraSteps_ = 0;
}

void ZKUnit::updateFrameTypeNormal()
{
	if (!beginStep())
		return;
	// The front soldier's image stands for the squad: while it attacks, nobody looks for a new
	// enemy or moves on.
	if (soldiers_.front().image->isAttacking())
		fight();
	else if (getActionType() == UnitAction::wait || getActionType() == UnitAction::walk)
		seekAndApproach();
	endStep();
}

void ZKUnit::updateFrameTypeHeal()
{
	if (!beginStep())
		return;
	if (soldiers_.front().image->isAttacking()) {
		if (takeExtraStep())
			updateFrameTypeHeal();
		// If the extra step above has already healed, hasHit_ is set and the blow isn't due a
		// second time.
		if (isBlowDue())
			healAllies();
	} else if (getActionType() == UnitAction::wait && isCooledDown(0)) {
		changeAction(chooseAttack());
	}
	endStep();
}

bool ZKUnit::beginStep()
{
	// A squad that is held neither cools down nor follows its route, and its caller skips endStep
	// as well. A dead one goes on, so that its fall can play out.
	if (isHeldByPushUp() && !isDie()) {
		changeAction(UnitAction::wait);
		return false;
	}
	coolDown();
	followRoute();

	// The front soldier is left out, since the others take their action from the squad, each after
	// its own delay.
	for (std::size_t i = 1; i < soldiers_.size(); ++i) {
		Soldier& soldier = soldiers_[i];
		SoldierImage& image = *soldier.image;
		if (soldier.followDelay > 0)
			--soldier.followDelay;
		else if (!soldier.isDead() && image.act(getActionType()))
			image.setLoopFlag(true);
		// The body vanishes on the last frame of its death: with 12 frames, from count 11 on.
		if (soldier.isDead() && image.getFrameCountByNowAction() >= image.getActionFrameCount(SoldierImage::die) - 1)
			image.setVisible(false);
	}
	for (const Soldier& soldier : soldiers_) {
		if (!soldier.image->isVisible())
			continue;
		if (getPosition() == getBasePos() && getActionType() == UnitAction::wait)
			soldier.image->face(UnitDirection::up);
		soldier.image->frameUpdate();
		if (soldier.isDead())
			soldier.image->setColor(dyingColor);
	}
	// Cleared in each step, so that a squad which stops doesn't keep the vector of its last move.
	moveVector_ = {};
	return true;
}

void ZKUnit::endStep()
{
	for (std::size_t i = 1; i < soldiers_.size(); ++i)
		if (soldiers_[i].getAction() == UnitAction::walk)
			moveSoldier(soldiers_[i]);
	updateHealEffect();
	updateRegeneration(getMaxHP());
	updateHPBarDamage();
}

// --- finding an enemy ------------------------------------------------------------------------------------------------

void ZKUnit::seekAndApproach()
{
	screenBattle* const battle = screenBattle::sharedInstance();
	const bool isWaiting = getActionType() == UnitAction::wait;
	if (!target_ || target_->isDie()) {
		target_ = battle->checkUnitRange(this);
		// One that was standing doesn't stir for an enemy within reach before it may strike.
		if (target_ && isWaiting && !isCooledDown(-1) && isHitAttack(target_))
			return;
	}

	// The strong reference keeps the target alive until approach is done, whatever happens to the
	// weak one.
	if (const Ref<ZKUnitBase> target = target_.get()) {
		approach(*target);
	} else if (!isWaiting) {
		// With nobody to fight it walks home, and looks again from the place it has just reached.
		moveTargetPoint(getBasePos());
		angleCheck(getBasePos());
		target_ = battle->checkUnitRange(this);
	} else if (getPosition() != getTargetPoint()) {
		changeAction(UnitAction::walk);
	}
}

void ZKUnit::approach(ZKUnitBase& target)
{
	// Both are read before anything changes the action, so the tests below speak of the state at
	// the start of the step.
	const bool isWalking = getActionType() == UnitAction::walk, isInReach = isHitAttack(&target);
	// A standing squad only starts to walk here; its first move comes with the next step.
	if (!isInReach && !isWalking)
		return changeAction(UnitAction::walk);

	// Those who fight hand to hand line up beside each other.
	const bool linesUp = !graphic_.throws() && !battleDataController::sharedInstance()->isCastleBattle();
	auto* const enemy = as<ZKEnemy>(&target);
	// A slot below 0 means that none is taken yet. The side is chosen by position: a squad at x
	// 200 passes true for an enemy at x 300.
	if (linesUp && slotAtTarget_ < 0 && enemy) {
		slotAtTarget_ = enemy->getSetPosNum(target.getPositionX() >= getPositionX());
		return moveTargetPoint(target.getPosition() + ZKEnemy::getSetPos(slotAtTarget_));
	}

	if (isInReach)
		changeAction(isCooledDown(-1) ? chooseAttack() : UnitAction::wait);
	else
		moveTargetPoint(target.getPosition() + ZKEnemy::getSetPos(slotAtTarget_));
	if (isWalking)
		angleCheck(target.getPosition());
}

// --- striking --------------------------------------------------------------------------------------------------------

bool ZKUnit::isBlowDue() const
{
	const SoldierImage& first = *soldiers_.front().image;
	// Extra steps can carry the animation past the hit frame, so any later frame will do, and
	// hasHit_ keeps it to one blow for each attack.
	return !hasHit_ && first.isAttacking() && first.getFrameCountByNowAction() >= graphic_.hitFrame;
}

void ZKUnit::fight()
{
	screenBattle* const battle = screenBattle::sharedInstance();
	SoldierImage& first = *soldiers_.front().image;
	// Launch and hit are separate moments with separate flags, so the object leaves once, even if
	// the launch frame was skipped.
	if (!hasLaunched_ && first.getFrameCountByNowAction() >= graphic_.launchFrame) {
		hasLaunched_ = true;
		attackArrow(target_);
		if (attribute_ == specialAttribute && graphic_.throws())
			battle->quakeStart(10, 5);
	}
	if (takeExtraStep())
		updateFrameTypeNormal();

	// Read only after the extra step, which may have killed or changed the target.
	const Ref<ZKUnitBase> target = target_.get();
	if (!target || target->isDie() || isDie())
		return;
	first.setLoopFlag(true);
	if (isBlowDue()) {
		LOG_DEBUG("***** unitNumber=%d fc=%d isDamage", getUnitNumber(), battle->getFrameCount());
		// Throwers set this too, but deal nothing here: their damage comes when attackObject lands
		// and calls strike.
		hasHit_ = true;
		if (!graphic_.throws()) {
			// A late blow still strikes but shows no effect: with a hit frame of 12, that is so at
			// 13. It is read before strike can change anything.
			const bool isOnTime = first.getFrameCountByNowAction() == graphic_.hitFrame;
			strike(*target);
			if (isOnTime)
				showHitEffect(target->getPosition());
		}
	}
	angleCheck(target->getPosition());
}

void ZKUnit::attackArrow(ZKUnitBase* target)
{
	if (!graphic_.throws())
		return;
	fieldImage* const field = screenBattle::sharedInstance()->getFieldImage();
	const Point from = getPosition() + soldiers_.front().offset;
	// Each living soldier sends an object from the same point, but the last argument is true just
	// for the front one.
	for (const Soldier& soldier : soldiers_)
		if (!soldier.isDead())
			field->addArrowEffect(from, target, this, 0, &soldier == &soldiers_.front());
}

void ZKUnit::healAllies()
{
	// Set before anybody is healed, so this attack can't heal twice.
	hasHit_ = true;
	bool hasHealed = false;
	for (const Units patients = getHealUnits(); ZKUnitBase * patient : patients) {
		if (patient->isDie())
			continue;
		patient->healAttack(toInt(float(getAttack()) * graphic_.healFactor));
		angleCheck(patient->getPosition());
		hasHealed = true;
	}
	// Without a living patient the healer treats itself, by a factor of its own: an attack of 200
	// at 0.5 gives 100.
	if (!hasHealed)
		healAttack(toInt(float(getAttack()) * graphic_.selfHealFactor));
}

void ZKUnit::attackStart(Object* unit)
{
	// The event may concern another unit, so each one picks out its own.
	if (unit != this)
		return;
	for (Soldier& soldier : soldiers_) {
		if (!soldier.image->isVisible())
			continue;
		// A swing left from the last attack goes first, or it would stay on the squad with nothing
		// pointing to it.
		soldier.removeSwing();
		soldier.swing = createSwing(getActionType());
		if (!soldier.swing)
			continue;
		soldier.swing->setPosition(soldier.offset);
		addChild(soldier.swing, swingZ);
		soldier.swing->frameUpdate();
		soldier.swing->setBoundedWait(graphic_.swingWait);
		soldier.swing->setVisible(graphic_.swingWait <= 0);
	}
}

void ZKUnit::attackEnd(Object* unit)
{
	if (unit != this)
		return;
	changeAction(UnitAction::wait);
	resetAttack();
	for (Soldier& soldier : soldiers_)
		soldier.removeSwing();
}

void ZKUnit::Soldier::removeSwing()
{
	if (swing)
		std::exchange(swing, nullptr)->removeFromParent();
}

void ZKUnit::updateFrameOnlySlashEffect()
{
	for (Soldier& soldier : soldiers_) {
		if (!soldier.swing)
			continue;
		soldier.swing->frameUpdate();
		// Several soldiers swing at once, but the events of a swing are played for the front one
		// alone, and not after the squad's death.
		if (&soldier == &soldiers_.front() && !isDie())
			soldier.swing->playFrameEvents();
	}
}

void ZKUnit::updateViewOnlySlashEffect()
{
	for (Soldier& soldier : soldiers_) {
		if (soldier.swing && soldier.swing->isChangedAnimation())
			soldier.removeSwing();
		else if (soldier.swing)
			soldier.swing->viewUpdate();
	}
}

// --- moving ----------------------------------------------------------------------------------------------------------

void ZKUnit::moveTargetPoint(Point point)
{
	const Point from = getPosition();
	if (point == from) {
		moveVector_ = {};
		return changeAction(UnitAction::wait);
	}
	if (getMoveSpeed() == 0)
		return; // it walks on the spot

	// Only the height tells whether it is there.
	moveVector_ = getStepTowards(point);
	const Point next = from + moveVector_;
	// A step that would pass the point ends on it: from height 100 towards 103, a step of 5 gives
	// 105, and the squad is set to 103.
	const bool arrives = moveVector_.y > 0 ? point.y < next.y : point.y >= next.y;
	setPosition(arrives ? point : next);
	if (arrives)
		changeAction(UnitAction::wait);

	if (getPosition() == point && isCrowded()) {
		// The sidestep starts from the full step, not from the point. At speeds of 10 it adds
		// about -4.5 and 8.9. If that place is taken too, the squad goes back to where it began.
		setPosition(next + Point{sidestep.x * parameters_.moveSpeed.base, sidestep.y * getMoveSpeed()});
		if (isCrowded()) {
			setPosition(from);
			moveVector_ = {};
			changeAction(UnitAction::wait);
		}
	}

	// The others stay where they were, and catch up by themselves.
	for (std::size_t i = 1; i < soldiers_.size(); ++i)
		soldiers_[i].image->setPosition(soldiers_[i].image->getPosition() - (getPosition() - from));
}

bool ZKUnit::isCrowded() const
{
	return std::ranges::any_of(screenBattle::sharedInstance()->getFieldImage()->getUnits(), [&](const ZKUnit* other) {
		return other != this && !other->isDie() && other->getNotCross().contains(getPosition());
	});
}

void ZKUnit::moveSoldier(Soldier& soldier)
{
	const Point from = soldier.image->getPosition();
	// Standing on its place must be told apart first, since the distance is a divisor below. At
	// speed 5 and distance 20 the soldier is sent a quarter of the way.
	if (from == soldier.offset)
		soldier.image->act(getActionType());
	else
		soldier.follow(from + (soldier.offset - from) * (getMoveSpeed() / from.getDistance(soldier.offset)));
}

void ZKUnit::angleCheck(Point point)
{
	turnTo(point, point.y >= getPositionY());
	for (const Soldier& soldier : soldiers_)
		soldier.image->face(direction_);
}

Rect ZKUnit::getHitRect() const
{
	return {getPositionX() - 48, getPositionY() - 8, 96, 16};
}

Rect ZKUnit::getSeekRange() const
{
	// Enemies are sought around the base, not around the squad, so walking away doesn't widen what
	// it looks for. The attack range moves with it.
	return getRange(getBasePos(), seek_.getSize(), seek_.back, parameters_.seekRange.skill);
}

Rect ZKUnit::getAttackRange() const
{
	return getRange(getPosition(), reach_.getSize(), reach_.back, parameters_.attackRange.skill);
}

// --- falling ---------------------------------------------------------------------------------------------------------

void ZKUnit::damage(int amount, ZKUnitBase* attacker, DamageKind kind, int damageType, bool applyRates)
{
	// The HP must be lowered first, since fallIfDead judges by what is left.
	ZKUnitBase::damage(amount, attacker, kind, damageType, applyRates);
	firePassives(PassiveTiming::cardUnitHit);
	fallIfDead();
}

bool ZKUnit::hasLost(std::size_t soldier) const
{
	// Soldiers fall from the back: with 900 HP and a squad of 3, number 2 is lost at 600, number 1
	// at 300 and the front one at 0.
	return hp_ <= scale(std::max(0, getMaxHPBase()), int(soldier), squadSize_);
}

void ZKUnit::fallIfDead()
{
	for (std::size_t i = 1; i < soldiers_.size(); ++i)
		if (hasLost(i) && soldiers_[i].image->act(UnitAction::die))
			soldiers_[i].image->setColor(struckDownColor);
	if (!isDie())
		return;

	// The passives of death fire before the guard, so again at each call for a dead squad, while
	// the fall below happens once.
	firePassives(PassiveTiming::death);
	if (std::exchange(hasFallen_, true))
		return;
	changeAction(UnitAction::die);
	screenBattle::sharedInstance()->dieUnit(this);
}

void ZKUnit::dieEnd(Object* unit)
{
	if (unit != this)
		return;
	// The same rule that struck the soldiers down hides them, and at 0 HP it covers the front one
	// too.
	for (std::size_t i = 0; i < soldiers_.size(); ++i)
		if (hasLost(i))
			soldiers_[i].image->setVisible(false);
	target_ = nullptr;
}
