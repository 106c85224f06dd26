#include "server/Battle.h"
#include "server/Cards.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include "engine/base/Strings.h"

#include <algorithm>

namespace server::families {

namespace {

constexpr int attackCost = 5, fullAttackCost = 25, supply = 10;
constexpr std::size_t longestLog = 20;

/// The war as it stands: content/server/war.json, and what the player has done in it.
void sendWar(Visit& visit)
{
	const Json data = visit.world.get("war", visit.now);
	Json war = data.value("union_battle", Json::object());
	const Json& kept = reach(visit.notes, "war");
	const std::string guild = people::getOwnGuild(visit);
	const Json own = people::getGuild(visit, guild), rival = people::getGuild(visit, getText(data, "rival"));
	if (!own.is_null() && !rival.is_null()) {
		war["ally"] = {{"id", guild},
		               {"name", own["name"]},
		               {"point", getInt(data, "ally_point") + getInt(kept, "points")},
		               {"rank", 4},
		               {"rank_diff", 1},
		               {"group_number", own["group_number"]},
		               {"combo", getInt(kept, "combo")},
		               {"combo_time", visit.now + 180}};
		war["rival"] = {{"id", rival["id"]}, {"name", rival["name"]}, {"point", getInt(data, "rival_point")},
		                {"rank", 6},         {"rank_diff", 0},        {"group_number", rival["group_number"]},
		                {"combo", 0},        {"combo_time", 0}};
	} else {
		war["rival"] = nullptr; // one that has gone is told, or the client keeps it
	}
	Json log = kept.value("log", Json::array());
	for (const Json& row : war.value("union_log", Json::array()))
		log.push_back(row);
	war["union_log"] = std::move(log);
	visit.reply["union_battle"] = std::move(war);
}

void sendTop(Visit& visit)
{
	people::sendOwnGuild(visit);
	Json flags = visit.world.get("war", visit.now).value("top", Json::object());
	if (people::getOwnGuild(visit).empty())
		flags["league_entry_status"] = 1; // takes no part
	merge(visit.reply, flags);
	// Each of the three is shown once.
	for (const char* notice : {"display_ranking", "league_initiation_flg", "display_rankup_animation"}) {
		Json& isShown = visit.notes["shown"][notice];
		if (isShown == 1)
			visit.reply[notice] = 0;
		isShown = 1;
	}
	Json best = Json::array();
	const Json* const members = find(visit.pool, "guild.member_list");
	for (std::size_t i = 0; members && i < std::min<std::size_t>(3, members->size()); ++i) {
		const Json& member = (*members)[i];
		best.push_back({{"name", member["player_name"]},
		                {"score", member["season_union_point"]},
		                {"face_gra_id", member["card_id"]},
		                {"kira_card", 0},
		                {"unit_id", getInt(member["card"], "attribute") + 10}});
	}
	visit.reply["top_members_in_guild"] = std::move(best);
	sendWar(visit);
	const int streak = getInt(visit.pool, "pc.union_win_streak");
	visit.reply["union_win_streak"] = streak;
	goods::sendPlayer(visit);
}

/// The next opponent: a player of the rival guild with his deck.
void confirm(Visit& visit)
{
	Json& kept = reach(visit.notes, "war");
	if (visit.form.getInt("mugen_reset") != 0)
		visit.pool["pc"]["union_win_streak"] = 0;
	if (visit.form.getInt("switch_enemy") != 0 || !kept.contains("enemy"))
		kept["enemy"] = getInt(kept, "enemy") + 1;
	const std::vector<std::string> all = people::getAll(visit);
	if (all.empty())
		visit.refuse("相手がいません。");
	const std::string id = all[std::size_t(getInt(kept, "enemy")) % all.size()];
	const Json enemy = people::getRow(visit, id), guild = people::getGuild(visit, getText(enemy, "guild_id"));
	const int power = getInt(enemy, "deck_total_power");
	visit.reply["union_battle_enemy"] = {
	    {"id", id}, {"name", enemy["player_name"]}, {"level", enemy["player_level"]}, {"rank", 10}};
	Json deck = Json::array();
	const Json& kinds = visit.world.getTable("card_data");
	for (std::size_t i = 0; i < 5 && !kinds.empty(); ++i) {
		const Json& kind = *std::next(kinds.begin(), long((i * 37 + std::size_t(power)) % kinds.size()));
		deck.push_back({{"card_id", i == 0 ? enemy["card_id"] : kind["ID"]}, {"lvl", enemy["card_lvl"]}});
	}
	Json& next = visit.reply["pc"]["next_battle_enemy"];
	next = {{"deck_cards", std::move(deck)}, {"is_overmatch", 0}, {"overmatch_condition_my_power", power}};
	for (const char* key : {"power", "power_corr"})
		next[key] = {power, power / 3, power / 3, power / 6, power / 6};
	next["power_diff"] = {0, 0, 0, 0, 0};
	visit.reply["actual_winstreak_text"] = "";
	visit.reply["actual_winstreak_rate"] = 0;
	visit.reply["union_win_streak"] = getInt(visit.pool, "pc.union_win_streak");
	goods::sendPlayer(visit);
}

void attack(Visit& visit)
{
	const bool isFull = visit.form.getInt("attack_type") != 0;
	const int cost = isFull ? fullAttackCost : attackCost, points = getInt(visit.pool, "pc.bp");
	if (points < cost)
		visit.refuse("戦Pが足りません。", "戦Pが足りません");
	visit.pool["pc"]["bp"] = points - cost;
	visit.pool["pc"]["attack_type"] = isFull ? 1 : 0;
	const int level = getInt(visit.pool, "pc.level");
	battle::begin(visit, {.type = battle::guildWar,
	                      .title = "颯鼓戦",
	                      .map = 2,
	                      .power = std::min(60, 5 + level / 2),
	                      .waves = 2,
	                      .more = visit.world.makeRow("war_battle", {{"attack_type", isFull ? 1 : 0}})});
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
	kept["combo"] = getInt(kept, "combo") + 1;
	Json& pc = visit.pool["pc"];
	pc["union_win_streak"] = hasWon ? getInt(pc, "union_win_streak") + 1 : 0;
	for (const char* key : {"current_union_point", "season_union_point"})
		pc[key] = getInt(pc, key) + own;
	pc["current_union_point_for_guild"] = getInt(pc, "current_union_point_for_guild") + guild;
	pc["match_battle_count"] = getInt(pc, "match_battle_count") + 1;
	pc["match_wins"] = getInt(pc, "match_wins") + hasWon;

	Json log = kept.value("log", Json::array());
	log.insert(log.begin(),
	           Json{getText(pc, "id"), std::to_string(own), hasWon ? "1" : "0", std::to_string(visit.now),
	                getText(pc, "name"), "相手の部隊", std::to_string(getInt(pc, "leader_card_info.card.face_gra_id")),
	                "0", "", "0", Json::array(), getInt(pc, "attack_type"), attackCost, "0", 0});
	if (log.size() > longestLog)
		log.erase(log.end() - 1);
	kept["log"] = std::move(log);
	goods::reward(visit, getInt(fought, "experience"), getInt(fought, "coins"));
	goods::give(visit, goods::item, 2, hasWon ? 10 : 3);
	visit.reply["union_win_streak"] = pc["union_win_streak"];
	sendWar(visit);
	goods::sendPlayer(visit);
}

void sendSchedule(Visit& visit)
{
	const Json schedule = visit.world.get("war", visit.now).value("schedule", Json::array());
	const bool isOther = visit.form.has("guild_id");
	if (isOther)
		visit.reply["other_guild"]["schedule"] = schedule;
	else
		visit.reply["guild"]["schedule"] = schedule;
	if (visit.form.has("vanguard_flag"))
		visit.notes["war"]["vanguard"][std::to_string(visit.form.getInt("battle_stage"))] =
		    visit.form.getInt("vanguard_flag");
	if (isOther)
		return;
	for (Json& entry : visit.reply["guild"]["schedule"])
		if (entry.size() > 10)
			entry[10] = getInt(visit.notes, "war.vanguard." + std::to_string(entry[7].get<int>()));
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

const Handlers war = {
    {"union/battle", sendTop},
    {"union/battleconfirm", confirm},
    {"union/battleexec", attack},
    {"quest/teststartunionbattle", attack},
    {"union/battleresult", endAttack},
    {"union/schedule", sendSchedule},
    {"union/log", sendWar},
    {"guild/unionlog", sendRecord},
    {"union/supplybp", supplyPoints<0>},
    {"union/recoverfullbp", supplyPoints<1>},
    {"union/mugenreset", resetStreak},
    {"union/appeal", appeal},
};

} // namespace server::families
