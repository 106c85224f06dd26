/*
 * Wraps one BattleEffect in a sprite, steps it frame by frame and leaves the parent once the
 * animation has changed.
 */
#include "Classes/battle/Unit/ZKDamageEffect.h"

#include "Classes/battle/Sprite/BattleEffect.h"

Ref<ZKDamageEffect> ZKDamageEffect::create()
{
	return make<ZKDamageEffect>();
}

ZKDamageEffect::ZKDamageEffect() = default;
ZKDamageEffect::~ZKDamageEffect() = default;

bool ZKDamageEffect::init()
{
	setAnchorPoint(0, 0);
	return true;
}

void ZKDamageEffect::setHitName(int id, int a, int b, int lastFrame, int attribute)
{
	if (id == 0)
		return;
	effect_ = BattleEffect::create(BattleArmature::hit(id, attribute, a, b), 0, lastFrame);
	addChild(effect_);
}

void ZKDamageEffect::updateFrame()
{
	// Without an effect this holds from the start, so an unset spark goes at its first step and
	// effect_ is not null below.
	if (isFinished()) {
		setVisible(false);
		return removeFromParent();
	}
	effect_->frameUpdate();
	effect_->playFrameEvents();
}

void ZKDamageEffect::update(float)
{
	updateFrame();
	if (effect_)
		effect_->viewUpdate();
}

bool ZKDamageEffect::isFinished() const
{
	return !effect_ || effect_->isChangedAnimation();
}
