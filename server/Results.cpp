/*
 * Fills the reply with a player's war, siege and endless records and keeps the counters behind
 * them. noteBattle and noteFall write the player's own deeds into his notes, and send reads them
 * back through getOwn; for another id it counts last league's attacks and derives the rest in
 * makeUp. The battle counters are reached through reachRecord, which first moves them on to the
 * current league, so even showing a profile can change the notes. War ranks are 0 for none in here
 * and -1 in the reply.
 */
#include "server/Results.h"

#include "server/League.h"
#include "server/People.h"
#include "server/Rankings.h"

#include <algorithm>

namespace server::results {

namespace {

using rankings::Score;

struct Battles {
	int count, wins;
};

Battles operator+(Battles a, Battles b)
{
	return {a.count + b.count, a.wins + b.wins};
}

struct Results {
	Battles last, lastOfTopLeague, all;
	int castle, rareCastle, boss; ///< the highest level of each that he has taken
	rankings::Place topLeague = {};
};

/// The player's battles of this league ("now"), the last one and all of them. Turns with the league.
Json& reachRecord(Visit& visit)
{
	Json& record = reach(visit.notes, "war_record");
	// The first use starts both spans from the pool's totals. If the pool had already counted the
	// battle that noteBattle reports, that one would be in these totals and be added again.
	if (!record.contains("now"))
		for (const char* span : {"now", "all"})
			record[span] = {{"battles", getInt(visit.pool, "pc.match_battle_count")},
			                {"wins", getInt(visit.pool, "pc.match_wins")}};
	const int league = league::getNumber(visit), kept = record.value("league", league);
	// With 5 kept and league 6 now, "now" becomes "last"; with league 8 now, "last" is emptied, as
	// he fought nothing in league 7. A new record takes the current number, so nothing moves.
	if (kept < league) {
		record["last"] = kept + 1 == league ? record["now"] : Json::object();
		record["now"] = Json::object();
	}
	record["league"] = league;
	return record;
}

Results getOwn(Visit& visit)
{
	const Json& record = reachRecord(visit);
	const auto get = [&](const std::string& span) {
		return Battles{getInt(record, span + ".battles"), getInt(record, span + ".wins")};
	};
	return {get("last"),
	        {0, 0},
	        get("all"),
	        getInt(visit.notes, "fallen.castle"),
	        getInt(visit.notes, "fallen.rare_castle"),
	        getInt(visit.notes, "fallen.boss")};
}

Battles countAttacks(const Visit& visit, const std::string& id, int leaguesAgo)
{
	const std::vector<people::Fighter> all = people::getFighters(visit);
	const auto who = std::ranges::find(all, id, &people::Fighter::id);
	if (who == all.end())
		return {0, 0};
	const auto attacks = league::getAttacks(visit, *who, league::getPeriod(visit, leaguesAgo));
	return {int(attacks.size()), int(std::ranges::count_if(attacks, &league::Attack::hasWon))};
}

/// Who has fought no battles in the last league was in no guild then.
Results makeUp(const std::string& id, int level, Battles last)
{
	constexpr int topPlayers = 60, pointsAWin = 1700;
	const auto fight = [&](const char* league, int most) {
		// If scatter gives 8 and then 25, "top" with at most 30 has 30 / 3 + 8 = 18 battles and 18
		// * 65 / 100 = 11 wins, rounded down.
		const int count = most / 3 + people::scatter(id + league, most);
		return Battles{count, count * (40 + people::scatter(league + id, 50)) / 100};
	};
	const Battles top = last.count > 0 ? fight("top", 30) : Battles();
	return {last,
	        top,
	        top + fight("earlier", level * 15), // more than in two leagues
	        level / 2,
	        level / 3,
	        level / 4,
	        {1 + people::scatter("place" + id, topPlayers), top.wins * pointsAWin}};
}

bool isOwn(const Visit& visit, const std::string& id)
{
	return id == getText(visit.pool, "pc.id");
}

rankings::Place getLastPlace(const Visit& visit, const std::string& id)
{
	const rankings::Place place = rankings::getPlace(visit, Score::war, id, 1);
	// A place without a score counts as no place, so that its rank can't pass for a real one in
	// getBestRank.
	return place.score > 0 ? place : rankings::Place();
}

} // namespace

int getBestRank(const Visit& visit, const std::string& id)
{
	const int best = isOwn(visit, id) ? getInt(visit.pool, "pc.best_ranking") : 1 + people::scatter(id, 40);
	const int last = getLastPlace(visit, id).rank;
	// 0 means no rank and would win any minimum, so the larger is taken when either is 0: 0 and 12
	// give 12, 30 and 12 give 12.
	return best == 0 || last == 0 ? std::max(best, last) : std::min(best, last);
}

int keepEndlessRank(Visit& visit)
{
	const rankings::Place now = rankings::getPlace(visit, Score::endless, getText(visit.pool, "pc.id"));
	if (now.score <= 0)
		return 0;
	Json& best = reach(visit.notes, "endless")["rank"];
	// The smaller rank is the better one: after 14, a fall to 20 keeps 14 and a rise to 9 stores
	// 9. The entry is null until the first score.
	best = std::min(best.is_number() ? best.get<int>() : now.rank, now.rank);
	return best;
}

void send(Visit& visit, const std::string& id, const Json& row)
{
	const rankings::Place siege = rankings::getPlace(visit, Score::siege, id),
	                      endless = rankings::getPlace(visit, Score::endless, id);
	const int endlessRank = isOwn(visit, id) ? keepEndlessRank(visit) : endless.score > 0 ? endless.rank : 0;
	visit.reply["other"].update({{"endless_max_defeat", endless.score}, {"endless_max_rank", endlessRank}});
	Json& stats = visit.reply["stats"]["#player"];
	stats = {{"is_current_raid", 1}, {"raid_ranking", siege.rank}, {"raid_total_score", siege.score}};
	const int level = getInt(row, "player_level");
	// Beginners get only the siege values and -1 for the war; the other fields stay out of their
	// stats.
	if (level < people::beginnersBelow) {
		stats.update({{"sokko", {{"prev_ranking_in_all", -1}}}, {"best_ranking", -1}});
		return;
	}

	const rankings::Place last = getLastPlace(visit, id);
	const Results results = isOwn(visit, id) ? getOwn(visit) : makeUp(id, level, countAttacks(visit, id, 1));
	const auto describe = [](Battles battles, rankings::Place place) {
		return Json{{"prev_ranking_in_all", battles.count > 0 && place.rank > 0 ? place.rank : -1},
		            {"prev_battle_count", battles.count},
		            {"prev_wins", battles.wins},
		            {"prev_score", battles.count > 0 ? place.score : 0}};
	};
	const int best = getBestRank(visit, id);
	stats.update({{"sokko", describe(results.last, last)},
	              {"tenka", describe(results.lastOfTopLeague, results.topLeague)},
	              {"total_battle_count", results.all.count},
	              {"total_wins", results.all.wins},
	              {"best_ranking", best > 0 ? best : -1},
	              {"normal_castle_level", results.castle},
	              {"rare_castle_level", results.rareCastle},
	              {"rare_boss_level", results.boss}});
}

void noteBattle(Visit& visit, bool hasWon)
{
	Json& record = reachRecord(visit);
	for (const char* span : {"now", "all"})
		record[span] = {{"battles", getInt(record[span], "battles") + 1},
		                {"wins", getInt(record[span], "wins") + hasWon}};
}

void noteFall(Visit& visit, const Json& castle)
{
	// The order decides: a castle with a boss picture counts as a boss even if its "rarerity" is
	// set too.
	const char* const kind = getInt(castle, "raid_boss_data.raid_gra_id") != 0 ? "fallen.boss"
	                         : getInt(castle, "rarerity") != 0                 ? "fallen.rare_castle"
	                                                                           : "fallen.castle";
	const int before = getInt(visit.notes, kind);
	reach(visit.notes, kind) = std::max(before, getInt(castle, "raid_boss_data.level"));
}

} // namespace server::results
