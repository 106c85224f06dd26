/*
 * Runs the war between guilds: its pages, the player's attacks, and the rewards for battles, days
 * and leagues. confirm picks an opponent and keeps him in the notes, attack pays the cost and
 * starts a battle against him, and endAttack books the reported result, counts it and pays what
 * that count has earned. News of such rewards waits in the notes until sendTop tells it once.
 * Figures that the client shows live mostly in the pool under "pc", the war's own memory in the
 * notes under "war", and most pages are completed by sendWar. endWarDay and endWarWeek settle what
 * is over and clear the figures for the next day or league.
 */
#include "server/Battle.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/League.h"
#include "server/People.h"
#include "server/Rankings.h"
#include "server/Results.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <array>
#include <utility>

namespace server::families {

namespace {

// Attacks are paid from "bp"; changing the opponent is paid from the points behind goods::getAp.
// An endless league replaces both attack costs with one from the data file.
constexpr int attackCost = 10, fullAttackCost = 30, changeCost = 5;
constexpr int deckPowerUnit = 750; // each makes the troops of a deck one step stronger
// The classes are numbered from 1, and their number multiplies the rewards.
constexpr int comboSeconds = 600, classes = 4;
constexpr int medal = 2;  // the item
constexpr int leader = 2; // a role
/// Where the player stands, "league_entry_status".
constexpr int takesNoPart = 1, beforeTheLeague = 2;
// Limits both the log that is kept of the player's own attacks and the one that is sent with the
// other members' among them.
constexpr std::size_t longestLog = 20;
/// How a battle ends, as the client says it.
enum Outcome { lost, won, retreated };

bool isEndless(const Visit& visit)
{
	// This decides more than the cost of an attack: in such a league the streak strengthens the
	// enemy, fallen cards stay out, and an opponent remains valid after his round.
	return getInt(visit.world.getRaw("war"), "top.league_type") == 2;
}

int getCost(const Visit& visit, bool isFull)
{
	if (isEndless(visit))
		return getInt(visit.world.getRaw("war"), "top.mugen_battle_bp");
	return isFull ? fullAttackCost : attackCost;
}

/// Whether the player joins the vanguard of a battle; he chooses anew for each.
std::string getVanguardPath(const league::Battle& battle)
{
	// The round is part of the key, so a choice made for one battle does not carry over to the
	// next.
	return "war.vanguard." + std::to_string(battle.round);
}

using Places = std::map<std::string, rankings::Place>;

/// A battle as the client reads it, by place.
Json makeEntry(const Visit& visit, const league::Battle& battle, Places& places)
{
	// The client reads these values by position, so their order must stay. places is mutable
	// because operator[] of a map adds an empty place for a rival that has none.
	return {battle.begin,
	        battle.end,
	        getText(people::getGuildHead(visit, battle.rival), "name"),
	        battle.points,
	        battle.rivalPoints,
	        battle.round,
	        battle.rival,
	        battle.stage,
	        places[battle.rival].rank,
	        battle.isOver ? 1 : 0,
	        getInt(visit.notes, getVanguardPath(battle))};
}

Json makeSchedule(const Visit& visit, const std::string& guild)
{
	Json schedule = Json::array();
	Places places = rankings::getGuildPlaces(visit, rankings::Score::war);
	for (const league::Battle& battle : league::getBattles(visit, guild))
		schedule.push_back(makeEntry(visit, battle, places));
	return schedule;
}

std::int64_t getTime(const Json& logEntry)
{
	// Position 3 holds the time in the entries of both makeLog and endAttack. An entry with a text
	// there counts as time 0, so makeLog drops it as older than today.
	const Json& time = logEntry[3];
	return time.is_number() ? time.get<std::int64_t>() : 0; // a text in entries of earlier times
}

/// Today's attacks by the guild's members, the player among them, the last one first.
Json makeLog(const Visit& visit, const Json& own, const Json& rival)
{
	const calendar::Period today = calendar::getDay(visit.now);
	const Json &lines = visit.world.getRaw("war").at("log"), none = Json::array();
	const Json &members = own.is_null() ? none : own["member_list"],
	           &rivals = rival.is_null() ? none : rival["member_list"];
	// A copy, so that dropping old entries and adding those of other members leaves the kept log
	// as it was.
	Json log = visit.notes["war"].value("log", Json::array());
	std::erase_if(log.get_ref<Json::array_t&>(), [&](const Json& entry) { return getTime(entry) < today.begin; });
	for (const people::Fighter& who : people::getFighters(visit)) {
		const auto member =
		    std::ranges::find(members, Json(who.id), [](const Json& row) { return row["player_user_id"]; });
		// Fighters outside the guild have no row to show. Without rivals there is nobody to name,
		// and the remainder below would divide by zero.
		if (member == members.end() || rivals.empty())
			continue;
		for (const league::Attack& attack : league::getAttacks(visit, who, today)) {
			// The opponent and the words follow from the attack's own number, so the same attack
			// reads the same on every page while the lists stay as they are. With a luck of 17 and
			// five rivals it is the one at index 2.
			const Json& opponent = rivals[std::size_t(attack.luck) % rivals.size()];
			const Json& told = lines[attack.isFull ? "full" : attack.hasWon ? "won" : "lost"];
			// The positions must match those that endAttack writes, since both kinds of entry are
			// sorted and sent together. makeCombo compares position 2 as text, which is why the
			// outcome is turned into a string.
			log.push_back({who.id, attack.points, std::to_string(attack.hasWon ? won : lost), attack.time,
			               (*member)["player_name"], opponent["player_name"], (*member)["card_id"], 0,
			               opponent["player_user_id"], 0, told[std::size_t(attack.luck) % told.size()],
			               int(attack.isFull), attack.isFull ? fullAttackCost : attackCost, 0,
			               int(getInt(*member, "role") == leader)});
		}
	}
	auto& entries = log.get_ref<Json::array_t&>();
	// The newest comes first, which makeCombo needs and which lets the cut below remove the
	// oldest. Among entries of the same time the player's own stay in front, as they were in the
	// list first.
	std::ranges::stable_sort(entries, std::greater(), getTime);
	entries.resize(std::min(entries.size(), longestLog));
	return log;
}

/// The guild's victories in close succession, and until when the next one counts with them.
Json makeCombo(const Visit& visit, const Json& log)
{
	// Goes back from now through the victories and stops at the first gap of comboSeconds or more;
	// defeats in between are passed over. With now at 10000 and wins at 9700, 9200 and 8500, the
	// first two count, as 9200 + 600 is past 9700, but 8500 + 600 is not past 9200. The combo is 2
	// and ends at 10300. Without a win it is 0 and ends now.
	int count = 0;
	std::int64_t end = visit.now, next = visit.now;
	for (const Json& entry : log) {
		if (entry[2] != std::to_string(won))
			continue;
		if (getTime(entry) + comboSeconds <= next)
			break;
		next = getTime(entry);
		if (count++ == 0)
			end = next + comboSeconds;
	}
	return {{"combo", count}, {"combo_end", end}};
}

/// How many places the guild has gained since midnight, from which it has this one.
int getRise(Visit& visit, int rank)
{
	const std::int64_t midnight = calendar::getDay(visit.now).begin;
	// On the first day of a league the second before midnight belongs to the league before, whose
	// places cannot be compared with these.
	if (midnight == league::getPeriod(visit).begin)
		return 0;
	// The same player, seen in the last second of yesterday. A lower rank is better, so going from
	// place 8 to place 5 is a rise of 3, and a fall is told as 0.
	const Visit yesterday{visit.world, visit.form, midnight - 1, visit.pool, visit.notes};
	return std::max(rankings::getWarPlace(yesterday, people::getOwnGuild(visit)).rank - rank, 0);
}

/// The war as it stands. The head of all its pages counts down to its end, and some are opened before its top page.
void sendWar(Visit& visit)
{
	Json war = visit.world.getRaw("war").value("union_battle", Json::object());
	Json& kept = reach(visit.notes, "war");
	const Json own = people::getGuild(visit, people::getOwnGuild(visit));
	const auto present = league::getPresent(visit);
	const Json rival = people::getGuild(visit, present ? present->rival : "");
	const Json log = makeLog(visit, own, rival);
	const int status = own.is_null() ? takesNoPart : getInt(visit.world.getRaw("war"), "top.league_entry_status");
	visit.reply["league_entry_status"] = status;
	// While a combo runs, the count that endAttack keeps is left alone. It is worked out from the
	// log again only when its time is over.
	if (kept["combo_end"] <= visit.now) // also when there is none yet
		kept.update(makeCombo(visit, log));

	const auto describe = [](const Json& guild, int points) {
		Json side = pick(guild, {"id", "name", "group_number", "level_display_name"});
		side.update({{"point", points}, {"rank", guild["ranking"]}});
		return side;
	};
	war["ally"] = war["rival"] = nullptr; // one that has gone is told, or the client keeps it
	if (!own.is_null()) {
		war["ally"] = describe(own, present ? present->points : 0);
		war["ally"].update({{"rank_diff", getRise(visit, getInt(own, "ranking"))},
		                    {"combo", kept["combo"]},
		                    {"combo_time", kept["combo_end"]}});
	}
	// present is read here without a check of its own: this relies on getGuild giving null for the
	// empty name that stands for having no battle.
	if (!rival.is_null())
		war["rival"] = describe(rival, present->rivalPoints);
	if (present) {
		war["begin_time"] = status == beforeTheLeague ? present->end + 1 : present->begin;
		war["end_time"] = present->end;
		war["id"] = std::to_string(present->round);
		war["battle_schedule_id"] = war["scedule_id"] = present->round;
		war["union_battle_stage"] = present->stage;
	}
	war["battle_bonus"] = visit.world.getRaw("war").at("battle_rewards").at("battle_win_reward");
	war["battle_bonus"]["title"] = "勝利報酬";

	Json &past = war["prev_battle"] = Json::array(), &next = war["schedule_notice"] = Json::array();
	Places places = rankings::getGuildPlaces(visit, rankings::Score::war);
	// The battle of the present round goes into neither list, since the fields above already
	// describe it.
	for (const league::Battle& battle : league::getBattles(visit, people::getOwnGuild(visit)))
		if (battle.isOver)
			past.insert(past.begin(), makeEntry(visit, battle, places)); // the last one first
		else if (!present || battle.round != present->round)
			next.push_back(makeEntry(visit, battle, places));
	war["union_log"] = log;
	// This replaces the whole branch, so a caller that wants to change something in it has to do
	// so afterwards, as sendTop does with the ally's rank.
	visit.reply["union_battle"] = std::move(war);
}

// --- rewards

/// The player's wins and battles.
struct Count {
	int wins, joins;
};

/// For how many days each kind of reward counts, as the reward page says it. The spans follow each other for ever,
/// whatever league runs.
enum Span { aDay = 1, threeDays = 3, nineDays = 9 };

Count count(const Visit& visit, Span days)
{
	const Json* const kept = find(visit.notes, "war_counts." + std::to_string(days));
	// Whole division numbers the spans: days 99 to 101 all give 33 for three days, and day 102
	// begins span 34. Counts noted under another number are over and read as 0, so nothing has to
	// clear them when a span ends.
	if (kept && getInt(*kept, "span") == league::getToday(visit) / days)
		return {getInt(*kept, "wins"), getInt(*kept, "joins")};
	if (kept || days == aDay)
		return {0, 0};
	// Only where no count was ever noted do the league's totals in the pool stand in for it.
	return {getInt(visit.pool, "pc.match_wins"), getInt(visit.pool, "pc.match_battle_count")}; // not counted yet
}

void countBattle(Visit& visit, bool hasWon)
{
	results::noteBattle(visit, hasWon);
	// The spans come before the totals in the pool. count falls back on those totals while a span
	// has no note, so raising them first would count this battle twice.
	for (const Span days : {aDay, threeDays, nineDays}) {
		const Count before = count(visit, days);
		reach(visit.notes, "war_counts")[std::to_string(days)] = {
		    {"span", league::getToday(visit) / days}, {"wins", before.wins + hasWon}, {"joins", before.joins + 1}};
	}
	Json& pc = visit.pool["pc"];
	pc["match_wins"] = getInt(pc, "match_wins") + hasWon;
	pc["match_battle_count"] = getInt(pc, "match_battle_count") + 1;
}

/// What a list of rewards, "daily_wins_rewards", counts by now; 0 for one of ranks.
int getCount(const Visit& visit, std::string_view list)
{
	if (list.starts_with("group_"))
		return 0;
	// A list without either prefix counts over three days, as "pc_wins_rewards" and
	// "league_joins_rewards" do. The end of the name chooses between victories and battles fought.
	const Count counted = count(visit, list.starts_with("daily_")    ? aDay
	                                   : list.starts_with("period_") ? nineDays
	                                                                 : threeDays);
	return list.ends_with("wins_rewards") ? counted.wins : counted.joins;
}

/// Each class pays as many items as the data file says, times its number.
Json getRewards(const Visit& visit, const std::string& list, int level)
{
	Json entries = visit.world.getRaw("war")["rewards"][list];
	for (Json& entry : entries) {
		// Cards keep their number in all classes; other items are multiplied, so 5 of them become
		// 15 in class 3. The entries are a copy, and the data file's numbers stay as they are.
		for (std::size_t i = 0; i < entry["item"].size(); ++i)
			if (entry["item_type"][i] != goods::card)
				entry["item_num"][i] = entry["item_num"][i].get<int>() * level;
		if (entry.contains("rank"))
			entry["is_obtained"] = int(getInt(entry, "rank") <= getCount(visit, list));
	}
	return entries;
}

Json getOwnRewards(const Visit& visit, const std::string& list)
{
	// Levels outside the classes take the nearest one: a guild of level 7 is paid as class 4.
	return getRewards(visit, list, std::clamp(getInt(visit.pool, "guild.level"), 1, classes));
}

void sendRewards(Visit& visit)
{
	const Json data = visit.world.get("war", visit.now);
	merge(visit.reply, pick(data["top"], {"current_league_begin", "current_league_end"}));
	merge(visit.reply, data["battle_rewards"]);
	// All classes are sent for comparison, under "1" to "4", but the marks for what is obtained
	// come from the player's own counts in each of them.
	for (const auto& [list, entries] : data["rewards"].items())
		for (int level = 1; level <= classes; ++level)
			visit.reply[list][std::to_string(level)] = getRewards(visit, list, level);
	sendWar(visit);
}

/// The next reward of a list, under the guild's keys that begin with `key`.
void sendNextReward(Visit& visit, const std::string& list, const std::string& key)
{
	Json& guild = visit.reply["guild"];
	// The zero remains when nothing is left to earn.
	guild[key + "_num"] = 0;
	// Takes the first entry not yet obtained, so the data file has to list them by rising "rank".
	// With 4 victories and entries at 3, 5 and 10 it answers that 1 more is needed for the one at
	// 5.
	for (const Json& entry : getOwnRewards(visit, list))
		if (entry["is_obtained"] == 0) {
			guild.update({{key + "_num", getInt(entry, "rank") - getCount(visit, list)},
			              {key + "_item_id", entry["item"][0]},
			              {key + "_item_num", entry["item_num"][0]},
			              {key + "_item_type", entry["item_type"][0]}});
			return;
		}
}

/// Sends the presents that a list has for the count just reached, and answers them.
Json payReward(Visit& visit, const std::string& list)
{
	Json paid = Json::array();
	// A battle raises a count by one, so equality pays an entry once, when its number is reached.
	// The count must already include the battle, which is why endAttack calls countBattle before
	// payRewards.
	for (const Json& entry : getOwnRewards(visit, list))
		if (entry["rank"] == getCount(visit, list)) {
			goods::sendPresent(visit, entry["item_type"][0], entry["item"][0], entry["item_num"][0],
			                   "颯鼓戦の達成報酬");
			paid.push_back({{"item_id", entry["item"][0]},
			                {"item_num", entry["item_num"][0]},
			                {"item_type", entry["item_type"][0]},
			                {"battle_count", entry["rank"]}});
		}
	return paid;
}

/// The top page tells of them when it is opened next.
void payRewards(Visit& visit, bool hasWon)
{
	Json& news = reach(visit.notes, "war.news");
	// After a defeat the number of victories is the same as before, and the comparison in
	// payReward would pay the same entry again. Battles fought rise with every result, so their
	// lists are looked at each time.
	if (hasWon)
		for (const auto& [list, span] : {std::pair<std::string, std::string>{"daily_wins_rewards", "daily"},
		                                 {"pc_wins_rewards", "league"},
		                                 {"period_wins_rewards", "period"}})
			for (const Json& paid : payReward(visit, list)) {
				news["pc"][span + "_mission_flag"] = 1;
				for (const char* key : {"id", "num", "type"})
					news["guild"]["just_" + span + "_wins_bonus_" + key] = paid[std::string("item_") + key];
			}
	for (const char* list : {"daily_joins_rewards", "league_joins_rewards", "period_joins_rewards"})
		for (const Json& paid : payReward(visit, list)) {
			news["pc"]["joins_mission_flag"] = 1;
			news["guild"]["just_joins_bonus"].push_back(paid);
		}
}

/// What the guild's battles of earlier days have brought to those who fought in them, each once.
void payBattles(Visit& visit)
{
	Json& kept = reach(visit.notes, "war");
	const std::string guild = people::getOwnGuild(visit);
	// The & belongs to rewards alone; points is a copy, which stays unchanged while kept is
	// written to in the loop.
	const Json &rewards = visit.world.getRaw("war").at("battle_rewards"), points = kept.value("points", Json());
	if (!points.is_object()) // none, or a sum of earlier times
		return;
	const int today = league::getToday(visit), paidUntil = getInt(kept, "paid_until");
	// Only the stored value is corrected. The loop still uses the old one, so with today at 50 and
	// a note of 53 the rounds before today are marked as paid but bring nothing more.
	if (paidUntil > today) // how earlier versions noted it, here by a clock that was ahead
		kept["paid_until"] = today;
	// The keys are round numbers as text. The order of the conditions matters: a round of today
	// must fail before exchange marks it as paid, or it would bring nothing tomorrow. The mark is
	// set in the same step as it is read, so a second call finds it and passes the round over.
	for (const auto& [day, own] : points.items())
		if (const int round = std::stoi(day);
		    round < today && std::exchange(kept["paid"][day], true) != true && round >= paidUntil) {
			// The rounds are worked out as of the battle's own day, since it may belong to an
			// earlier league than today's.
			const bool hasWon = league::Rounds(visit, league::getDay(visit, round)).hasWon(guild, round);
			goods::sendPresents(visit, rewards.at(hasWon ? "battle_win_reward" : "battle_lose_reward"),
			                    hasWon ? "合戦の勝利報酬" : "合戦の参加報酬");
		}
}

// --- pages

void sendTop(Visit& visit)
{
	const Json data = visit.world.get("war", visit.now);
	people::sendOwnGuild(visit);
	merge(visit.reply, data["top"]);
	visit.reply["display_reward"] = {{"daily_wins", count(visit, aDay).wins},
	                                 {"league_wins", count(visit, threeDays).wins},
	                                 {"period_wins", count(visit, nineDays).wins},
	                                 {"wins_display", "league"}};
	visit.reply["union_win_streak"] = getInt(visit.pool, "pc.union_win_streak");
	visit.reply["pc"]["match_map_point"] = getInt(visit.notes, "war.map_points");
	// endWarWeek sets this to 1 when the league just before this one ended with a place for the
	// player. It then serves as the number of leagues to look back, and is set to 0 below, so that
	// the next visit shows the current league.
	const int leaguesAgo = getInt(visit.notes, "war.has_ended"); // the final ranking shows the last one
	visit.pool["pc"]["ranking_for_prize"] = rankings::getPrizePlace(visit, rankings::Score::war, leaguesAgo).rank;
	sendWar(visit);
	goods::sendPlayer(visit);
	// Without a guild there are no members to rank. News is not taken from the notes on this way
	// out and waits until he has one.
	if (people::getOwnGuild(visit).empty())
		return;

	visit.reply["guild"]["current_join_count"] = count(visit, threeDays).joins;
	sendNextReward(visit, "pc_wins_rewards", "next_win_bonus");
	sendNextReward(visit, "league_joins_rewards", "next_joins_bonus");
	// exchange leaves null behind, so what payRewards gathered since the last visit is told once.
	if (const Json news = std::exchange(visit.notes["war"]["news"], {}); news.is_object())
		merge(visit.reply, news);

	// Each show is announced once; the client clears its flag when it plays it.
	const int league = league::getNumber(visit);
	// The number of the league in which a show was last announced is kept for each. exchange runs
	// only when the show is due, so one that is not due yet is not marked as shown.
	for (const auto& [show, isDue] : data["shows"].items())
		if (isDue == 1 && std::exchange(visit.notes["shown"][show], league) != league)
			visit.reply[show] = 1;
	Json members = visit.pool["guild"].value("member_list", Json::array());
	rankings::noteResult(visit, rankings::Score::war, leaguesAgo > 0);
	if (leaguesAgo > 0) {
		visit.notes["war"]["has_ended"] = 0;
		visit.reply["display_ranking"] = 1;
		// This must follow sendWar, which writes the ally with the current rank.
		visit.reply["union_battle"]["ally"]["rank"] =
		    rankings::getGuildPlace(visit, rankings::Score::war, people::getOwnGuild(visit), leaguesAgo).rank;
		// The members' scores are replaced by those of the league that has ended, so that the
		// order and the best three below belong to the final ranking. members is a copy, and the
		// pool keeps the current scores.
		for (Json& member : members)
			member["season_union_point"] =
			    rankings::getPlace(visit, rankings::Score::war, getText(member, "player_user_id"), leaguesAgo).score;
	}
	// Members with equal points keep their order from the guild's list.
	std::stable_sort(members.begin(), members.end(), [](const Json& a, const Json& b) {
		return getInt(a, "season_union_point") > getInt(b, "season_union_point");
	});
	const auto own = std::find_if(members.begin(), members.end(), [&](const Json& member) {
		return getText(member, "player_user_id") == getText(visit.pool, "pc.id");
	});
	// The position is counted from 1. Someone who is not in the list comes out one behind its last
	// member.
	visit.reply["pc"]["league_ranking_in_guild"] = 1 + (own - members.begin());
	Json& best = visit.reply["top_members_in_guild"] = Json::array();
	// A member whose card has no record is passed over, and the next one takes his place among the
	// three.
	for (Json& member : members)
		if (const Json* const card = visit.world.getRecord("card_data", getInt(member, "card_id"));
		    card && best.size() < 3)
			best.push_back({{"name", member["player_name"]},
			                {"score", member["season_union_point"]},
			                {"face_gra_id", getInt(*card, "face_gra_id")},
			                {"unit_id", getInt(*card, "unit_id")}});
}

void sendRules(Visit& visit)
{
	visit.reply["#month_schedules"] = visit.world.get("war", visit.now)["month_schedules"];
}

/// All of it, then by unit type.
using Power = std::array<int, 5>;

Power getPower(const Visit& visit, const Json& deck)
{
	// Index 0 is the sum, 1 to 4 the types. Cards of 500 and 300 with attribute 2 and one of 200
	// with attribute 4 give 1000, 0, 800, 0, 200. An attribute outside 1 to 4 is added to the
	// nearest type, so the index stays within the array.
	Power power{};
	for (const Json& card : deck) {
		const int own = cards::getPower(visit.world, card);
		power[0] += own;
		power[std::size_t(std::clamp(getInt(card, "attribute"), 1, 4))] += own;
	}
	return power;
}

/// Up to this power of his own a player counts as the weaker one.
int getWeakness(int enemyPower)
{
	// Multiplying first keeps the rounding small: 999 gives 799, while dividing first would give
	// 796. confirm tells the player this limit and attack applies it, so both have to take it from
	// here.
	return enemyPower * 4 / 5;
}

/// In the endless league both sides grow with the streak, and the player's troops dwindle. The fallen add no power.
void sendEndless(Visit& visit, const Power& enemyPower)
{
	const int streak = getInt(visit.pool, "pc.union_win_streak");
	Json& health = visit.reply["#deck_hp_remain"] = Json::object();
	Json living = Json::array();
	// Inside this function the name hides the outcome of the same name. It grows from card to
	// card, so with a streak of 3 the cards that have no note keep 79, 58, 37, 16 and then 0.
	int lost = 0;
	for (const Json& card : people::getOwnDeck(visit, visit.form.getInt("deck_index"))) {
		const std::string index = std::to_string(getInt(card, "id"));
		if (const Json* const left = streak > 0 ? find(visit.notes, "inherit." + index) : nullptr)
			health[index] = *left;
		else // a streak that was given to the sample player
			health[index] = {{"hp", 100}, {"hp_remain", std::max(100 - (lost += 7 * streak), 0)}};
		if (getInt(health[index], "hp_remain") > 0)
			living.push_back(card);
	}

	const auto send = [&](Json& side, const std::string& key, const Power& power) {
		Power bonus, corrected;
		for (std::size_t i = 0; i < power.size(); ++i) {
			// A twentieth for each victory and one more: with a streak of 3, a power of 1000 gains
			// 200 and is corrected to 1200. Without a streak the gain is already 50.
			bonus[i] = power[i] * (streak + 1) / 20;
			corrected[i] = power[i] + bonus[i];
		}
		side.update({{key, power}, {key + "_corr", corrected}, {key + "_diff", bonus}});
	};
	send(visit.reply["pc"], "pc_power", getPower(visit, living));
	// confirm has to write the enemy's branch before it calls this, as only the powers are added
	// here.
	send(visit.reply["pc"]["next_battle_enemy"], "power", enemyPower);
	visit.reply["actual_winstreak_rate"] = 100 * streak;
}

/// The next opponent: a player of the rival guild with his deck.
void confirm(Visit& visit)
{
	Json& kept = reach(visit.notes, "war");
	if (visit.form.getInt("mugen_reset") != 0)
		visit.pool["pc"]["union_win_streak"] = 0;
	if (visit.form.getInt("switch_enemy") != 0) {
		// The price is checked before it is taken, and the refusal leaves the opponent as he was.
		const int points = goods::getAp(visit.pool, visit.now);
		if (points < changeCost)
			throw Refusal{6, "行動Pが足りません", "行動Pが足りません。"};
		goods::setAp(visit, points - changeCost);
		kept["enemy"] = getInt(kept, "enemy") + 1;
	}
	const auto present = league::getPresent(visit);
	const Json rivals = people::getGuild(visit, present ? present->rival : "");
	const int members = getInt(rivals, "member_num");
	// This also covers the case of no present battle, so present can be read below and the
	// remainder does not divide by zero.
	if (members == 0)
		visit.refuse("対戦できる相手がいません。");
	// From the last of the list on: the leader, who stands first, would beat a newcomer in his first war.
	Json enemy = rivals["member_list"][std::size_t(members - 1 - getInt(kept, "enemy") % members)];
	const std::string id = getText(enemy, "player_user_id");
	// attack reads the opponent from here, so he stays the same between this page and the battle.
	// The round tells it later whether he still belongs to the battle that is running.
	kept["opponent"] = {{"id", id}, {"name", enemy["player_name"]}, {"round", present->round}};
	const Json cards = people::getDeck(visit, enemy);
	const Power power = getPower(visit, cards);
	visit.reply["union_battle_enemy"] = {{"id", id},
	                                     {"name", enemy["player_name"]},
	                                     {"level", enemy["player_level"]},
	                                     {"rank", results::getBestRank(visit, id)}};
	Json deck = Json::array();
	for (const Json& card : cards)
		deck.push_back(pick(card, {"card_id", "lvl"}));
	// The notes take their copy of the deck here, before it is moved into the reply.
	kept["opponent"].update({{"deck", deck}, {"power", power[0]}});
	visit.reply["pc"]["next_battle_enemy"] = {{"deck_cards", std::move(deck)},
	                                          {"power", power},
	                                          {"is_overmatch", 0},
	                                          {"overmatch_condition_my_power", getWeakness(power[0])}};
	if (isEndless(visit))
		sendEndless(visit, power);
	// An interrupted series leads here from the login, without the war's top.
	merge(visit.reply, pick(visit.world.getRaw("war")["top"], {"league_type", "mugen_battle_bp"}));
	sendWar(visit);
	visit.reply["union_win_streak"] = getInt(visit.pool, "pc.union_win_streak");
	goods::sendPlayer(visit);
}

/// Of the deck that goes out, without those who have fallen in an endless war.
int getOwnPower(const Visit& visit)
{
	// Notes about what is left of the troops count only during a streak; without one the whole
	// deck goes out. A card without a note is taken as standing.
	const bool hasStreak = isEndless(visit) && getInt(visit.pool, "pc.union_win_streak") > 0;
	int power = 0;
	for (const Json& card : people::getOwnDeck(visit, visit.form.getInt("deck_index"))) {
		const Json* const left = hasStreak ? find(visit.notes, "inherit." + card["id"].dump()) : nullptr;
		if (!left || getInt(*left, "hp_remain") > 0)
			power += cards::getPower(visit.world, card);
	}
	return power;
}

void attack(Visit& visit)
{
	const auto present = league::getPresent(visit);
	if (!present)
		visit.refuse("対戦できる相手がいません。");
	const Json* const opponent = find(visit.notes, "war.opponent");
	// In an ordinary league an opponent chosen in an earlier round is turned away, because his
	// guild is no longer the rival. One kept without a round is let through.
	if (!isEndless(visit) && opponent && opponent->value("round", present->round) != present->round)
		visit.refuse("この合戦は終了しました。\n\n次の合戦の相手を選んでください。", "終戦");
	const bool isFull = visit.form.getInt("attack_type") != 0;
	const int cost = getCost(visit, isFull), points = getInt(visit.pool, "pc.bp");
	if (points < cost)
		visit.refuse("戦Pが足りません。", "戦Pが足りません");
	// The cost is taken when the battle starts, so breaking it off does not save it. The kind of
	// attack is kept in the pool because endAttack writes it into the log.
	visit.pool["pc"]["bp"] = points - cost;
	visit.pool["pc"]["attack_type"] = isFull ? 1 : 0;
	const int growth = isEndless(visit) ? getInt(visit.pool, "pc.union_win_streak") : 0;
	const int ownPower = getOwnPower(visit);
	// Without a chosen opponent the enemy is as strong as the player's own deck.
	const int enemyPower = opponent ? opponent->value("power", ownPower) : ownPower;
	const battle::Type type = battle::getWarType(visit.world);
	// An enemy power of 9000 makes 12 steps, and a streak of 3 in an endless league raises them to
	// 15. Beyond 60 neither adds anything.
	battle::Plan plan = {.type = type,
	                     .title = type == battle::topLeagueWar ? "天下戦" : "颯鼓戦",
	                     .power = std::min(60, enemyPower / deckPowerUnit + growth),
	                     .more = visit.world.makeRow("war_battle", {{"attack_type", isFull ? 1 : 0}})};
	plan.more["actual_winstreak_rate"] = 100 * growth;
	plan.more["atozonae_point"] = people::getRearGuardPoints(visit);
	// countBattle runs only when a result comes in, so zero battles today means that this is the
	// first one.
	plan.more["is_first_battle"] = count(visit, aDay).joins == 0 ? 1 : 0;
	plan.more["is_overmatch"] = ownPower <= getWeakness(enemyPower) ? 1 : 0;
	plan.more["is_vanguard"] = getInt(visit.notes, getVanguardPath(*present));
	if (opponent) {
		plan.more["enemy_name"] = getText(*opponent, "name");
		for (const Json& card : opponent->value("deck", Json::array()))
			plan.rivals.push_back(getInt(card, "card_id"));
	}
	battle::begin(visit, plan);
	sendWar(visit);
	goods::sendPlayer(visit);
}

void endAttack(Visit& visit)
{
	const Json fought = battle::finish(visit, battle::guildWar);
	// What an outcome brings: the log's words, points to spend on the territory map, medals, and
	// experience for each level the player has.
	struct Gain {
		const char* text;
		int governing, medals, experienceALevel;
	};
	// Indexed by Outcome, so the rows must keep the order lost, won, retreated.
	static constexpr Gain gains[] = {
	    {"守りを崩せなかった。", 10, 3, 1}, {"敵を打ち破った！", 30, 10, 4}, {"退却した。", 0, 0, 0}};
	// The client reports the result. The outcome is forced into the three rows of the table, and
	// points are held between 0 and a million, or at 0 after a retreat.
	const int outcome = std::clamp<int>(visit.form.getInt("win_fg"), lost, retreated);
	const bool hasWon = outcome == won;
	const Gain& gain = gains[outcome];
	const int most = outcome == retreated ? 0 : 1000000;
	const int own = std::clamp(visit.form.getInt("contribution_point"), 0, most);
	const int guild = std::clamp(visit.form.getInt("guild_contribution_point"), 0, most);
	league::addPoints(visit, guild);
	Json& kept = reach(visit.notes, "war");
	// The next page then offers another member of the rival guild, as a paid change would.
	kept["enemy"] = getInt(kept, "enemy") + 1;
	// A victory adds to the combo and gives it a full comboSeconds from now. Other outcomes leave
	// its count and its end alone.
	if (hasWon)
		kept.update({{"combo", getInt(kept, "combo") + 1}, {"combo_end", visit.now + comboSeconds}});
	Json& pc = visit.pool["pc"];
	// A retreat ends the streak just as a defeat does.
	pc["union_win_streak"] = hasWon ? getInt(pc, "union_win_streak") + 1 : 0;
	for (const char* key : {"current_union_point", "season_union_point"})
		pc[key] = getInt(pc, key) + own;
	rankings::noteBattle(visit, rankings::Score::war, own);
	pc["current_union_point_for_guild"] = getInt(pc, "current_union_point_for_guild") + guild;
	const int isFull = getInt(pc, "attack_type");
	// The pool's figure is the purse from which occupy in the territory spends. The one in the
	// notes is the day's sum, which sendTop shows and endWarDay clears.
	pc["map_point"] = getInt(pc, "map_point") + gain.governing;
	kept["map_points"] = getInt(kept, "map_points") + gain.governing;
	countBattle(visit, hasWon);
	payRewards(visit, hasWon);

	Json log = kept.value("log", Json::array());
	// The newest goes in front. The positions must be the same as in makeLog, which adds the other
	// members' attacks to this list, and the time at position 3 has to stay a number for getTime.
	log.insert(log.begin(),
	           Json{getText(pc, "id"), std::to_string(own), std::to_string(outcome), visit.now, getText(pc, "name"),
	                getText(kept, "opponent.name"), std::to_string(getInt(people::getOwnRow(visit), "card_id")), "0",
	                getText(kept, "opponent.id"), "0", Json{{{"type", "result"}, {"text", gain.text}}}, isFull,
	                getCost(visit, isFull), "0", int(getInt(visit.notes, "role") == leader)});
	// One entry is added at a time, so removing one is enough to keep the limit.
	if (log.size() > longestLog)
		log.erase(log.end() - 1);
	kept["log"] = std::move(log);
	// The experience grows with the player's level: at level 20 a victory brings 80, a defeat 20
	// and a retreat none.
	goods::reward(visit, getInt(pc, "level") * gain.experienceALevel, 0);
	goods::give(visit, goods::item, medal, gain.medals);
	visit.reply["union_win_streak"] = pc["union_win_streak"];
	// Not the war itself: the result screen has to find the combo with which the points were worked out.
	goods::sendPlayer(visit);
}

/// Another guild's, or the player's own with his choices for the vanguard.
void sendSchedule(Visit& visit)
{
	// This answers with the schedule alone and changes no choice for the vanguard.
	if (visit.form.has("guild_id")) {
		visit.reply["other_guild"]["schedule"] = makeSchedule(visit, visit.form.getText("guild_id"));
		return;
	}
	const std::string own = people::getOwnGuild(visit);
	// The choice is written before the schedule is made, so the reply already shows it. Battles
	// that are over keep what was chosen for them.
	if (visit.form.has("vanguard_flag"))
		for (const league::Battle& battle : league::getBattles(visit, own))
			if (!battle.isOver && battle.stage == visit.form.getInt("battle_stage"))
				reach(visit.notes, getVanguardPath(battle)) = visit.form.getInt("vanguard_flag") != 0 ? 1 : 0;
	visit.reply["guild"]["schedule"] = makeSchedule(visit, own);
	sendWar(visit);
}

void sendRecord(Visit& visit)
{
	const std::string guild = visit.form.getText("guild_id");
	Json record = {{"union_total_result", people::getAwards(visit, guild)}, {"battle_log", Json::array()}};
	for (const league::Battle& battle : league::getBattles(visit, guild)) {
		if (!battle.isOver)
			continue;
		// Each finished battle overwrites these fields, so the last one in the list remains, which
		// requires getBattles to go from old to new. The rank is the guild's present one, not that
		// of the battle's day. Without a finished battle the fields are missing.
		record.update({{"last_battle_date", battle.end},
		               {"last_battle_rank", rankings::getWarPlace(visit, guild).rank},
		               {"last_battle_union_point", battle.points}});
		Json& log = record["battle_log"];
		log.insert(log.begin(), Json{{"battle_date", battle.begin}, // the last one first
		                             {"battle_end", battle.end},
		                             {"battle_guild_name", getText(people::getGuildHead(visit, battle.rival), "name")},
		                             {"battle_union_point", battle.points},
		                             {"battle_result", int(battle.hasWon)}});
	}
	visit.reply["guild_union_battle_log"] = std::move(record);
}

void resetStreak(Visit& visit)
{
	// attack and confirm read the streak from the pool, so the next enemy in an endless league is
	// back at his plain strength.
	visit.pool["pc"]["union_win_streak"] = 0;
	visit.reply["union_win_streak"] = 0;
	visit.reply["mugen_return"] = 0;
	goods::sendPlayer(visit);
}

void appeal(Visit& visit)
{
	// The flag stays until endWarDay clears it.
	visit.pool["pc"]["appeal_flag"] = 1;
	goods::sendPlayer(visit);
}

} // namespace

/// Both guilds meet others on the next day, with fresh troops.
void endWarDay(Visit& visit, int)
{
	payBattles(visit);
	visit.pool["pc"]["bp"] = visit.pool["pc"]["bp_max"];
	for (const char* figure : {"appeal_flag", "current_union_point", "current_union_point_for_guild"})
		visit.pool["pc"][figure] = 0;
	// An end of 0 lies in the past, so the next sendWar works the combo out again from the log, in
	// which only the new day's attacks count.
	for (const char* figure : {"map_points", "combo", "combo_end"})
		reach(visit.notes, "war")[figure] = 0;
}

void endWarWeek(Visit& visit, int weeksAgo)
{
	constexpr int longest = 52;
	// After a long absence every league missed is noted for the guilds' awards, the oldest first
	// and at most 52 of them. The player's own prizes below are paid for one league, the one that
	// lies weeksAgo back.
	for (int ago = std::min(weeksAgo, longest); ago > 0; --ago)
		for (const auto& [guild, place] : rankings::getGuildPlaces(visit, rankings::Score::war, ago))
			if (place.score > 0)
				people::noteResult(visit, guild, league::getNumber(visit) - ago, place.rank);
	const rankings::Result rank = rankings::close(visit, rankings::Score::war, weeksAgo);
	goods::payRank(visit, getOwnRewards(visit, "group_pc_ranking_rewards"), rank.own, "颯鼓戦の順位の報酬");
	// Who has come to the guild since that league began shares its prize if he has fought for it.
	const calendar::Period league = league::getPeriod(visit, weeksAgo);
	// Having joined before the first day of that league is enough for the guild's prize; who
	// joined on that day or later must have fought in it.
	if (getInt(visit.notes, "joined_on") < calendar::getDay(league.begin).number || league::hasFought(visit, league))
		goods::payRank(visit, getOwnRewards(visit, "group_guild_ranking_rewards"), rank.ofGuild,
		               "颯鼓戦のギルド順位の報酬");
	// sendTop shows a final ranking only for the league just past and only to a player who had a
	// place in it. The value is also the number of leagues that it looks back.
	reach(visit.notes, "war")["has_ended"] = int(rank.own > 0 && weeksAgo == 1);
	Json& pc = visit.pool["pc"];
	// A lower rank is better and 0 stands for none: a best of 12 gives way to 7 but not to 15, and
	// 0 gives way to any place.
	if (const int best = getInt(pc, "best_ranking"); rank.amongAll > 0 && (best == 0 || rank.amongAll < best))
		pc["best_ranking"] = rank.amongAll;
	// The counts for the reward spans are not cleared here, as they expire by their own numbers in
	// count.
	for (const char* figure : {"season_union_point", "match_wins", "match_battle_count", "league_wins"})
		pc[figure] = 0;
}

bool hasOpenSeries(const Visit& visit)
{
	// All three are needed to go on: an endless league, an opponent who was chosen, and at least
	// one victory in a row.
	return isEndless(visit) && find(visit.notes, "war.opponent") && getInt(visit.pool, "pc.union_win_streak") > 0;
}

// A battle takes three requests in this order: battleconfirm, battleexec, battleresult. The two
// that start one share a handler.
const Handlers war = {
    {"union/battle", sendTop},
    {"union/battleconfirm", confirm},
    {"union/battleexec", attack},
    {"quest/teststartunionbattle", attack},
    {"union/battleresult", endAttack},
    {"union/schedule", sendSchedule},
    {"union/log", sendWar},
    {"union/rule", sendRules},
    {"union/rewards", sendRewards},
    {"guild/unionlog", sendRecord},
    {"union/mugenreset", resetStreak},
    {"union/appeal", appeal},
};

} // namespace server::families
