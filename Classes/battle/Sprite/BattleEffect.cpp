/*
 * Plays a span of an armature's frames, cut to a bounded length, and hands each frame that is
 * reached to the armature for its sounds and quakes. Both init() and setStrip() set their span
 * through setFrames(), so the same cut holds for them and the memory of the last heard frame
 * starts afresh.
 */
#include "Classes/battle/Sprite/BattleEffect.h"

#include "Classes/battle/Models/Arithmetic.h"

/// A minute. The battle waits for the end of some effects, so no table may make one last for ever.
static constexpr int mostFrames = 1800;

Ref<BattleEffect> BattleEffect::create(BattleArmature* armature, int first, int last, const std::string& movement)
{
	return make<BattleEffect>(armature, first, last, movement);
}

bool BattleEffect::init(BattleArmature* armature, int first, int last, const std::string& movement)
{
	armature_ = armature;
	setAnimeEditerData(armature->getFile(), armature->getName(), movement.empty() ? armature->getName() : movement);
	setFrames(first, last);
	setAnchorPoint(0, 0);
	return true;
}

void BattleEffect::setFrames(int first, int last)
{
	// The start is cut first because the end is measured from it: 100 to 5000 becomes 100 to 1900,
	// and an end before the start leaves the start frame alone.
	first = std::clamp(first, 0, 8 * mostFrames);
	setAnimStartAndEnd(first, std::clamp(last, first, first + mostFrames));
	heardFrame_ = -1;
}

void BattleEffect::setStrip(int direction, int stripLength, int frames)
{
	// The last frame belongs to the span: 15 frames from 60 on end at 74.
	const int first = scale(direction, stripLength, 1);
	setFrames(first, sum(first, frames, -1));
}

void BattleEffect::setBoundedWait(int frames)
{
	setWait(std::clamp(frames, 0, mostFrames));
}

void BattleEffect::playFrameEvents(bool isCover)
{
	const int frame = getAnimeFrameIndexReal();
	// The wait is tested first, so a frame that stands during the wait isn't marked as heard and
	// still sounds when the wait is over.
	if (getWaitCount() < 1 && std::exchange(heardFrame_, frame) != frame)
		armature_->playFrameEvents(frame, isCover);
}
