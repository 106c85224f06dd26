/*
 * Turns a start time into a frame and brings one beyond the loop end back into the loop.
 */
#include "sound/voice/Transfer.h"

#include <algorithm>

namespace ZORV {

std::optional<std::uint64_t> findStartFrame(int rate, int startMilliseconds, std::uint64_t frames,
                                            std::uint64_t loopStart, std::uint64_t loopEnd)
{
	const std::uint64_t start = std::uint64_t(rate) * std::uint64_t(std::max(startMilliseconds, 0)) / 1000;
	// With a loop from 1000 to 5000, a start at 12000 gives 1000 + 2000 = 3000.
	if (loopStart < loopEnd)
		return start < loopEnd ? start : loopStart + start % loopEnd % (loopEnd - loopStart);
	if (start > 0 && start >= frames)
		return std::nullopt;
	return start;
}

} // namespace ZORV
