/*
 * Flies a thrown object to the place where its target is reckoned to be, and strikes there. The
 * caller sets the direction and the position before setTargetPoint, which derives the step from
 * where the object stands. updateFrame then moves it, lets the attacker strike at the end, and
 * hides it one call later, which is how isFinished knows. The attacker is held strongly and the
 * target weakly, so a target that is gone in mid-flight is simply not hit.
 */
#include "Classes/battle/Unit/attackObject.h"

#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/screenBattle.h"

/// Nothing flies longer, and so many frames show one flight.
static constexpr int mostFlightFrames = 30;

Ref<attackObject> attackObject::create(ZKUnitBase* attacker, bool hits)
{
	return make<attackObject>(attacker, hits);
}

attackObject::attackObject() = default;
attackObject::~attackObject() = default;

bool attackObject::init(ZKUnitBase* attacker, bool hits)
{
	if (!attacker || attacker->getGraphic().attackEffect == 0 || attacker->getGraphic().objectStripFrames == 0)
		return false;
	attacker_ = attacker;
	hits_ = hits;
	effect_ = BattleEffect::create(BattleArmature::weapon(attacker->getGraphic().attackEffect), 0, 0);
	effect_->setAnchorPoint(0, 0.5f);
	addChild(effect_);
	return true;
}

bool attackObject::isAnimated() const
{
	return attacker_->getGraphic().objectLoopFrames > 1;
}

void attackObject::setVector(UnitDirection direction)
{
	const UnitGraphic& graphic = attacker_->getGraphic();
	effect_->setStrip(int(direction), graphic.objectStripFrames,
	                  isAnimated() ? graphic.objectLoopFrames : graphic.objectStripFrames);
	effect_->setLoopFlag(isAnimated());
	effect_->viewUpdate();
}

void attackObject::setWait(int frames)
{
	effect_->setBoundedWait(frames);
}

void attackObject::setTargetPoint(ZKUnitBase* target)
{
	target_ = target;
	if (target)
		findIntercept(*target);
	const Point way = hitPoint_ - getPosition();
	const auto frames = float(std::max(1, flightFrames_));
	step_ = {way.x / frames, way.y / frames};
	// Its strip is one whole flight, however long this one takes.
	if (attacker_->getGraphic().objectStripFrames != attacker_->getGraphic().objectLoopFrames)
		effect_->setAddAnimFrame(mostFlightFrames / (flightFrames_ + 1));
}

// Tries one flight time after another until the object gets as far as the target will be. At speed
// 12, a target 100 to the right that moves away by 2 a frame is met after 10 frames, at 120.
// Height decides unless it differs by 1 or less.
void attackObject::findIntercept(const ZKUnitBase& target)
{
	const Point from = attacker_->getPosition();
	const auto speed = float(attacker_->getGraphic().objectSpeed);
	for (int frames = 0; frames <= mostFlightFrames; ++frames) {
		const Point goal = target.getPosition() + target.getMoveVec() * float(frames), way = goal - from;
		const float distance = goal.getDistance(from);
		const Point reached =
		    distance == 0 ? from : from + Point{way.x / distance, way.y / distance} * speed * float(frames);

		bool isThere = way.x < 0 ? reached.x <= goal.x : reached.x >= goal.x;
		if (std::abs(way.y) > 1)
			isThere = way.y > 0 ? reached.y >= goal.y : reached.y <= goal.y;
		if (isThere) {
			hitPoint_ = goal;
			flightFrames_ = frames;
			return;
		}
	}
}

void attackObject::updateFrame()
{
	if (frame_ > flightFrames_) {
		setVisible(false);
		return forgetTarget();
	}
	effect_->playFrameEvents();
	if (isAnimated() || effect_->getWaitCount() > 0)
		effect_->frameUpdate();
	else
		effect_->addAnimIndex();

	// A flight of 10 frames makes ten moves, and the eleventh call hits.
	if (frame_++ < flightFrames_)
		setPosition(getPosition() + step_);
	else if (const Ref<ZKUnitBase> target = target_.get(); hits_ && target && !target->isDie())
		hit(*target);
}

void attackObject::hit(ZKUnitBase& target)
{
	// The target may have changed its course since the launch, so it must still be within one
	// frame's flight of the object.
	const auto half = float(attacker_->getGraphic().objectSpeed);
	if (!Rect{target.getPositionX() - half, target.getPositionY() - half, 2 * half, 2 * half}.contains(getPosition()))
		return;
	attacker_->showHitEffect(hitPoint_);

	screenBattle* const battle = screenBattle::sharedInstance();
	const Units victims = attacker_->strike(target);
	for (ZKUnitBase* victim : victims)
		battle->createAddPointPanel(attacker_->isEnemy() ? victim : attacker_.get(), 0);
}

void attackObject::updateView()
{
	effect_->viewUpdate();
}
