#include "Classes/battle/Scene/Quake.h"

#include <cmath>

void Quake::start(int strength, int frames)
{
	constexpr int untilStopped = 999'999;
	if (isActive())
		return;
	strength_ = strength;
	framesLeft_ = frames > 0 ? frames : untilStopped;
}

Point Quake::step()
{
	// In radians, so it jumps about: to both sides, but only upward.
	const double step = step_++, rise = std::sin(45 * step);
	const Point offset = Point{float(std::cos(90 * step)), float(rise * rise)} * float(strength_);
	if (--framesLeft_ > 0)
		return offset;
	stop();
	return {};
}
