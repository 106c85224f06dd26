#include "Classes/WithFooterScene/Busyou/Gousei/LevelCountUp.h"

#include <algorithm>
#include <iterator>

/// How far the bar has come at each tick, in 36ths of its way.
static constexpr float easing[] = {0, 8, 15, 21, 26, 30, 33, 35, 36};
static constexpr int lastStep = int(std::size(easing)) - 1, restTicks = 6;

/// The levels come from the server, and are made ints.
static constexpr float highestLevel = 9999;

LevelCountUp::LevelCountUp(float from, float to)
    : from_(std::clamp(from, 0.f, highestLevel)), to_(std::clamp(to, from_, highestLevel)), level_(int(from_))
{}

LevelCountUp::Tick LevelCountUp::tick()
{
	if (rest_ > 0) {
		if (--rest_ > 0)
			return {.bar = 1};
		++level_;
		return {.bar = 1, .hasEnded = float(level_) >= to_};
	}

	const float start = level_ == getFirstLevel() ? from_ - float(level_) : 0;
	const float end = level_ == getLastLevel() ? getLastBar() : 1;
	Tick tick{.bar = start + (end - start) * easing[step_] / easing[lastStep]};
	if (++step_ <= lastStep)
		return tick;
	step_ = 0;
	if (level_ == getLastLevel()) {
		tick.hasEnded = true;
	} else {
		tick.reachedLevel = level_ + 1;
		rest_ = restTicks;
	}
	return tick;
}

void LevelCountUp::hurry()
{
	step_ = lastStep;
}
