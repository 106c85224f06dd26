/*
 * Reads the steady clock, or answers a held time that tests have set.
 */
#include "sound/runtime/Timer.h"

#include <atomic>
#include <chrono>

namespace ZORV {

namespace {
// Marks that no time is held, so -1 itself can't be held: it would let the clock run.
constexpr std::int64_t running = -1;
std::atomic<std::int64_t> heldTime = running;
} // namespace

std::int64_t Timer::GetUTime()
{
	const std::int64_t held = heldTime;
	if (held != running)
		return held;
	using namespace std::chrono;
	return duration_cast<microseconds>(steady_clock::now().time_since_epoch()).count();
}

void Timer::setTime(std::optional<std::int64_t> time)
{
	heldTime = time.value_or(running);
}

} // namespace ZORV
