/*
 * Holds the chances and numbers of the slicing game without any state of its own: the caller
 * passes in the random source and the time left, and gets back how many objects to throw, their
 * kind and their path.
 */
#include "Classes/TitleScene/MiniGame/SlicingRules.h"

namespace slicing {
namespace {

struct Thing {
	std::string_view picture;
	int points = 0;
};

// An unknown kind gives an empty picture and no points, which FallObject::initWithParam refuses.
Thing getThing(int kind)
{
	static constexpr Thing things[] = {{"tag_NEKO.png", -500},
	                                   {"tag_GUNBAI.png", 100},
	                                   {"tag_KABUTO_blue.png", 300},
	                                   {"tag_KABUTO_red.png", 300},
	                                   {"tag_SENSU.png", 50}};
	return kind >= 0 && kind < std::ssize(things) ? things[kind] : Thing{};
}

int drawBelow(int count, Random& random)
{
	return int(random.nextFraction() * count);
}

float drawWithin(float reach, Random& random)
{
	return float(2 * random.nextFraction() - 1) * reach;
}

} // namespace

std::string_view getPointPath(int kind)
{
	return getThing(kind).picture;
}

int getPointNum(int kind)
{
	return getThing(kind).points;
}

int drawObjectCount(float timeLeft, Random& random)
{
	// Meant for 30 calls a second: 4 chances in 30 make about four throws a second, each of 0, 1
	// or 2 objects. Exactly 30 seconds left already counts as the middle stage.
	const int throwsASecond = timeLeft > 30 ? 2 : timeLeft > 20 ? 4 : 6;
	return drawBelow(30, random) < throwsASecond ? drawBelow(3, random) : 0;
}

Kind drawKind(Random& random)
{
	const int percent = drawBelow(100, random);
	if (percent < 10)
		return drawBelow(2, random) == 0 ? blueHelmet : redHelmet;
	return percent < 30 ? warFan : percent < 90 ? foldingFan : cat;
}

Flight drawFlight(Random& random)
{
	static constexpr Point middle{320, 480};
	static constexpr float reach = 270, end = -20;

	const float seconds = 3 + 2 * float(random.nextFraction());
	const float x = middle.x + drawWithin(reach, random);
	// From x = 500 a draw of 200 would land at 700 and is held to 590. The path ends at -20, below
	// the 0 at which frameUpdate hides what was missed.
	const float landing = std::clamp(x + drawWithin(640, random), middle.x - reach, middle.x + reach);
	return {{x, middle.y}, {landing - x, end - middle.y}, seconds};
}

CutVec getCutVec(Point from, Point to)
{
	const float across = std::abs(to.x - from.x), upright = std::abs(to.y - from.y);
	// A touch that hasn't moved has both at 0 and so sends the quarters apart.
	if (across == upright)
		return CutVec::apart;
	const CutVec way = upright > across ? CutVec::leftAndRight : CutVec::upAndDown;
	LOG_DEBUG("CUTVEC %d", int(way));
	return way;
}

} // namespace slicing
