/*
 * Keeps the shared stream, seeded once at the first call.
 */
#include "engine/base/Random.h"

namespace engine {

Random& Random::get()
{
	static Random stream{std::uint32_t(std::random_device()())};
	return stream;
}

} // namespace engine
