// The player's side as the field needs it: from the formation and the battle's card entries to one dictionary a unit.
#pragma once

#include "util/Game.h"

#include <vector>

namespace team {

struct Member {
	/// In the formation, 1 to 9.
	int cell = 0;
	/// The line of the map's routes on which it marches in, and the frames that it waits before.
	int routeLine = 0, marchDelay = 0;
	/// Its panel, 1 to 6.
	int deckIndex = 0;
	int power = 0, endlessPower = 0;
	/// What ZKUnit is built from, but for its "graphic_data".
	Ref<Dictionary> unit;
};

constexpr int helperDeckIndex = 6;

/// In the order of their cells. `formation` has a cell from 0 on for each slot of the deck, or -1; `masters` are the
/// pool's "st".
std::vector<Member> read(const Array* formation, const Dictionary* battle, const Dictionary* masters);

} // namespace team
