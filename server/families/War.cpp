#include "server/Battle.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Rankings.h"

#include "engine/base/Strings.h"

#include <algorithm>
#include <array>
#include <utility>

namespace server::families {

namespace {

constexpr int attackCost = 10, fullAttackCost = 30, changeCost = 5, supply = 10;
constexpr int comboSeconds = 600, classes = 4;
constexpr int beforeTheLeague = 2, waitSeconds = 3 * 3600;
constexpr std::size_t longestLog = 20;
/// The places in a battle of a schedule.
enum { rivalName = 2, ownPoints, rivalPoints, rivalID = 6, stage, rivalRank, isVanguard = 10 };

/// content/server/war.json. Its "now" is the last half hour, so that the war's clock runs and it never is over.
Json getData(const Visit& visit)
{
	return visit.world.get("war", visit.now - visit.now % 1800);
}

bool isEndless(const Visit& visit)
{
	return getInt(visit.world.getRaw("war"), "top.league_type") == 2;
}

int getCost(const Visit& visit, bool isFull)
{
	if (isEndless(visit))
		return getInt(visit.world.getRaw("war"), "top.mugen_battle_bp");
	return isFull ? fullAttackCost : attackCost;
}

/// The battles of a schedule, each with the rank that its opponent has now.
Json withRanks(const Visit& visit, Json battles)
{
	for (Json& battle : battles)
		battle[rivalRank] = rankings::getWarPlace(visit, battle[rivalID]).rank;
	return battles;
}

/// The war as it stands: the data file's, and what the player has done in it.
void sendWar(Visit& visit)
{
	const Json data = getData(visit);
	Json war = data.value("union_battle", Json::object());
	if (getInt(data, "top.league_entry_status") == beforeTheLeague) // then its battle is still to come
		for (const char* time : {"begin_time", "end_time"})
			war[time] = war.value(time, std::int64_t(0)) + waitSeconds;
	Json& kept = reach(visit.notes, "war");
	if (kept.value("combo_end", std::int64_t(0)) <= visit.now) // the guild's others have begun a new one
		kept.update({{"combo", getInt(data, "combo")}, {"combo_end", visit.now + comboSeconds}});

	const Json own = people::getGuild(visit, people::getOwnGuild(visit));
	const Json rival = people::getGuild(visit, getText(data, "rival"));
	const auto describe = [](const Json& guild, const Json& standing) {
		Json side = pick(guild, {"id", "name", "group_number"});
		side.update(standing);
		return side;
	};
	war["ally"] = war["rival"] = nullptr; // one that has gone is told, or the client keeps it
	if (!own.is_null())
		war["ally"] = describe(own, {{"point", getInt(data, "ally_point") + getInt(kept, "points")},
		                             {"rank", own["ranking"]},
		                             {"rank_diff", 1},
		                             {"combo", kept["combo"]},
		                             {"combo_time", kept["combo_end"]}});
	if (!rival.is_null())
		war["rival"] = describe(rival, {{"point", getInt(data, "rival_point")}, {"rank", rival["ranking"]}});

	for (const char* list : {"prev_battle", "schedule_notice"})
		war[list] = withRanks(visit, war[list]);

	Json log = kept.value("log", Json::array());
	for (const Json& row : war.value("union_log", Json::array()))
		log.push_back(row);
	war["union_log"] = std::move(log);
	visit.reply["union_battle"] = std::move(war);
}

// --- rewards

/// What a list of rewards counts: the player's wins or his battles. 0 for a list of ranks.
int getCount(const Visit& visit, const std::string& list)
{
	if (list.starts_with("group_"))
		return 0;
	return getInt(visit.pool, list.ends_with("wins_rewards") ? "pc.match_wins" : "pc.match_battle_count");
}

/// Each class pays as many items as the data file says, times its number.
Json getRewards(const Visit& visit, const std::string& list, int level)
{
	Json entries = visit.world.getRaw("war")["rewards"][list];
	for (Json& entry : entries) {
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
	return getRewards(visit, list, std::clamp(getInt(visit.pool, "guild.level"), 1, classes));
}

void sendRewards(Visit& visit)
{
	const Json data = getData(visit);
	merge(visit.reply, pick(data["top"], {"current_league_begin", "current_league_end"}));
	merge(visit.reply, data["battle_rewards"]);
	for (const auto& [list, entries] : data["rewards"].items())
		for (int level = 1; level <= classes; ++level)
			visit.reply[list][std::to_string(level)] = getRewards(visit, list, level);
}

/// The next reward of a list, under the guild's keys that begin with `key`.
void sendNextReward(Visit& visit, const std::string& list, const std::string& key)
{
	Json& guild = visit.reply["guild"];
	guild[key + "_num"] = 0;
	for (const Json& entry : getOwnRewards(visit, list))
		if (entry["is_obtained"] == 0) {
			guild.update({{key + "_num", getInt(entry, "rank") - getCount(visit, list)},
			              {key + "_item_id", entry["item"][0]},
			              {key + "_item_num", entry["item_num"][0]},
			              {key + "_item_type", entry["item_type"][0]}});
			return;
		}
}

/// Sends the present that a list has for the count just reached, and answers it; null when there is none.
Json payReward(Visit& visit, const std::string& list)
{
	for (const Json& entry : getOwnRewards(visit, list))
		if (entry["rank"] == getCount(visit, list)) {
			goods::sendPresent(visit, entry["item_type"][0], entry["item"][0], entry["item_num"][0],
			                   "颯鼓戦の達成報酬");
			return {{"item_id", entry["item"][0]},
			        {"item_num", entry["item_num"][0]},
			        {"item_type", entry["item_type"][0]},
			        {"battle_count", entry["rank"]}};
		}
	return nullptr;
}

/// The top page tells of it when it is opened next.
void payRewards(Visit& visit, bool hasWon)
{
	Json& news = visit.notes["war"]["news"];
	if (const Json paid = hasWon ? payReward(visit, "pc_wins_rewards") : Json(); !paid.is_null())
		merge(news, {{"pc", {{"league_mission_flag", 1}}},
		             {"guild",
		              {{"just_league_wins_bonus_id", paid["item_id"]},
		               {"just_league_wins_bonus_num", paid["item_num"]},
		               {"just_league_wins_bonus_type", paid["item_type"]}}}});
	if (const Json paid = payReward(visit, "league_joins_rewards"); !paid.is_null())
		merge(news, {{"pc", {{"joins_mission_flag", 1}}}, {"guild", {{"just_joins_bonus", Json::array({paid})}}}});
}

// --- pages

void sendTop(Visit& visit)
{
	const Json data = getData(visit);
	people::sendOwnGuild(visit);
	merge(visit.reply, data["top"]);
	visit.reply["current_league_name"] =
	    getText(data, "league_names." + std::to_string(getInt(data, "top.league_type")));
	const int wins = getInt(visit.pool, "pc.match_wins");
	visit.reply["display_reward"] = {
	    {"daily_wins", wins}, {"league_wins", wins}, {"period_wins", wins}, {"wins_display", "league"}};
	visit.reply["union_win_streak"] = getInt(visit.pool, "pc.union_win_streak");
	visit.reply["pc"]["match_map_point"] = getInt(visit.notes, "war.map_points");
	visit.pool["pc"]["ranking_for_prize"] =
	    rankings::getPlace(visit, rankings::Score::war, getText(visit.pool, "pc.id")).rank;
	sendWar(visit);
	goods::sendPlayer(visit);
	if (people::getOwnGuild(visit).empty()) {
		visit.reply["league_entry_status"] = 1; // takes no part
		return;
	}

	merge(visit.reply["guild"], data["guild"]);
	visit.reply["guild"]["current_join_count"] = getInt(visit.pool, "pc.match_battle_count");
	sendNextReward(visit, "pc_wins_rewards", "next_win_bonus");
	sendNextReward(visit, "league_joins_rewards", "next_joins_bonus");
	if (const Json news = std::exchange(visit.notes["war"]["news"], {}); news.is_object())
		merge(visit.reply, news);

	// Each show is announced once; the client clears its flag when it plays it.
	for (const auto& [show, isDue] : data["shows"].items())
		if (isDue == 1 && std::exchange(visit.notes["shown"][show], 1) != 1)
			visit.reply[show] = 1;
	Json members = visit.pool["guild"].value("member_list", Json::array());
	std::stable_sort(members.begin(), members.end(), [](const Json& a, const Json& b) {
		return getInt(a, "season_union_point") > getInt(b, "season_union_point");
	});
	const auto own = std::find_if(members.begin(), members.end(), [&](const Json& member) {
		return getText(member, "player_user_id") == getText(visit.pool, "pc.id");
	});
	visit.reply["pc"]["league_ranking_in_guild"] = 1 + (own - members.begin());
	Json& best = visit.reply["top_members_in_guild"] = Json::array();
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
	visit.reply["#month_schedules"] = getData(visit)["month_schedules"];
}

/// All of it, then by unit type.
using Power = std::array<int, 5>;

Power getPower(const Visit& visit, const Json& deck)
{
	Power power{};
	for (const Json& card : deck) {
		const int own = cards::getPower(visit.world, card);
		power[0] += own;
		power[std::size_t(std::clamp(getInt(card, "attribute"), 1, 4))] += own;
	}
	return power;
}

/// In the endless league both sides grow with the streak, and the player's troops dwindle. The fallen add no power.
void sendEndless(Visit& visit, const Power& enemyPower)
{
	const int streak = getInt(visit.pool, "pc.union_win_streak");
	Json& health = visit.reply["#deck_hp_remain"] = Json::object();
	Json living = Json::array();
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
			bonus[i] = power[i] * (streak + 1) / 20;
			corrected[i] = power[i] + bonus[i];
		}
		side.update({{key, power}, {key + "_corr", corrected}, {key + "_diff", bonus}});
	};
	send(visit.reply["pc"], "pc_power", getPower(visit, living));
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
		const int points = goods::getAp(visit.pool, visit.now);
		if (points < changeCost)
			throw Refusal{6, "行動Pが足りません", "行動Pが足りません。"};
		goods::setAp(visit, points - changeCost);
		kept["enemy"] = getInt(kept, "enemy") + 1;
	}
	const Json rivals = people::getGuild(visit, getText(visit.world.getRaw("war"), "rival"));
	if (getInt(rivals, "member_num") == 0)
		visit.refuse("対戦できる相手がいません。");
	Json enemy = rivals["member_list"][std::size_t(getInt(kept, "enemy") % getInt(rivals, "member_num"))];
	const std::string id = getText(enemy, "player_user_id");
	kept["opponent"] = {{"id", id}, {"name", enemy["player_name"]}};
	const Json cards = people::getDeck(visit, enemy);
	const Power power = getPower(visit, cards);
	visit.reply["union_battle_enemy"] = {{"id", id},
	                                     {"name", enemy["player_name"]},
	                                     {"level", enemy["player_level"]},
	                                     {"rank", people::getBestRanking(visit, id)}};
	Json deck = Json::array();
	for (const Json& card : cards)
		deck.push_back(pick(card, {"card_id", "lvl"}));
	kept["opponent"]["deck"] = deck;
	visit.reply["pc"]["next_battle_enemy"] = {{"deck_cards", std::move(deck)},
	                                          {"power", power},
	                                          {"is_overmatch", 0},
	                                          {"overmatch_condition_my_power", power[0] * 4 / 5}};
	if (isEndless(visit))
		sendEndless(visit, power);
	sendWar(visit);
	visit.reply["union_win_streak"] = getInt(visit.pool, "pc.union_win_streak");
	goods::sendPlayer(visit);
}

