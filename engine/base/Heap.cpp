#include "engine/base/Heap.h"

#include "engine/base/Memory.h"

#include <cstdint>
#include <cstdlib>

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

namespace engine::heap {

namespace {

constexpr int megabyte = 1 << 20;
constexpr int largePage = 2 * megabyte;
constexpr int largestKept = 32 * megabyte; // the most that the C library allows
/// Of addresses, which cost nothing until something is written there. The fullest screens need about as much.
constexpr int room = 240 * megabyte;

bool prepare()
{
	mallopt(M_ARENA_MAX, 1); // what one thread has freed serves all
	mallopt(M_MMAP_THRESHOLD, largestKept);
	mallopt(M_TRIM_THRESHOLD, -1);

	// The heap grows by its padding as soon as it is asked for more than it has.
	char* from = static_cast<char*>(sbrk(0));
	mallopt(M_TOP_PAD, room);
	void* volatile const growth = std::malloc(largestKept / 2);
	std::free(growth);
	mallopt(M_TOP_PAD, megabyte);
	char* const to = static_cast<char*>(sbrk(0));
	from += -reinterpret_cast<std::uintptr_t>(from) % largePage;
	return from < to && madvise(from, std::size_t(to - from), MADV_HUGEPAGE) == 0;
}

} // namespace

void useLargePages()
{
	if (ENGINE_KEEPS_MEMORY) [[maybe_unused]]
		static const bool isPrepared = prepare();
}

} // namespace engine::heap
