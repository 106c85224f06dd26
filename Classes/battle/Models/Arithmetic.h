// Sums and products that stop at the ends of an int, since the battle's numbers come from outside.
#pragma once

#include <algorithm>
#include <concepts>
#include <cstdint>
#include <limits>

constexpr int saturate(std::int64_t number)
{
	return int(std::clamp<std::int64_t>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

template <std::same_as<int>... More>
constexpr int sum(int first, More... more)
{
	return saturate((std::int64_t(first) + ... + more));
}

template <std::same_as<float>... More>
constexpr float sum(float first, More... more)
{
	return (first + ... + more);
}

constexpr int negate(int number)
{
	return saturate(-std::int64_t(number));
}

/// number × times / by, truncated; 0 for a divisor of 0.
constexpr int scale(int number, int times, int by)
{
	return by == 0 ? 0 : saturate(std::int64_t(number) * times / by);
}
