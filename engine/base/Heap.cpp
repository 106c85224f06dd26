#include "engine/base/Heap.h"

#include "engine/base/LargeBlocks.h"
#include "engine/base/Memory.h"

#include <cstdlib>
#include <cstring>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

namespace engine::heap {

namespace {

constexpr int megabyte = 1 << 20;
constexpr int largePage = 2 * megabyte;
constexpr int largestKept = 32 * megabyte; // the most that the C library allows
/// Of addresses, which cost nothing until something is written there. The game's small blocks need a quarter of it; the
/// rest is for libraries that take large blocks here too, as those do that draw where there is no graphics card.
constexpr int smallRoom = 240 * megabyte;

constinit LargeBlocks largeBlocks;

bool prepare()
{
	largeBlocks.prepare();
	mallopt(M_ARENA_MAX, 1); // what one thread has freed serves all
	mallopt(M_MMAP_THRESHOLD, largestKept);
	mallopt(M_TRIM_THRESHOLD, -1);

	// The heap grows by its padding as soon as it is asked for more than it has.
	char* from = static_cast<char*>(sbrk(0));
	mallopt(M_TOP_PAD, smallRoom);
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

void* take(std::size_t size)
{
	void* const memory = size >= LargeBlocks::least ? largeBlocks.take(size) : nullptr;
	return memory ? memory : std::malloc(size);
}

void* takeZeros(std::size_t count, std::size_t size)
{
	std::size_t all = 0;
	if (__builtin_mul_overflow(count, size, &all))
		return nullptr;
	void* const memory = all >= LargeBlocks::least ? largeBlocks.take(all) : nullptr;
	return memory ? std::memset(memory, 0, all) : std::calloc(count, size);
}

void* resize(void* memory, std::size_t size)
{
	if (!largeBlocks.has(memory))
		return std::realloc(memory, size);
	const std::size_t had = largeBlocks.getSize(memory);
	if (size <= had && size > had / 2)
		return memory;
	void* const other = take(size);
	if (other) {
		std::memcpy(other, memory, std::min(size, had));
		give(memory);
	}
	return other;
}

void give(void* memory)
{
	if (largeBlocks.has(memory))
		largeBlocks.give(memory);
	else
		std::free(memory);
}

std::size_t getSizeInUse()
{
	const struct mallinfo2 small = mallinfo2();
	return small.uordblks + small.hblkhd + largeBlocks.getSizeInUse();
}

} // namespace engine::heap

#if ENGINE_KEEPS_MEMORY

// Weak, for programs that count what they allocate.
[[gnu::weak]] void* operator new(std::size_t size)
{
	for (;;) {
		if (void* const memory = engine::heap::take(std::max<std::size_t>(size, 1)))
			return memory;
		const std::new_handler handler = std::get_new_handler();
		if (!handler)
			throw std::bad_alloc();
		handler();
	}
}

[[gnu::weak]] void operator delete(void* memory) noexcept
{
	engine::heap::give(memory);
}

[[gnu::weak]] void operator delete(void* memory, std::size_t) noexcept
{
	engine::heap::give(memory);
}

#endif
