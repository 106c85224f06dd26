#include "engine/base/Heap.h"

#include "engine/base/Memory.h"

#include <malloc.h>
#include <sys/mman.h>
#include <thread>
#include <unistd.h>

namespace engine::heap {

namespace {

constexpr int megabyte = 1 << 20;
constexpr int largestKept = 32 * megabyte; // the most that the C library allows
constexpr int fetchedAhead = 240 * megabyte;

/// Changes nothing in the memory, so it may be in use meanwhile.
void fetch(const std::stop_token& end, char* from, const char* to)
{
	static constexpr int step = 2 * megabyte; // the heap can't grow during a step
	from += -reinterpret_cast<std::uintptr_t>(from) % step;
	madvise(from, std::size_t(to - from), MADV_HUGEPAGE);
	for (; from + step <= to && !end.stop_requested(); from += step)
		madvise(from, step, MADV_POPULATE_WRITE);
}

std::jthread start()
{
	mallopt(M_ARENA_MAX, 1); // what one thread has freed serves all
	mallopt(M_MMAP_THRESHOLD, largestKept);
	mallopt(M_TRIM_THRESHOLD, -1);

	// The heap grows by its padding as soon as it is asked for more than it has.
	char* const from = static_cast<char*>(sbrk(0));
	mallopt(M_TOP_PAD, fetchedAhead);
	void* volatile const growth = std::malloc(largestKept / 2);
	std::free(growth);
	mallopt(M_TOP_PAD, megabyte);
	char* const to = static_cast<char*>(sbrk(0));
	return to - from >= fetchedAhead ? std::jthread(fetch, from, to) : std::jthread();
}

} // namespace

void keepWarm()
{
	if (ENGINE_KEEPS_MEMORY) [[maybe_unused]]
		static const std::jthread fetcher = start();
}

} // namespace engine::heap
