// The sample players and guilds in the order of a score, with the player and his own deeds among them.
#pragma once

#include "server/Visit.h"

#include <vector>

namespace server::rankings {

enum class Score { war, siege, level, collection, power, endless, event };

struct Standing {
	Json who; ///< a row of people::getRow, or a guild
	std::int64_t score;
};
/// The best first.
using Standings = std::vector<Standing>;

/// The request's "target" and "type" choose the last contest, and the best single battle.
Standings ofPlayers(const Visit& visit, Score score);
/// By what their members have scored.
Standings ofGuilds(const Visit& visit, Score score);

/// Into the reply under that name, with "my_ranking", as the request's "position", "class" and "group" narrow them.
void sendPlayers(Visit& visit, const char* list, Score score);
void sendGuilds(Visit& visit, const char* list, Score score);

} // namespace server::rankings
