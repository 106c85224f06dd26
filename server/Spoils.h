// What a won quest brings. It is settled when the battle begins, because the result screen shows it from the battle's
// data, and booked when the battle ends (content/server/spoils.json).
#pragma once

#include "server/Visit.h"

namespace server::spoils {

/// Adds the rewards to the battle that has just begun, and to its notes.
void offer(Visit& visit, const Json& quest, bool isFirstWin);

/// Gives all that the screen will show: the quest's own experience and coins, the enemies' drops and the rewards.
/// `fought` are the battle's notes.
void book(Visit& visit, const Json& quest, const Json& fought);

} // namespace server::spoils
