// Steps on the quest page, for every walk that comes by it.
#pragma once

#include <string_view>

class Walk;

/// From any page of the hub to the quest page, with its rows at rest.
void openQuests(Walk& walk);
/// Presses the row with this title, and waits for the next rows if there are any.
void chooseRow(Walk& walk, std::string_view title);
void waitForRows(Walk& walk);
