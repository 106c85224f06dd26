// Steps on the quest road, for every walk that takes it.
#pragma once

#include "tour/Walk.h"

/// From any page of the hub to the quest page, with its rows at rest.
void openQuests(Walk& walk);
/// Presses the row with this title, and waits for the next rows if there are any.
void chooseRow(Walk& walk, std::string_view title);
/// From the home page by the sample player's next quest and the first helper; the formation is on its way then.
void setOutOnQuest(Walk& walk);
