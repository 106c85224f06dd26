// Random numbers. Each stream can be seeded and repeated by itself, so that a battle can be played again.
#pragma once

#include <cstdint>
#include <random>

namespace engine {

class Random {
public:
	explicit Random(std::uint32_t seed) : source_(seed) {}

	/// The stream that the game uses unless it says otherwise; seeded from the system at the start.
	static Random& get();

	void seed(std::uint32_t seed) { source_.seed(seed); }

	std::uint32_t nextUnsigned() { return std::uint32_t(source_()); }
	/// 0 to 2^31 - 1.
	std::int32_t nextInt() { return std::int32_t(nextUnsigned() >> 1); }
	/// From 0 up to, not including, 1: an int times 2^-31.
	double nextFraction() { return nextInt() * 0x1p-31; }
	/// 0 to count - 1; 0 when the count is below 1.
	int nextBelow(int count) { return count < 1 ? 0 : nextInt() % count; }

private:
	std::mt19937 source_;
};

} // namespace engine
