/*
 * Works out the guild war afresh from the visit's time; of its results only the points the player
 * wins are written, into the visit's notes. `getAttacks` derives the attacks of a sample player,
 * `Rounds` sums them by guild and day and pairs the guilds of a class, and `getBattles` and
 * `getRecord` read rivals and results from it. A round is the calendar's number of its day.
 * `Rounds` keeps a reference to its visit, which must outlive it, and knows the members' points
 * only for the period it was built with.
 */
#include "server/League.h"

#include <algorithm>

namespace server::league {

namespace {

constexpr int stages = 7; // one a day, from Monday on

constexpr int firstOfAll = 0;           // a clock that has lost its date begins there, with days below it in its week
constexpr int fromMondayToThursday = 3; // that day was a Thursday

// Round 0 gives stage 4, a Thursday, and round 4 gives stage 1, a Monday.
int getStage(int round)
{
	return (round + fromMondayToThursday) % stages + 1;
}

std::string getPointsPath(int round)
{
	return "war.points." + std::to_string(round);
}

} // namespace

int getToday(const Visit& visit)
{
	return calendar::getDay(visit.now).number;
}

// Walks day by day from today, so it takes as many steps as the round is days away. Periods
// include their `end`: the next day begins one second later.
calendar::Period getDay(const Visit& visit, int round)
{
	calendar::Period day = calendar::getDay(visit.now);
	while (day.number != round)
		day = calendar::getDay(day.number < round ? day.end + 1 : day.begin - 1);
	return day;
}

int getNumber(const Visit& visit)
{
	return calendar::getWeek(visit.now).number;
}

calendar::Period getPeriod(const Visit& visit, int leaguesAgo)
{
	calendar::Period league = calendar::getWeek(visit.now);
	for (; leaguesAgo > 0; --leaguesAgo)
		league = calendar::getWeek(league.begin - 1);
	return league;
}

std::vector<Attack> getAttacks(const Visit& visit, const people::Fighter& who, const calendar::Period& period)
{
	constexpr int playsAWeek = 7 * 24 * 60 * 60 / people::playsEvery;
	constexpr int defeats = 30, fullAttacks = 10; // of a hundred
	constexpr int fullFactor = 3, lostPart = 3;
	std::vector<Attack> attacks;
	if (who.level < people::beginnersBelow || who.guild.empty())
		return attacks;
	const int usual = (who.level * 1200 + people::scatter(who.id, 30000)) / playsAWeek;
	const std::int64_t end = std::min({period.end, who.end, visit.now});
	// Asking for the second before the beginning lets a play exactly at the beginning count.
	std::int64_t play = people::getLastPlay(who.id, std::max(period.begin, who.begin) - 1) + people::playsEvery;
	for (; play <= end; play += people::playsEvery) {
		// Numbered by time and not by place in the list, so that an attack draws the same luck
		// whichever period is asked for.
		const std::int64_t number = play / people::playsEvery;
		const int luck = people::scatter(who.id + std::to_string(number), 100000), kind = luck % 100;
		Attack attack = {.time = play, .luck = luck / 100};
		attack.hasWon = kind >= defeats;
		attack.isFull = kind >= 100 - fullAttacks;
		// With a luck of 12395, kind is 95, a full victory, and 123 remains. 75 + 123 % 50 makes
		// 98 percent: a usual 1000 in a form of 100 becomes 980, then 2940 for the full attack.
		// Full ones are never defeats, as 90 is above 30.
		attack.points =
		    usual * people::getForm(who.luck, int(number / playsAWeek)) / 100 * (75 + attack.luck % 50) / 100;
		if (attack.isFull)
			attack.points *= fullFactor;
		if (!attack.hasWon)
			attack.points /= lostPart;
		attacks.push_back(attack);
	}
	return attacks;
}

int sum(const std::vector<Attack>& attacks)
{
	int points = 0;
	for (const Attack& attack : attacks)
		points += attack.points;
	return points;
}

int findBest(const std::vector<Attack>& attacks)
{
	const auto best = std::ranges::max_element(attacks, {}, &Attack::points);
	return best == attacks.end() ? 0 : best->points;
}

Rounds::Rounds(const Visit& visit, const calendar::Period& period) : visit_(visit), own_(people::getOwnGuild(visit))
{
	if (!people::isSample(visit, own_))
		firstOfOwn_ = getInt(visit.notes, "founded_on");
	constexpr int highestClass = 3; // the few above it meet its guilds
	// Class 1 goes to index 0; a class below 1 joins it.
	equals_.resize(highestClass);
	for (const std::string& guild : people::getAllGuilds(visit))
		equals_[std::size_t(std::clamp(people::getClass(visit, guild), 1, highestClass) - 1)].push_back(guild);

	std::vector<calendar::Period> days;
	for (calendar::Period day = calendar::getDay(period.begin); day.begin <= std::min(period.end, visit.now);
	     day = calendar::getDay(day.end + 1))
		days.push_back(day);
	// What an attack brings the guild, by the client's own rule.
	const Json& rules = visit.world.getRaw("war").at("tuning_parameter");
	const int factor = getInt(rules, "28.value"), part = std::max(getInt(rules, "29.value"), 1);
	for (const people::Fighter& who : people::getFighters(visit)) {
		std::map<int, int>& points = points_[who.guild];
		auto day = days.begin();
		for (const Attack& attack : getAttacks(visit, who, period)) {
			// The attacks come in order of time, so the day only moves forward. It can't run past
			// the last one, because `getAttacks` stops at the same limits as the list of days.
			while (attack.time > day->end)
				++day;
			points[day->number] += attack.points * factor / part;
		}
	}
}

/// All stand in a circle but the last one, who meets each of them in turn. The others meet across him: number i of n
/// meets number 2 * round - i, modulo n.
std::string Rounds::getRival(const std::string& guild, int round) const
{
	const auto found = std::ranges::find_if(
	    equals_, [&](const auto& guilds) { return std::ranges::find(guilds, guild) != guilds.end(); });
	// Negative rounds would give negative remainders and thus wrong indices below.
	if (found == equals_.end() || round < firstOfAll || (guild == own_ && round < firstOfOwn_))
		return "";
	std::vector<std::string> circle = *found;
	// Rounds before the founding are paired as if the player's guild weren't there. This needs it
	// to stand last in its class.
	if (circle.back() == own_ && round < firstOfOwn_)
		circle.pop_back();
	// The circle still holds at least `guild` itself, so there is a last one.
	const std::string last = circle.back();
	circle.pop_back();
	const int count = int(circle.size());
	if (count == 0)
		return "";
	if (guild == last)
		return circle[std::size_t(round % count)];
	// With guilds A to D, D is the last and count is 3. In round 4, B at place 1 meets D, and A
	// gets (2 + 3 - 0) % 3 = 2, which is C. With five guilds, count is 4 and place 3 gets (2 + 4 -
	// 3) % 4 = 3, itself, so it rests.
	const int place = int(std::ranges::find(circle, guild) - circle.begin()),
	          across = (2 * (round % count) + count - place) % count;
	if (place == round % count)
		return last;
	return across == place ? "" : circle[std::size_t(across)];
}

int Rounds::getPoints(const std::string& guild, int round) const
{
	// The player's own points are noted apart from those of the members: for his present guild at
	// the plain path, for others below "left.". Both parts are added.
	const std::string notes = guild == own_ ? "" : "left." + guild + ".";
	int points = getInt(visit_.notes, notes + getPointsPath(round));
	if (const auto others = points_.find(guild); others != points_.end())
		if (const auto found = others->second.find(round); found != others->second.end())
			points += found->second;
	return points;
}

bool Rounds::hasWon(const std::string& guild, int round) const
{
	const int own = getPoints(guild, round);
	return own > 0 && own >= getPoints(getRival(guild, round), round);
}

std::vector<int> Rounds::getScores(const std::string& guild, const calendar::Period& league) const
{
	const int last = calendar::getDay(std::min(league.end, visit_.now)).number;
	std::vector<int> scores;
	// Days of rest are left out, so an index here isn't the stage.
	for (int round = calendar::getDay(league.begin).number; round <= last; ++round)
		if (!getRival(guild, round).empty())
			scores.push_back(getPoints(guild, round));
	return scores;
}

std::vector<Battle> getBattles(const Visit& visit, const std::string& guild)
{
	std::vector<Battle> battles;
	const Json& offsets = visit.world.getRaw("war").at("battles");
	if (guild.empty() || offsets.empty())
		return battles;
	const int today = getToday(visit);
	// The first offset must be the earliest one, since points are counted only from its day on.
	const calendar::Period first = getDay(visit, today + offsets.front().get<int>());
	const Rounds rounds(visit, {first.number, first.begin, visit.now});
	for (const int offset : offsets) {
		const auto [round, begin, end] = getDay(visit, today + offset);
		const std::string rival = rounds.getRival(guild, round);
		if (rival.empty())
			continue;
		Battle battle = {round, getStage(round), begin, end, rival};
		// Battles to come keep their zeros. For today's, `hasWon` tells who leads by now.
		if (offset <= 0) {
			battle.points = rounds.getPoints(guild, round);
			battle.rivalPoints = rounds.getPoints(rival, round);
			battle.isOver = offset < 0;
			battle.hasWon = rounds.hasWon(guild, round);
		}
		battles.push_back(std::move(battle));
	}
	return battles;
}

std::optional<Battle> getPresent(const Visit& visit)
{
	for (const Battle& battle : getBattles(visit, people::getOwnGuild(visit)))
		if (battle.round == getToday(visit))
			return battle;
	return std::nullopt;
}

void addPoints(Visit& visit, int points)
{
	const std::string path = getPointsPath(getToday(visit));
	const int before = getInt(visit.notes, path);
	// Even 0 points leave an entry here, and `hasFought` goes by the entry, not by its value.
	reach(visit.notes, path) = before + points;
}

bool hasFought(const Visit& visit, const calendar::Period& period)
{
	const int last = calendar::getDay(period.end).number;
	for (int round = calendar::getDay(period.begin).number; round <= last; ++round)
		if (find(visit.notes, getPointsPath(round)))
			return true;
	return false;
}

Record getRecord(const Visit& visit, const std::string& guild)
{
	Record record;
	const calendar::Period league = getPeriod(visit);
	const Rounds rounds(visit, league);
	const int today = getToday(visit);
	// Today's battle is left out because its result can still change. A round without points on
	// either side is a defeat for both.
	for (int round = calendar::getDay(league.begin).number; round < today; ++round)
		if (!rounds.getRival(guild, round).empty())
			++(rounds.hasWon(guild, round) ? record.wins : record.defeats);
	return record;
}

} // namespace server::league
