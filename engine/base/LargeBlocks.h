// Memory in large blocks, side by side in one stretch of addresses that the system fills in large pages. The lowest gap
// that is wide enough is used first: the upper end stays untouched, and a gap is whole again when its neighbours go.
#pragma once

#include <cstddef>
#include <cstdint>
#include <mutex>

namespace engine {

class LargeBlocks {
public:
	/// Smaller ones belong elsewhere.
	static constexpr std::size_t least = 128 << 10;

	/// Before others use it. Takes addresses only; where there are none, `take` has nothing to give.
	void prepare();

	/// From any thread. Null when there is no gap.
	void* take(std::size_t size);
	void give(void* memory);

	bool has(const void* memory) const { return begin_ && memory >= begin_ && memory < begin_ + room; }
	std::size_t getSizeInUse();
	/// Of a block that was taken; at least what was asked for.
	std::size_t getSize(const void* memory) { return getBlock(memory).units * unit; }

private:
	static constexpr std::size_t unit = 16 << 10, step = 32 << 20, room = 1 << 30;
	static constexpr std::uint32_t units = room / unit;

	struct Block {
		std::uint32_t units : 31;
		std::uint32_t isUsed : 1;
	};
	Block& getBlock(const void* memory)
	{
		return blocks_[std::size_t(static_cast<const char*>(memory) - begin_) / unit];
	}

	/// Makes the first so many bytes usable, in steps: a system may promise each program only what it can keep.
	bool open(std::size_t size);

	char* begin_ = nullptr;
	std::size_t open_ = 0;
	std::mutex mutex_;
	Block blocks_[units] = {}; // each at the place of its first unit
};

} // namespace engine
