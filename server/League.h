// The battles of the guild war: who meets whom, and how it goes. Each day has its round, in which every guild fights
// another one; both sides see the same battle. What guilds score stands in content/server/war.json.
#pragma once

#include "server/Visit.h"

#include <optional>
#include <string>
#include <vector>

namespace server::league {

/// content/server/war.json. Its "now" is the last half hour, so that the clock of the present battle runs.
Json getData(const Visit& visit);
/// The number of the day, which begins at midnight in Japan.
int getToday(const Visit& visit);
/// The number of the running league; each begins on a Monday.
int getNumber(const Visit& visit);

struct Battle {
	int round = 0; ///< the number of its day
	int stage = 0; ///< its number in the league, from 1
	/// In the hours that the guilds have chosen. Only today's is on whenever the player wants to fight.
	std::int64_t begin = 0, end = 0;
	std::string rival = "";
	int points = 0, rivalPoints = 0;
	bool isOver = false;
};

/// The last, the present and the next ones of a guild, by time. One that the player has founded has no earlier past
/// than itself.
std::vector<Battle> getBattles(const Visit& visit, const std::string& guild);

/// That of the player's guild which is on; none when he has no guild, or the data file no such battle.
std::optional<Battle> getPresent(const Visit& visit);
/// Books points that the player has won for his guild in it.
void addPoints(Visit& visit, int points);

/// A tie is a victory for both, unless neither has a point.
bool hasWon(const Visit& visit, const std::string& guild, int round);

struct Record {
	int wins = 0, defeats = 0;
};
/// In the league by now.
Record getRecord(const Visit& visit, const std::string& guild);

/// The points of a guild in each battle of the running league by now, or of an earlier one.
std::vector<int> getScores(const Visit& visit, const std::string& guild, int leaguesAgo = 0);

} // namespace server::league
