/*
 * Draws from one generator that is seeded by the system on first use, unless `seed` sets its
 * course.
 */
#include "sound/runtime/Random.h"

#include <random>

namespace ZORV::random {

namespace {
std::mt19937& getSource()
{
	static std::mt19937 source(std::random_device{}());
	return source;
}
} // namespace

void seed(std::uint32_t seed)
{
	getSource().seed(seed);
}

int getPercent()
{
	return int(getSource()() % 101);
}

float between(float a, float b)
{
	// 0 percent gives `b` and 100 gives `a`.
	return b + (a - b) * float(getPercent()) * 0.01f;
}

} // namespace ZORV::random
