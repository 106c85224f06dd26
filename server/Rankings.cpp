/*
 * Works out rankings on demand from the people that people::getEverybody lists; no order is kept
 * between calls. rankPlayers and rankGuilds score and sort, and the places, the prizes and the
 * lists for the client are read off their results. What has to last sits in the visit's notes: the
 * player's best battle and his last contest under "past_scores", and under "result_shown" the week
 * in which a result was put up. noteBattle raises the best during a contest. close must run before
 * the caller clears the running total, because it copies that total first.
 */
#include "server/Rankings.h"

#include "server/Calendar.h"
#include "server/Goods.h"
#include "server/League.h"

#include <algorithm>
#include <optional>

namespace server::rankings {

namespace {

using people::Person;

/// Which of a contest's figures counts.
struct Figure {
	int seasonsAgo = 0;
	bool isBestBattle = false;
};

// Filled in two passes by rankGuilds: members and leader person by person, the head only
// afterwards, when the guild turns out to have one.
struct GuildStanding {
	Json head;
	std::int64_t score = 0;
	int members = 0;
	std::string leader = "";
};

Figure getAskedFigure(const Visit& visit, Score score)
{
	return {getAskedSeason(visit, score), visit.form.getText("type") == "max_score"};
}

bool isPlayer(const Visit& visit, const Person& person)
{
	return person.id == getText(visit.pool, "pc.id");
}

// These words are part of the paths in the notes, so changing one would lose sight of what is
// already noted there. Level, collection and power share "event" with the event itself.
std::string getContest(Score score)
{
	return score == Score::war       ? "war"
	       : score == Score::siege   ? "siege"
	       : score == Score::endless ? "endless"
	                                 : "event";
}

/// Where the notes keep the player's figures other than the running total.
std::string getNotePath(Score score, Figure figure)
{
	// For the war this gives "past_scores.war.best" in the running contest, and
	// "past_scores.war.prev" or "past_scores.war.prev_best" for an earlier one. All earlier
	// contests share those two, so they hold the figures of one contest at a time. getScore
	// doesn't come here for the running total.
	return "past_scores." + getContest(score) +
	       (figure.seasonsAgo == 0 ? ".best"
	        : figure.isBestBattle  ? ".prev_best"
	                               : ".prev");
}

/// The player's own is the running one.
std::int64_t getTotal(const Visit& visit, const Person& person, Score score, int seasonsAgo)
{
	const bool isOwn = isPlayer(visit, person);
	const auto inSeason = [&](const calendar::Period& season, int points) {
		return people::getSeasonScore(visit, season, seasonsAgo, points, person.luck);
	};
	switch (score) {
	case Score::war:
		return person.warPoints;
	// Others have no noted points, so theirs follow from level and luck: level 20 with luck 100 is
	// worth 20 * 20 * 40 + 100 * 23 = 18300 for a whole week, from which getSeasonScore makes the
	// score for the asked one.
	case Score::siege:
		return isOwn ? getInt(visit.notes, "siege_points")
		             : inSeason(calendar::getWeek(visit.now), person.level * person.level * 40 + person.luck * 23);
	case Score::level:
		return person.level;
	case Score::collection:
		return isOwn ? getInt(visit.pool, "pc.zukan_flag_count") : 6 + person.level + person.luck % 9;
	case Score::power:
		return getInt(people::getRow(visit, person.id), "deck_total_power");
	case Score::endless:
		return person.endlessScore;
	case Score::event:
		return isOwn ? goods::countGathered(visit)
		             : inSeason(calendar::getMonth(visit.now), person.level + person.luck % 40);
	}
	// Each Score returns above, so only a value outside the enum gets here.
	return 0;
}

std::int64_t getScore(const Visit& visit, const Person& person, Score score, Figure figure)
{
	// For the player these figures are what he really did, so they are read from the notes. This
	// must come first, or he would get the invented best battle of the lines below.
	if (isPlayer(visit, person) && (figure.seasonsAgo > 0 || figure.isBestBattle))
		return getInt(visit.notes, getNotePath(score, figure));
	if (score == Score::war && figure.isBestBattle)
		return person.bestAttack;
	const std::int64_t points = getTotal(visit, person, score, figure.seasonsAgo);
	// luck % 4 is 0 to 3, so a sample player's best battle is between a third and a sixth of his
	// total: 1000 points with luck 5 make 1000 / 4 = 250.
	return figure.isBestBattle ? points / (3 + person.luck % 4) : points;
}

std::vector<Standing> rankPlayers(const Visit& visit, Score score, Figure figure)
{
	std::vector<Standing> standings;
	for (const Person& person : people::getEverybody(visit, figure.seasonsAgo))
		if (score != Score::war || !person.guild.empty())
			standings.push_back({person, getScore(visit, person, score, figure)});
	// getEverybody puts the player last and the sort is stable, so with equal points he stands
	// below the others.
	std::ranges::stable_sort(standings, std::greater(), &Standing::score);
	return standings;
}

std::vector<GuildStanding> rankGuilds(const Visit& visit, Score score, Figure figure)
{
	std::map<std::string, GuildStanding> guilds;
	std::map<std::string, int> highestRoles;
	for (const Person& person : people::getEverybody(visit, figure.seasonsAgo)) {
		// People without a guild are gathered here as well; the second loop drops whatever has no
		// head.
		GuildStanding& guild = guilds[person.guild];
		if (score != Score::war)
			guild.score += getScore(visit, person, score, figure);
		// The highest role starts at 0, so a first member with role 0 wouldn't exceed it; the
		// count lets him lead all the same. After him only a strictly higher role takes over, and
		// among equals the one listed first stays.
		if (int& highest = highestRoles[person.guild]; guild.members++ == 0 || person.role > highest) {
			highest = person.role;
			guild.leader = person.name;
		}
	}
	const calendar::Period league = league::getPeriod(visit, figure.seasonsAgo);
	const std::optional<league::Rounds> rounds =
	    score == Score::war ? std::optional<league::Rounds>(std::in_place, visit, league) : std::nullopt;
	std::vector<GuildStanding> standings;
	for (auto& [id, guild] : guilds) {
		guild.head = people::getGuildHead(visit, id);
		if (guild.head.is_null())
			continue;
		// In the war the score is still 0 at this point. Battles of 300, 500 and 200 points make a
		// total of 1000, or 500 when the best battle is asked for.
		if (rounds) // a guild's points are those of its battles, not the sum of its members' own
			for (const int points : rounds->getScores(id, league))
				guild.score = figure.isBestBattle ? std::max<std::int64_t>(guild.score, points) : guild.score + points;
		standings.push_back(std::move(guild));
	}
	std::ranges::stable_sort(standings, std::greater(), &GuildStanding::score);
	return standings;
}

/// Is the guild of the class and in the region that the request asks for? Who has no guild has no own ones.
bool isWanted(const Visit& visit, const Json& guild, const Json& own)
{
	// A missing filter and "all" let everything through, and so does "self" for a player without a
	// guild. Other words are compared as numbers.
	const auto suits = [&](const char* asked, const char* key) {
		const std::string wanted = visit.form.getText(asked);
		if (wanted == "self")
			return own.is_null() || getInt(guild, key) == getInt(own, key);
		return wanted.empty() || wanted == "all" || getInt(guild, key) == visit.form.getInt(asked);
	};
	return suits("class", "level") && suits("group", "group_number");
}

/// A row of a list but for its rank; the client reads it by place.
struct Entry {
	Json row, guild;
	bool isOwn;
};

void send(Visit& visit, const char* list, std::vector<Entry> entries, std::size_t placeOfRank)
{
	constexpr long longest = 100, aroundPlayer = 5;
	const Json ownGuild = people::getGuildHead(visit, people::getOwnGuild(visit));
	Json rows = Json::array(), own = Json::array();
	long ownPlace = 0;
	for (Entry& entry : entries) {
		if (!isWanted(visit, entry.guild, ownGuild))
			continue;
		// The rank is counted after the filter, so a list narrowed to one region starts at 1
		// again.
		entry.row[placeOfRank] = rows.size() + 1;
		rows.push_back(entry.row);
		if (entry.isOwn) {
			ownPlace = long(rows.size());
			own = entry.row;
		}
	}
	const bool isAround = visit.form.getText("position") == "self" && ownPlace > 0;
	// Around the player means five rows on each side, cut off at the ends: from place 12 the list
	// runs from rank 7 to 17, from place 3 it runs from 1 to 8.
	const long first = isAround ? std::max(ownPlace - 1 - aroundPlayer, 0L) : 0;
	const long end = std::min(isAround ? ownPlace + aroundPlayer : longest, long(rows.size()));
	visit.reply[list] = Json::array_t(rows.begin() + first, rows.begin() + end);
	// His row is sent even when he stands below the hundredth place. It stays an empty array when
	// the filter leaves him out.
	visit.reply["my_ranking"] = std::move(own);
	visit.reply["last_updated"] = visit.now;
}

} // namespace

std::vector<Standing> ofPlayers(const Visit& visit, Score score, int seasonsAgo)
{
	return rankPlayers(visit, score, {.seasonsAgo = seasonsAgo});
}

// Counts through all regions, also in the war; getPrizePlace is the one that keeps to a region.
Place getPlace(const Visit& visit, Score score, const std::string& player, int seasonsAgo)
{
	for (int rank = 0; const Standing& each : ofPlayers(visit, score, seasonsAgo)) {
		++rank;
		if (each.who.id == player)
			return {rank, each.score};
	}
	return {};
}

Place getPrizePlace(const Visit& visit, Score score, int seasonsAgo)
{
	const auto getRegion = [&](const std::string& guild) {
		return getInt(people::getGuildHead(visit, guild), "group_number");
	};
	const int region = getRegion(people::getOwnGuild(visit));
	for (int rank = 0; const Standing& each : ofPlayers(visit, score, seasonsAgo)) {
		// The comparison adds 1 or 0. If the war's order has guilds of regions 2, 1 and 2 and the
		// player is the third, his rank is 2.
		rank += score != Score::war || getRegion(each.who.guild) == region;
		if (isPlayer(visit, each.who))
			return {rank, each.score};
	}
	return {};
}

std::map<std::string, Place> getGuildPlaces(const Visit& visit, Score score, int seasonsAgo)
{
	std::map<std::string, Place> places;
	std::map<int, int> ranks; // by region
	for (const GuildStanding& each : rankGuilds(visit, score, {.seasonsAgo = seasonsAgo})) {
		// Outside the war all guilds fall into region 0 and share one count.
		const int region = score == Score::war ? getInt(each.head, "group_number") : 0;
		places[getText(each.head, "id")] = {++ranks[region], each.score};
	}
	return places;
}

Place getGuildPlace(const Visit& visit, Score score, const std::string& guild, int seasonsAgo)
{
	// The map is a temporary, so [] may add to it: a guild that isn't listed gets a new Place with
	// rank 0.
	return getGuildPlaces(visit, score, seasonsAgo)[guild];
}

Place getWarPlace(const Visit& visit, const std::string& guild)
{
	return getGuildPlace(visit, Score::war, guild);
}

void noteBattle(Visit& visit, Score score, std::int64_t points)
{
	if (const std::string best = getNotePath(score, {.isBestBattle = true}); points > getInt(visit.notes, best))
		reach(visit.notes, best) = points;
}

Result close(Visit& visit, Score score, int seasonsAgo)
{
	const std::string id = getText(visit.pool, "pc.id");
	const auto note = [&](Figure figure, std::int64_t points) {
		reach(visit.notes, getNotePath(score, figure)) = points;
	};
	// With seasonsAgo left at 0, getPlace still sees the running total, which becomes the last one
	// here. The best battle has to be copied before it is set to 0 for the next contest.
	note({.seasonsAgo = 1}, getPlace(visit, score, id).score);
	note({.seasonsAgo = 1, .isBestBattle = true}, getInt(visit.notes, getNotePath(score, {.isBestBattle = true})));
	note({.isBestBattle = true}, 0);

	Result result;
	// For an earlier contest getScore takes the player's points from the note just written,
	// however far back it lies, and sets them against the others' points of that time. Without
	// points the Result keeps its zeros.
	if (const Place place = getPlace(visit, score, id, seasonsAgo); place.score > 0) {
		const Place guild = getGuildPlace(visit, score, people::getOwnGuild(visit), seasonsAgo);
		result = {getPrizePlace(visit, score, seasonsAgo).rank, guild.score > 0 ? guild.rank : 0, place.rank};
	}
	// This has to wait until the ranks are known, since they were read from these same notes.
	if (seasonsAgo > 1) // he has missed the last one
		for (const bool isBestBattle : {false, true})
			note({.seasonsAgo = 1, .isBestBattle = isBestBattle}, 0);
	return result;
}

void noteResult(Visit& visit, Score score, bool isShown)
{
	// With the number of the week as the mark, a result that was never left stops counting by
	// itself when the next week begins.
	visit.notes["result_shown"][getContest(score)] = isShown ? calendar::getWeek(visit.now).number : 0;
}

void leaveResults(Visit& visit)
{
	visit.notes.erase("result_shown");
}

int getAskedSeason(const Visit& visit, Score score)
{
	const bool isAfterResult =
	    getInt(visit.notes, "result_shown." + getContest(score)) == calendar::getWeek(visit.now).number;
	return visit.form.getText("target") == "prev" || isAfterResult ? 1 : 0;
}

void sendPlayers(Visit& visit, const char* list, Score score)
{
	// Index 5 of the row below is a 0 that send overwrites with the rank. Putting a value in
	// before it means moving this number too.
	constexpr std::size_t placeOfRank = 5;
	std::vector<Entry> entries;
	for (const auto& [who, points] : rankPlayers(visit, score, getAskedFigure(visit, score))) {
		const Json guild = people::getGuildHead(visit, who.guild),
		           card = {{"card_id", who.card}, {"lvl", who.cardLevel}};
		const Json className = guild.is_null() ? Json(0) : guild["level_display_name"]; // no text, so none is shown
		entries.push_back({Json::array({who.name, who.id, who.level, 0, card, 0, points, who.guild,
		                                guild.is_null() ? "無所属" : getText(guild, "name"), 0, getInt(guild, "level"),
		                                className, getInt(guild, "group_number")}),
		                   guild, isPlayer(visit, who)});
	}
	send(visit, list, std::move(entries), placeOfRank);
}

void sendGuilds(Visit& visit, const char* list, Score score)
{
	constexpr std::size_t placeOfRank = 2;
	std::vector<Entry> entries;
	// rankGuilds has dropped guilds without a head, so the keys can be read directly. Index 6 of a
	// row means the class in the war and the number of members otherwise.
	for (const auto& [guild, points, members, leader] : rankGuilds(visit, score, getAskedFigure(visit, score))) {
		const std::string id = getText(guild, "id");
		entries.push_back({Json::array({guild["name"], id, 0, points, 0, leader,
		                                score == Score::war ? getInt(guild, "level") : members,
		                                guild["level_display_name"], guild["group_number"]}),
		                   guild, id == people::getOwnGuild(visit)});
	}
	send(visit, list, std::move(entries), placeOfRank);
}

} // namespace server::rankings
