// What is left in the box that is shown ("box_gacha_info"), and how often the player's tickets can open it.
#pragma once

#include "util/Game.h"

#include <optional>

namespace BoxGachaStock {

/// Of a rarity from R (2) to LE (5); none for others.
std::optional<int> getCardsLeft(int rarity);
int getLeftGachaBox();

// By the index of a ticket draw; 0 beyond the last.
/// The draws that the player's tickets pay for.
int getTicketLeftTimes(int index);
/// The draws that the box still allows.
int getStockNum(int index);
/// The smaller of the two.
int getLeftTimes(int index);

} // namespace BoxGachaStock
