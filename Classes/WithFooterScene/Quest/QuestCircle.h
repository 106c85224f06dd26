// Where the rows of the quest page stand, and how they move.
#pragma once

#include "engine/base/Geometry.h"

namespace questCircle {

/// Each slide, and from one row's start to the next one's.
constexpr float slideSeconds = 8.f / 30, stagger = 0.1f, easing = 2;
constexpr float centerX = -140, radius = 460;

/// Of a row that stands so much above or below the arc's centre.
inline float getX(float fromCenter)
{
	return centerX + std::sqrt(std::max(radius * radius - fromCenter * fromCenter, 0.f));
}

/// In the list. The step is negative: rows go down.
constexpr int getFirstRowY(int rows, int step)
{
	return step / 2 + (rows <= 4 ? 584 : 48 - rows * step);
}

/// By how many buttons the row of chapters is moved to show this chapter; four are in view.
constexpr int getChapterOffset(int chapter, int openChapters)
{
	return std::clamp(chapter - 3, 0, std::max(openChapters - 4, 0));
}

} // namespace questCircle
