// The kind of guild that the player searches for.
#pragma once

#include <bitset>

struct GuildSearchConditions {
	static constexpr std::size_t slotCount = 5, mostSlots = 2;

	int mood = 0;                 // 1 to 4; 0 is any
	std::bitset<slotCount> slots; // times of the guild war; none is any

	/// A slot that is on goes off. One that is off goes on, if there is room; the two of the morning may exclude each
	/// other.
	void toggle(std::size_t slot, bool hasOneMorning)
	{
		const bool isBarred = slots.count() >= mostSlots || (hasOneMorning && slot < 2 && slots[1 - slot]);
		slots[slot] = !slots[slot] && !isBarred;
	}
};