void attack(Visit& visit)
{
	const bool isFull = visit.form.getInt("attack_type") != 0;
	const int cost = getCost(visit, isFull), points = getInt(visit.pool, "pc.bp");
	if (points < cost)
		visit.refuse("戦Pが足りません。", "戦Pが足りません");
	visit.pool["pc"]["bp"] = points - cost;
	visit.pool["pc"]["attack_type"] = isFull ? 1 : 0;
	const bool isTopLeague = getInt(visit.world.getRaw("war"), "top.league_type") == 1;
	const int growth = isEndless(visit) ? getInt(visit.pool, "pc.union_win_streak") : 0;
	battle::Plan plan = {.type = isEndless(visit) ? battle::endlessWar
	                             : isTopLeague    ? battle::topLeagueWar
	                                              : battle::guildWar,
	                     .title = "颯鼓戦",
	                     .power = std::min(60, 5 + getInt(visit.pool, "pc.level") / 2 + growth),
	                     .more = visit.world.makeRow("war_battle", {{"attack_type", isFull ? 1 : 0}})};
	plan.more["actual_winstreak_rate"] = 100 * growth;
	plan.more["atozonae_point"] = people::getRearGuardPoints(visit);
	if (const Json* const opponent = find(visit.notes, "war.opponent")) {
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
	const Json fought = battle::finish(visit);
	const bool hasWon = visit.form.getInt("win_fg") != 0;
	const int own = std::clamp(visit.form.getInt("contribution_point"), 0, 1000000);
	const int guild = std::clamp(visit.form.getInt("guild_contribution_point"), 0, 1000000);
	Json& kept = reach(visit.notes, "war");
	kept["points"] = getInt(kept, "points") + guild;
	kept["enemy"] = getInt(kept, "enemy") + 1;
	if (hasWon)
		kept.update({{"combo", getInt(kept, "combo") + 1}, {"combo_end", visit.now + comboSeconds}});
	Json& pc = visit.pool["pc"];
	pc["union_win_streak"] = hasWon ? getInt(pc, "union_win_streak") + 1 : 0;
	for (const char* key : {"current_union_point", "season_union_point"})
		pc[key] = getInt(pc, key) + own;
	rankings::noteBattle(visit, rankings::Score::war, own);
	pc["current_union_point_for_guild"] = getInt(pc, "current_union_point_for_guild") + guild;
	pc["match_battle_count"] = getInt(pc, "match_battle_count") + 1;
	pc["match_wins"] = getInt(pc, "match_wins") + hasWon;
	const int governing = hasWon ? 30 : 10, isFull = getInt(pc, "attack_type");
	pc["map_point"] = getInt(pc, "map_point") + governing;
	kept["map_points"] = getInt(kept, "map_points") + governing;
	payRewards(visit, hasWon);

	const Json lines = {{{"type", "result"}, {"text", hasWon ? "敵を打ち破った！" : "守りを崩せなかった。"}}};
	Json log = kept.value("log", Json::array());
	log.insert(log.begin(), Json{getText(pc, "id"), std::to_string(own), hasWon ? "1" : "0", std::to_string(visit.now),
	                             getText(pc, "name"), getText(kept, "opponent.name"),
	                             std::to_string(getInt(people::getOwnRow(visit), "card_id")), "0",
	                             getText(kept, "opponent.id"), "0", lines, isFull, getCost(visit, isFull), "0", 0});
	if (log.size() > longestLog)
		log.erase(log.end() - 1);
	kept["log"] = std::move(log);
	goods::reward(visit, getInt(pc, "level") * (hasWon ? 4 : 1), 0);
	goods::give(visit, goods::item, 2, hasWon ? 10 : 3);
	visit.reply["union_win_streak"] = pc["union_win_streak"];
	// Not the war itself: the result screen has to find the combo with which the points were worked out.
	goods::sendPlayer(visit);
}

void sendSchedule(Visit& visit)
{
	Json schedule = getData(visit).value("schedule", Json::array());
	if (visit.form.has("guild_id")) {
		// Another guild has the same battles; the one in which it meets the player's is seen from its side.
		const std::string own = people::getOwnGuild(visit);
		for (Json& entry : schedule)
			if (entry[rivalID] == visit.form.getText("guild_id")) {
				entry[rivalName] = getText(people::getGuild(visit, own), "name");
				entry[rivalID] = own;
				std::swap(entry[ownPoints], entry[rivalPoints]);
			}
		visit.reply["other_guild"]["schedule"] = withRanks(visit, std::move(schedule));
		return;
	}
	if (visit.form.has("vanguard_flag"))
		visit.notes["war"]["vanguard"][std::to_string(visit.form.getInt("battle_stage"))] =
		    visit.form.getInt("vanguard_flag");
	for (Json& entry : schedule)
		if (entry.size() > isVanguard)
			entry[isVanguard] = getInt(visit.notes, "war.vanguard." + std::to_string(entry[stage].get<int>()));
	visit.reply["guild"]["schedule"] = withRanks(visit, std::move(schedule));
}

void sendRecord(Visit& visit)
{
	merge(visit.reply, visit.world.get("war", visit.now).value("record", Json::object()));
}

template <int all>
void supplyPoints(Visit& visit)
{
	Json& pc = visit.pool["pc"];
	visit.reply["before_bp"] = getInt(pc, "bp");
	pc["bp"] = all ? getInt(pc, "bp_max") : std::min(getInt(pc, "bp_max"), getInt(pc, "bp") + supply);
	visit.reply["after_bp"] = pc["bp"];
	goods::sendPlayer(visit);
}

void resetStreak(Visit& visit)
{
	visit.pool["pc"]["union_win_streak"] = 0;
	visit.reply["union_win_streak"] = 0;
	visit.reply["mugen_return"] = 0;
	goods::sendPlayer(visit);
}

void appeal(Visit& visit)
{
	visit.pool["pc"]["appeal_flag"] = 1;
	goods::sendPlayer(visit);
}

} // namespace

bool hasOpenSeries(const Visit& visit)
{
	return isEndless(visit) && find(visit.notes, "war.opponent") && getInt(visit.pool, "pc.union_win_streak") > 0;
}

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
    {"union/supplybp", supplyPoints<0>},
    {"union/recoverfullbp", supplyPoints<1>},
    {"union/mugenreset", resetStreak},
    {"union/appeal", appeal},
};

} // namespace server::families
