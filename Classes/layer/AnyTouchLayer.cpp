/*
 * Measures the time since the layer entered the scene, and judges a touch by when it begins, not
 * by when it ends.
 */
#include "Classes/layer/AnyTouchLayer.h"

Ref<AnyTouchLayer> AnyTouchLayer::create(int priority, float disableSeconds)
{
	return make<AnyTouchLayer>(priority, disableSeconds);
}

bool AnyTouchLayer::init(int priority, float disableSeconds)
{
	priority_ = priority;
	disableSeconds_ = disableSeconds;
	return true;
}

void AnyTouchLayer::onEnter()
{
	elapsed_ = 0;
	scheduleUpdate();
	listenToTouches(priority_);
	Layer::onEnter();
}

void AnyTouchLayer::onExit()
{
	Layer::onExit();
	unscheduleUpdate();
}

bool AnyTouchLayer::touchBegan(Touch&)
{
	// With 0.3 s, a touch begun at 0.2 and lifted at 0.5 goes unreported.
	isIgnored_ = elapsed_ < disableSeconds_;
	return true;
}

void AnyTouchLayer::touchEnded(Touch&)
{
	if (isIgnored_)
		return;
	isTouched_ = true;
	callback_(this);
}
