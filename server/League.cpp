#include "server/League.h"

#include "server/Calendar.h"
#include "server/People.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <random>

namespace server::league {

namespace {

constexpr int stages = 7; // one a day, from Monday on
constexpr int battleLength = 30 * 60;

constexpr int fromMondayToThursday = 3; // day 0 was a Thursday

int getStage(int round)
{
	return (round + fromMondayToThursday) % stages + 1;
}

/// The first round of a guild. A sample's is long ago.
int getFirstRound(const Visit& visit, const std::string& guild)
{
	if (people::isSample(visit, guild))
		return 0;
	const int day = getInt(visit.notes, "founded_on");
	return day > 0 ? day : getToday(visit);
}

/// Number i of an odd number of guilds meets number (round - i), all modulo their count. One would meet itself: it
/// fights a guest, the player's guild when it isn't among them.
std::string getRival(const Visit& visit, const std::string& guild, int round)
{
	const std::vector<std::string> guilds = people::getGuilds(visit);
	const int count = int(guilds.size()), place = int(std::ranges::find(guilds, guild) - guilds.begin());
	for (int i = 0; i < count; ++i) {
		if ((i + (place < count ? place : i)) % count != round % count)
			continue;
		if (i != place)
			return guilds[std::size_t(i)];
		const std::string own = people::getOwnGuild(visit);
		const bool isGuest = !own.empty() && std::ranges::count(guilds, own) == 0 && round >= getFirstRound(visit, own);
		return isGuest ? own : getText(visit.world.getRaw("war"), "guest");
	}
	return "";
}

std::string getPointsPath(int round)
{
	return "war.points." + std::to_string(round);
}

/// What its other members have won for a guild, and the player. Points that he won for an earlier one stay there.
int getPoints(const Visit& visit, const std::string& guild, int round)
{
	const Json& world = visit.world.getRaw("war");
	const std::string notes = guild == people::getOwnGuild(visit) ? "" : "left." + guild + ".";
	int points = getInt(visit.notes, notes + getPointsPath(round));
	if (people::isSample(visit, guild)) {
		std::mt19937 chance(unsigned(round * 10000 + people::scatter(guild, 10000)));
		points += getInt(world, "points.least") + int(chance() % unsigned(getInt(world, "points.spread") + 1)) +
		          getInt(world, "points.class") * getInt(people::getGuildHead(visit, guild), "level");
	}
	return points;
}

/// When two guilds fight, in seconds from midnight on: in the last of the hours that both have chosen, or else in the
/// last of one: the player's, or the elder.
int getSlot(const Visit& visit, std::string guild, std::string rival)
{
	constexpr int minute = 60, slots[] = {450 * minute, 480 * minute, 720 * minute, 1200 * minute, 1380 * minute};
	const std::string own = people::getOwnGuild(visit);
	if (rival == own || (guild != own && rival < guild))
		std::swap(guild, rival);
	const auto getChosen = [&](const std::string& id) {
		return getText(people::getGuildHead(visit, id), "battle_join_timezone");
	};
	const std::string chosen = getChosen(guild), common = getChosen(rival);
	const std::size_t both = chosen.find_last_of(engine::replaceAll(common, ",", ""));
	const std::size_t at = both != std::string::npos ? both : chosen.find_last_of("01234");
	return slots[at != std::string::npos ? chosen[at] - '0' : 0];
}

} // namespace

Json getData(const Visit& visit)
{
	return visit.world.get("war", visit.now - visit.now % battleLength);
}

int getToday(const Visit& visit)
{
	return calendar::getDay(visit.now).number;
}

int getNumber(const Visit& visit)
{
	return calendar::getWeek(visit.now).number;
}

std::vector<Battle> getBattles(const Visit& visit, const std::string& guild)
{
	constexpr std::int64_t day = 86400;
	std::vector<Battle> battles;
	const Json world = getData(visit);
	const calendar::Period today = calendar::getDay(visit.now);
	for (const int offset : world.value("battles", Json::array())) {
		const int round = today.number + offset;
		const std::string rival = getRival(visit, guild, round);
		if (guild.empty() || rival.empty() || round < getFirstRound(visit, guild))
			continue;
		Battle battle = {.round = round, .stage = getStage(round), .rival = rival, .isOver = offset < 0};
		battle.begin = today.begin + offset * day + getSlot(visit, guild, rival);
		battle.end = battle.begin + battleLength;
		if (offset == 0) {
			battle.begin = std::max(world.at("present").at(0).get<std::int64_t>(), today.begin);
			battle.end = std::min(world.at("present").at(1).get<std::int64_t>(), today.end);
		}
		if (offset <= 0) {
			battle.points = getPoints(visit, guild, round);
			battle.rivalPoints = getPoints(visit, rival, round);
		}
		battles.push_back(std::move(battle));
	}
	return battles;
}

std::optional<Battle> getPresent(const Visit& visit)
{
	const std::string own = people::getOwnGuild(visit);
	if (!own.empty())
		for (const Battle& battle : getBattles(visit, own))
			if (battle.round == getToday(visit))
				return battle;
	return std::nullopt;
}

void addPoints(Visit& visit, int points)
{
	const std::string path = getPointsPath(getToday(visit));
	const int before = getInt(visit.notes, path);
	reach(visit.notes, path) = before + points;
}

bool hasWon(const Visit& visit, const std::string& guild, int round)
{
	const int own = getPoints(visit, guild, round);
	return own > 0 && own >= getPoints(visit, getRival(visit, guild, round), round);
}

Record getRecord(const Visit& visit, const std::string& guild)
{
	Record record;
	const int today = getToday(visit), first = std::max(today - getStage(today) + 1, getFirstRound(visit, guild));
	for (int round = first; round < today; ++round)
		++(hasWon(visit, guild, round) ? record.wins : record.defeats);
	return record;
}

std::vector<int> getScores(const Visit& visit, const std::string& guild, int leaguesAgo)
{
	const int today = getToday(visit), begin = today - getStage(today) + 1 - leaguesAgo * stages,
	          end = std::min(begin + stages, today + 1);
	std::vector<int> scores;
	for (int round = std::max(begin, getFirstRound(visit, guild)); round < end; ++round)
		scores.push_back(getPoints(visit, guild, round));
	return scores;
}

} // namespace server::league
