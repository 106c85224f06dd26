// Numbers in the middle of a file's bytes, at any address.
#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>

namespace ZORV {

static_assert(std::endian::native == std::endian::little, "banks are read in place");

template <class T>
inline T readBytes(const void* from, std::size_t offset)
{
	T value;
	std::memcpy(&value, static_cast<const std::uint8_t*>(from) + offset, sizeof value);
	return value;
}

} // namespace ZORV
