#include "server/Battle.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>

namespace server::families {

namespace {

constexpr int runtime = 2 * 3600; // seconds until a castle is gone
constexpr int running = 0, slain = 1, gone = 2;
constexpr std::size_t longestHistory = 20;

/// The castles under siege stand in the notes, "castles", by id.
Json& getCastle(Visit& visit, const std::string& id)
{
	Json& castles = reach(visit.notes, "castles");
	if (!castles.contains(id))
		visit.refuse("この城はもう落ちています。");
	return castles[id];
}

/// A castle at rest, from content/server/siege.json.
Json& findCastle(Visit& visit, const std::string& finder, int rarity)
{
	const Json& kinds = visit.world.getRaw("siege").at("castles");
	const int number = getInt(visit.notes, "found") + 1;
	visit.notes["found"] = number;
	const Json& kind = kinds.at(std::size_t(number) % kinds.size());
	const int level = std::max(1, getInt(visit.pool, "pc.level") / 2 + number % 4), hp = level * 9000 * (1 + rarity);
	Json& castle = visit.notes["castles"][std::to_string(number)];
	castle = visit.world.makeRow("castle", {{"id", std::to_string(number)},
	                                        {"pc_id", finder},
	                                        {"limit_time", visit.now + runtime},
	                                        {"hp", hp},
	                                        {"rarerity", rarity}});
	Json& boss = castle["raid_boss_data"];
	boss = visit.world.makeRow("castle_boss", pick(kind, {"name", "gra_id", "attribute"}));
	boss.update(Json{{"level", level}, {"rarerity", rarity}, {"point", level * 100}});
	castle["raid_boss_unit"] = {{"hp", hp}, {"attribute", kind["attribute"]}, {"defense_power", level * 60}};
	return castle;
}

/// The castle as detail, panel and member list read it.
Json show(const Visit& visit, const Json& castle)
{
	Json shown = castle;
	const Json finder = people::getRow(visit, getText(castle, "pc_id")), own = people::getOwnRow(visit);
	shown["pc_name"] = finder.is_null() ? "" : getText(finder, "player_name");
	shown["guild_id"] = finder.is_null() ? "" : getText(finder, "guild_id");
	shown["guild_name"] = finder.is_null() ? "" : getText(finder, "guild_name");
	shown["face_gra_id"] = getInt(finder, "card_id");
	shown["card_id"] = getInt(finder, "card_id");
	const bool hasFought = getInt(castle, "score") > 0;
	shown["first_attack_flag"] = hasFought ? 0 : 1;
	Json fighters = Json::array();
	if (hasFought)
		fighters.push_back(visit.world.makeRow("besieger", {{"id", own["player_user_id"]},
		                                                    {"name", own["player_name"]},
		                                                    {"level", own["player_level"]},
		                                                    {"guild_id", own["guild_id"]},
		                                                    {"guild_name", own["guild_name"]},
		                                                    {"deck_combat", own["deck_total_power"]},
		                                                    {"card_id", own["card_id"]},
		                                                    {"card_gra_id", own["card_id"]},
		                                                    {"card_level", own["card_lvl"]},
		                                                    {"rank", own["card_rank"]},
		                                                    {"rarity", own["card_rarity"]},
		                                                    {"damage", castle["score"]},
		                                                    {"total_score", castle["score"]},
		                                                    {"battle_count", castle["combo_count"]}}));
	shown["battle_list"] = fighters;
	shown["pc_list_json"] = hasFought ? R"({"1":1})" : "{}";
	return shown;
}

/// Castles whose time is over go into the history.
void tidy(Visit& visit)
{
	Json& castles = reach(visit.notes, "castles");
	Json& history = reach(visit.notes, "sieges");
	if (!history.is_array())
		history = Json::array();
	for (auto castle = castles.begin(); castle != castles.end();) {
		const bool isSlain = getInt(*castle, "hp") <= 0;
		if (!isSlain && (*castle)["limit_time"].get<std::int64_t>() > visit.now) {
			++castle;
			continue;
		}
		const Json shown = show(visit, *castle), own = people::getOwnRow(visit);
		history.insert(history.begin(), Json{{"id", castle.key()},
		                                     {"raidbattle_id", castle.key()},
		                                     {"pc_id", own["player_user_id"]},
		                                     {"pc_name", own["player_name"]},
		                                     {"find_pc_id", shown["pc_id"]},
		                                     {"find_pc_name", shown["pc_name"]},
		                                     {"leader_card_id", own["card_id"]},
		                                     {"raid_score", shown["score"]},
		                                     {"combo_count", shown["combo_count"]},
		                                     {"combo_count_max", shown["combo_count"]},
		                                     {"slay_status", isSlain ? slain : gone},
		                                     {"date", ""},
		                                     {"hp", shown["hp"]},
		                                     {"is_thanked", 0},
		                                     {"raid_boss_data", shown["raid_boss_data"]},
		                                     {"raid_boss_unit", shown["raid_boss_unit"]}});
		castle = castles.erase(castle);
	}
	if (history.size() > longestHistory)
		history.erase(history.begin() + longestHistory, history.end());
}

void sendTop(Visit& visit)
{
	tidy(visit);
	// Something to see from the start: one castle of the player's own, and a rare one of a comrade.
	if (const std::vector<std::string> all = people::getAll(visit); getInt(visit.notes, "found") == 0 && !all.empty()) {
		findCastle(visit, getText(visit.pool, "pc.id"), 0);
		findCastle(visit, all[0], 1);
	}
	merge(visit.reply, visit.world.get("siege", visit.now).value("top", Json::object()));
	for (const char* notice : {"display_ranking", "raid_initiation_flg"}) {
		Json& isShown = visit.notes["shown"][std::string("siege ") + notice];
		if (isShown == 1)
			visit.reply[notice] = 0;
		isShown = 1;
	}
	Json own = Json::array(), others = Json::array();
	for (const Json& castle : visit.notes["castles"])
		(getText(castle, "pc_id") == getText(visit.pool, "pc.id") ? own : others).push_back(show(visit, castle));
	Json& raid = reach(visit.reply, "raid");
	raid["pc_raid_list"] = std::move(own);
	raid["guild_raid_list"] = std::move(others);
	raid["raid_history_list"] = visit.notes["sieges"];
	raid["achieve"] = getInt(visit.notes, "siege_points");
	Json best = Json::array();
	for (const std::string& id : people::getAll(visit))
		if (const Json row = people::getRow(visit, id); best.size() < 10)
			best.push_back({{"name", row["player_name"]},
			                {"score", 90000 - int(best.size()) * 7000},
			                {"face_gra_id", row["card_id"]},
			                {"kira_card", 0},
			                {"unit_id", 10 + getInt(row, "card_attr")}});
	visit.reply["top_members"] = std::move(best);
	goods::sendPlayer(visit);
}

void sendDetail(Visit& visit)
{
	const std::string id = visit.form.getText("raidbattle_id");
	visit.reply["raid"] = {{"raidbattle_id", id}, {"#raid_detail", show(visit, getCastle(visit, id))}};
}

void attack(Visit& visit)
{
	const std::string id = visit.form.getText("raidbattle_id");
	const Json castle = getCastle(visit, id);
	const int cost = getInt(castle, "raid_boss_data.request_ap"), points = goods::getAp(visit.pool, visit.now);
	if (points < cost)
		throw Refusal{6, "行動Pが足りません", "行動Pが足りません。"};
	Json unit = castle["raid_boss_unit"], data = castle["raid_boss_data"];
	unit["nowhp"] = castle["hp"];
	// A castle stands still, or it would come on with a boss's intro.
	unit.update(
	    Json{{"move_speed", 0}, {"attack_power", getInt(data, "level") * 80}, {"attack_speed", 90}, {"unit_id", 91}});
	battle::begin(visit, {.type = battle::castle,
	                      .title = getText(data, "name"),
	                      .map = 3,
	                      .power = getInt(data, "level"),
	                      .waves = 3,
	                      .more = {{"raidboss_unit", unit},
	                               {"raidboss_data", data},
	                               {"raid_limit_time", castle["limit_time"]},
	                               {"combo_count", castle["combo_count"]},
	                               {"combo_attack_rate", castle["combo_attack_rate"]},
	                               {"total_extra_effect_value", 0}}});
	goods::setAp(visit, points - cost);
	visit.notes["battle"]["castle"] = id;
	goods::sendPlayer(visit);
}

void endAttack(Visit& visit)
{
	const Json fought = battle::finish(visit);
	const std::string id = getText(fought, "castle");
	Json& castle = getCastle(visit, id);
	const int damage = std::clamp(visit.form.getInt("damage"), 0, getInt(castle, "hp"));
	castle["hp"] = getInt(castle, "hp") - damage;
	castle["score"] = getInt(castle, "score") + damage;
	castle["combo_count"] = getInt(castle, "combo_count") + 1;
	visit.notes["siege_points"] = getInt(visit.notes, "siege_points") + damage / 10;
	goods::reward(visit, getInt(fought, "experience") + getInt(castle, "raid_boss_data.level") * 4,
	              getInt(fought, "coins"));
	if (getInt(castle, "hp") <= 0) {
		castle["slay_status"] = slain;
		goods::give(visit, goods::item, 3, 5 + getInt(castle, "raid_boss_data.level"));
	}
	visit.reply["raid"] = {{"raidbattle_id", id}, {"#raid_detail", show(visit, castle)}};
	goods::sendPlayer(visit);
}

void retreat(Visit& visit)
{
	battle::finish(visit);
	goods::sendPlayer(visit);
}

/// After a won quest, now and then, a castle comes into sight.
void look(Visit& visit)
{
	Json& found = visit.reply["raidbattle"];
	found = {{"raidboss_id", 0}};
	if (visit.notes.value("may_find_castle", false)) {
		visit.notes["may_find_castle"] = false;
		const Json castle = findCastle(visit, getText(visit.pool, "pc.id"), getInt(visit.notes, "found") % 5 == 4);
		found = {{"raidboss_id", getInt(visit.notes, "found")}, {"raidboss_data", castle["raid_boss_data"]}};
		found["raidboss_data"]["hp"] = castle["hp"];
		found["raidboss_data"]["remaintime"] = runtime;
		visit.reply["raid"]["raidbattle_id"] = castle["id"];
	}
	tidy(visit);
	visit.pool["pc"]["raid_open_count"] = visit.notes["castles"].size();
	goods::sendPlayer(visit);
}

void thank(Visit& visit)
{
	for (Json& row : reach(visit.notes, "sieges"))
		if (getText(row, "id") == visit.form.getText("raid_log_id"))
			row["is_thanked"] = 1;
	goods::give(visit, goods::friendship, 0, 10);
	goods::sendPlayer(visit);
}

void setRange(Visit& visit)
{
	const std::string id = visit.form.getText("raid_battle_id");
	getCastle(visit, id)["relief_fg"] = std::clamp(visit.form.getInt("range"), 0, 2);
	visit.reply["raid"] = {{"raidbattle_id", id}, {"raid_detail", show(visit, getCastle(visit, id))}};
}

} // namespace

const Handlers siege = {
    {"raid/createraidindex", sendTop}, {"raid/joinraid", sendDetail},     {"raid/getraiddetail", sendDetail},
    {"raid/startraidboss", attack},    {"raid/endraidboss", endAttack},   {"raid/retire", retreat},
    {"raid/occercheckraidboss", look}, {"raid/thankbattlemember", thank}, {"raid/setdisclosurerange", setRange},
};

} // namespace server::families
