// What a player has achieved so far, as his profile shows it: the player's own from his deeds, a sample player's from
// his id and level.
#pragma once

#include "server/Visit.h"

#include <string>

namespace server::results {

/// His best rank in the war by now, 0 for none; it is never behind that of the last league.
int getBestRank(const Visit& visit, const std::string& id);

/// The player's best place by now in this week's ranking of endless quests, 0 before his first battle.
int keepEndlessRank(Visit& visit);

/// "stats" and the records of "other" into the reply; `row` is the player's.
void send(Visit& visit, const std::string& id, const Json& row);

/// A battle of the war is over; before the pool counts it.
void noteBattle(Visit& visit, bool hasWon);
/// A castle that has fallen with the player's help.
void noteFall(Visit& visit, const Json& castle);

} // namespace server::results
