// What the slicing game throws, when and where to, and how a stroke parts it.
#pragma once

#include "engine/base/Random.h"
#include "util/Game.h"

namespace slicing {

inline constexpr float gameSeconds = 40;

enum Kind { cat = 0, warFan = 1, blueHelmet = 2, redHelmet = 3, foldingFan = 4 };

/// The picture in the game's folder and the worth of a kind; "" and 0 for any other number.
std::string_view getPointPath(int kind);
int getPointNum(int kind);

/// How many objects come in one step: more of them as time runs out.
int drawObjectCount(float timeLeft, Random& random);
Kind drawKind(Random& random);

/// One jump, from the middle of the screen to below its lower edge.
struct Flight {
	static constexpr float height = 480;

	Point from, by;
	float seconds;
};
Flight drawFlight(Random& random);

/// Where the pieces go.
enum class CutVec { apart = 0, leftAndRight = 1, upAndDown = 2 };
CutVec getCutVec(Point from, Point to);

} // namespace slicing
