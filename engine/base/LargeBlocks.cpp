/*
 * Hands out runs of 16 KB units from one reserved stretch of addresses. The block table is a
 * chain: each entry's length leads to the next, and entries inside a block mean nothing. `give`
 * only clears a flag; `take` merges gaps, splits them and opens pages.
 */
#include "engine/base/LargeBlocks.h"

#include <sys/mman.h>
#include <sys/resource.h>

namespace engine {

void LargeBlocks::prepare()
{
	constexpr std::size_t largePage = 2 << 20;
	rlimit addressLimit{};
	if (getrlimit(RLIMIT_AS, &addressLimit) != 0 || addressLimit.rlim_cur != RLIM_INFINITY)
		return; // others need what there is
	void* const addresses =
	    mmap(nullptr, room + largePage, PROT_NONE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
	if (addresses == MAP_FAILED)
		return;
	begin_ = static_cast<char*>(addresses);
	// The negated address modulo 2 MB is the way up to the next boundary; the extra page reserved
	// above pays for it.
	begin_ += -reinterpret_cast<std::uintptr_t>(begin_) % largePage;
	madvise(begin_, room, MADV_HUGEPAGE);
	blocks_[0] = {units, false};
}

void* LargeBlocks::take(std::size_t size)
{
	if (!begin_ || size > room)
		return nullptr;
	const auto needed = std::uint32_t((size + unit - 1) / unit);
	const std::lock_guard lock(mutex_);
	for (std::uint32_t i = 0; i < units; i += blocks_[i].units) {
		Block& block = blocks_[i];
		if (block.isUsed)
			continue;
		for (std::uint32_t next; (next = i + block.units) < units && !blocks_[next].isUsed;)
			block.units += blocks_[next].units; // gaps that have met become one
		if (block.units < needed)
			continue;
		if (!open((i + needed) * unit))
			return nullptr;
		// The rest is recorded before `block` shrinks, as its length comes from there: 5 units
		// free, 2 needed, leaves 3.
		if (block.units > needed)
			blocks_[i + needed] = {block.units - needed, false};
		block = {needed, true};
		return begin_ + i * unit;
	}
	return nullptr;
}

bool LargeBlocks::open(std::size_t size)
{
	if (size <= open_)
		return true;
	// Whole steps of 32 MB: 40 MB opens 64.
	const std::size_t wanted = (size + step - 1) / step * step;
	if (mprotect(begin_ + open_, wanted - open_, PROT_READ | PROT_WRITE) != 0)
		return false;
	open_ = wanted;
	return true;
}

void LargeBlocks::give(void* memory)
{
	const std::lock_guard lock(mutex_);
	getBlock(memory).isUsed = false;
}

std::size_t LargeBlocks::getSizeInUse()
{
	const std::lock_guard lock(mutex_);
	std::size_t size = 0;
	for (std::uint32_t i = 0; begin_ && i < units; i += blocks_[i].units)
		size += blocks_[i].isUsed * blocks_[i].units * unit;
	return size;
}

} // namespace engine
