/*
 * Steps a number up to its total, starting its sound with the first step and ending it with the
 * last.
 */
#include "Classes/battle/Result/CountUp.h"

#include "sound/SoundManager.h"

#include <algorithm>
#include <utility>

void CountSound::start()
{
	if (std::exchange(wasStarted_, true))
		return;
	SoundManager* const sounds = SoundManager::sharedInstance();
	const int before = sounds->getLastEffectSlot();
	sounds->playSEIgnorePlayableCount(sound_);
	// An unchanged slot means that no sound began, so stop has nothing to end.
	slot_ = sounds->getLastEffectSlot() != before ? sounds->getLastEffectSlot() : -1;
}

void CountSound::stop()
{
	if (slot_ >= 0)
		SoundManager::sharedInstance()->stopSE_One(std::exchange(slot_, -1));
}

int CountUp::step()
{
	if (isThrough()) {
		finish();
		return 0;
	}
	sound_.start();
	// A total of 100 with divisor 7 adds 14 seven times, then the clamp cuts the eighth step to 2.
	const int added = std::clamp(total_ / divisor_, 1, total_ - shown_);
	shown_ += added;
	if (isThrough())
		sound_.stop();
	return added;
}

void CountUp::finish()
{
	shown_ = total_;
	sound_.stop();
}
