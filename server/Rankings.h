// The sample players and guilds in the order of a score, with the player and his own deeds among them.
#pragma once

#include "server/People.h"

#include <map>
#include <string>
#include <vector>

namespace server::rankings {

enum class Score { war, siege, level, collection, power, endless, event };

struct Standing {
	people::Person who;
	std::int64_t score;
};
/// In the running contest or an earlier one, the best first. The war is for members of guilds only.
std::vector<Standing> ofPlayers(const Visit& visit, Score score, int seasonsAgo = 0);

/// Rank 0 for one who isn't listed.
struct Place {
	int rank = 0;
	std::int64_t score = 0;
};
Place getPlace(const Visit& visit, Score score, const std::string& player, int seasonsAgo = 0);
/// The player's own, as it wins prizes: in the war among the players of his region, as that ranking first shows it.
Place getPrizePlace(const Visit& visit, Score score, int seasonsAgo = 0);
/// In the war among the guilds of its region, as that ranking first shows it.
std::map<std::string, Place> getGuildPlaces(const Visit& visit, Score score, int seasonsAgo = 0);
Place getGuildPlace(const Visit& visit, Score score, const std::string& guild, int seasonsAgo = 0);
Place getWarPlace(const Visit& visit, const std::string& guild);

/// The points of one of the player's battles, for the ranking of the best ones.
void noteBattle(Visit& visit, Score score, std::int64_t points);

/// Ranks, all 0 for a player without points. The first two win prizes.
struct Result {
	int own = 0, ofGuild = 0, amongAll = 0;
};
/// Ends the contest in which the player's running figures were won: they become those of the last one, unless he has
/// been away for longer. The running total itself is for the caller to clear.
Result close(Visit& visit, Score score, int seasonsAgo);

/// Says whether the contest's page now shows the last result. The client then asks for the running ranking, and means
/// the one of that result, whatever part of it the player chooses.
void noteResult(Visit& visit, Score score, bool isShown);
/// The player goes home: from now on the running ones are meant.
void leaveResults(Visit& visit);
/// The contest that the request asks for: 1 for the last one, 0 for the running one.
int getAskedSeason(const Visit& visit, Score score);

/// Into the reply under that name, with "my_ranking". The request's "target" and "type" choose the last contest and the
/// best single battle; its "position", "class" and "group" narrow the list.
void sendPlayers(Visit& visit, const char* list, Score score);
/// By the sum of their members' scores, or in the war by that of their battles.
void sendGuilds(Visit& visit, const char* list, Score score);

} // namespace server::rankings
