// Steps through the warlord screens, for all walks that pass them.
#pragma once

#include "engine/base/Geometry.h"

#include <string_view>

class Walk;

namespace warlords {

/// From anywhere in the hub to the warlord menu, and on by one of its buttons.
void open(Walk& walk, std::string_view button, int page);

/// Until the card list has built its page and takes touches.
void waitForList(Walk& walk);
/// Turns the card list's pages and scrolls until the tile of that card index shows, and answers where it lies.
engine::Point findTile(Walk& walk, int cardIndex);
void tapTile(Walk& walk, int cardIndex);

/// Where a finger takes the unit of a cell of the formation; 9 is the helper's.
engine::Point getCell(Walk& walk, int cell);
/// On the formation before a battle: drags the helper into the first free cell.
void placeHelper(Walk& walk);

} // namespace warlords
