// The battles of the guild war: who meets whom, and how it goes. Each day is a round, in which every guild fights
// another one from midnight to midnight; both sides see the same battle. What a guild scores are its members' attacks:
// all pages, rankings and logs count the same ones.
#pragma once

#include "server/Calendar.h"
#include "server/People.h"
#include "server/Visit.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace server::league {

/// The number of the day.
int getToday(const Visit& visit);
/// The day of a round.
calendar::Period getDay(const Visit& visit, int round);
/// The number of the running league; each lasts for a week.
int getNumber(const Visit& visit);
/// The running league, or an earlier one.
calendar::Period getPeriod(const Visit& visit, int leaguesAgo = 0);

/// What a sample player does in the war whenever he plays.
struct Attack {
	std::int64_t time = 0;
	int points = 0; ///< for himself
	bool hasWon = false, isFull = false;
	int luck = 0; ///< chooses whom he meets, and what is told of it
};
/// His attacks in that time until now, the first one first; none for beginners.
std::vector<Attack> getAttacks(const Visit& visit, const people::Fighter& who, const calendar::Period& period);
/// The points of all, and of the best one.
int sum(const std::vector<Attack>& attacks);
int findBest(const std::vector<Attack>& attacks);

/// The rounds of some days.
class Rounds {
public:
	/// Points are counted for this time only.
	Rounds(const Visit& visit, const calendar::Period& period);

	/// A guild of the same class, each day the next one; "" for one that rests because their number is odd. The
	/// player's never does.
	std::string getRival(const std::string& guild, int round) const;
	/// What its members have won for a guild by now. Points that the player has won for an earlier one stay there.
	int getPoints(const std::string& guild, int round) const;
	/// A tie is a victory for both, unless neither has a point.
	bool hasWon(const std::string& guild, int round) const;
	/// Its points in each battle of a league by now.
	std::vector<int> getScores(const std::string& guild, const calendar::Period& league) const;

private:
	const Visit& visit_;
	const std::string own_;
	int firstOfOwn_ = 0;                           // if the player has founded his guild; all others are old
	std::vector<std::vector<std::string>> equals_; // the guilds that meet each other
	std::map<std::string, std::map<int, int>, std::less<>> points_;
};

struct Battle {
	int round = 0; ///< the number of its day
	int stage = 0; ///< its number in the league, from 1
	std::int64_t begin = 0, end = 0;
	std::string rival = "";
	int points = 0, rivalPoints = 0;
	bool isOver = false, hasWon = false;
};

/// The last, the present and the next ones of a guild, by time. One that the player has founded has no earlier past
/// than itself.
std::vector<Battle> getBattles(const Visit& visit, const std::string& guild);

/// That of the player's guild which is on; none when he has no guild, or the data file no such battle.
std::optional<Battle> getPresent(const Visit& visit);
/// Books points that the player has won for his guild in it.
void addPoints(Visit& visit, int points);
/// Has he fought for it in that time?
bool hasFought(const Visit& visit, const calendar::Period& period);

struct Record {
	int wins = 0, defeats = 0;
};
/// In the league by now.
Record getRecord(const Visit& visit, const std::string& guild);

} // namespace server::league
