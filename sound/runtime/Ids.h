// Names for banks and sounds. An id is the index of a slot in its low 16 bits and, in the high ones, a serial number
// that is never 0: a slot that is used again gets a new name, and the old one finds nothing.
//
// 0 names nothing. Half of all ids are negative; never test for "below 0".
#pragma once

#include <cstdint>

using BankID = int;
using SoundHandle = int;

namespace ZORV {

constexpr int mostSlots = 65536;

inline int makeId(int index, std::uint16_t& serial)
{
	if (++serial == 0)
		serial = 1;
	return int(std::uint32_t(serial) << 16 | std::uint32_t(index));
}

inline int getSlotIndex(int id)
{
	return id & 0xFFFF;
}

} // namespace ZORV
