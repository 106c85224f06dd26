#include "server/Battle.h"
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"
#include "server/Rankings.h"

#include <algorithm>
#include <ctime>

namespace server::families {

namespace {

constexpr int runtime = 2 * 3600; // seconds until a castle is gone
constexpr int slain = 1, gone = 2;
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
Json& findCastle(Visit& visit, const std::string& finder, int rarity, int kindNumber)
{
	const Json& kinds = visit.world.getRaw("siege").at("castles");
	const int number = getInt(visit.notes, "found") + 1;
	visit.notes["found"] = number;
	const Json& kind = kinds.at(std::size_t(kindNumber) % kinds.size());
	const int level = std::max(1, getInt(visit.pool, "pc.level") / 2 + number % 4), hp = level * 9000 * (1 + rarity);
	Json& castle = visit.notes["castles"][std::to_string(number)];
	castle = visit.world.makeRow("castle", {{"id", std::to_string(number)},
	                                        {"pc_id", finder},
	                                        {"limit_time", visit.now + runtime},
	                                        {"hp", hp},
	                                        {"attackers", Json::object()},
	                                        {"rarerity", rarity}});
	Json& boss = castle["raid_boss_data"];
	boss = visit.world.makeRow("castle_boss", kind);
	boss.update(Json{{"level", level}, {"rarerity", rarity}, {"point", level * 100}});
	castle["raid_boss_unit"] = {{"hp", hp}, {"attribute", kind["attribute"]}, {"defense_power", level * 60}};
	return castle;
}

/// What damage is worth, as the result screen works it out.
std::int64_t getPoints(const Visit& visit, const Json& castle, std::int64_t damage)
{
	const Json& war = visit.world.getRaw("war");
	return damage * getInt(castle, "raid_boss_data.damage_rate") * getInt(war, "tuning_parameter.30.value") /
	       std::max(1, getInt(war, "tuning_parameter.31.value"));
}

void addCombo(Json& castle)
{
	constexpr int percentEach = 5, mostPercent = 50;
	castle["combo_count"] = getInt(castle, "combo_count") + 1;
	castle["combo_attack_rate"] = std::min(getInt(castle, "combo_count") * percentEach, mostPercent);
}

/// A sample player's attacks, which take that share of the castle's strength.
void addAttacker(Json& castle, const std::string& id, int percent)
{
	const int damage = std::min(getInt(castle, "hp"), getInt(castle, "raid_boss_unit.hp") / 100 * percent);
	castle["hp"] = getInt(castle, "hp") - damage;
	castle["attackers"][id] = {{"damage", damage}, {"battles", 1 + percent / 12}};
	castle["last"] = id;
	addCombo(castle);
}

/// A castle as a row of siege.json describes it: "finder" ("" is the player), "kind", "rare", and "attackers" with
/// their shares in percent.
Json& setUp(Visit& visit, const Json& row)
{
	const auto getID = [&](const std::string& id) { return id.empty() ? getText(visit.pool, "pc.id") : id; };
	Json& castle = findCastle(visit, getID(getText(row, "finder")), getInt(row, "rare"), getInt(row, "kind"));
	castle["relief_fg"] = getInt(row, "range");
	for (const Json& attacker : row.value("attackers", Json::array()))
		addAttacker(castle, getID(attacker.at(0)), attacker.at(1));
	return castle;
}

bool hasFought(const Visit& visit, const Json& castle)
{
	return find(castle, "attackers." + getText(visit.pool, "pc.id")) != nullptr;
}

/// The castle as detail, panel and member list read it.
Json show(const Visit& visit, const Json& castle)
{
	Json shown = castle;
	shown.erase("attackers");
	const Json finder = people::getRow(visit, getText(castle, "pc_id"));
	shown["pc_name"] = getText(finder, "player_name");
	shown["guild_id"] = getText(finder, "guild_id");
	shown["guild_name"] = getText(finder, "guild_name");
	shown["face_gra_id"] = shown["card_id"] = getInt(finder, "card_id");
	shown["first_attack_flag"] = hasFought(visit, castle) ? 0 : 1;

	std::vector<Json> fighters;
	Json ids = Json::object();
	for (const auto& [id, share] : castle["attackers"].items()) {
		const Json who = people::getRow(visit, id);
		if (who.is_null())
			continue;
		ids[id] = 1;
		fighters.push_back(visit.world.makeRow("besieger", {{"id", id},
		                                                    {"name", who["player_name"]},
		                                                    {"level", who["player_level"]},
		                                                    {"guild_id", who["guild_id"]},
		                                                    {"guild_name", who["guild_name"]},
		                                                    {"deck_combat", who["deck_total_power"]},
		                                                    {"card_id", who["card_id"]},
		                                                    {"card_gra_id", who["card_id"]},
		                                                    {"card_level", who["card_lvl"]},
		                                                    {"rank", who["card_rank"]},
		                                                    {"rarity", who["card_rarity"]},
		                                                    {"damage", share["damage"]},
		                                                    {"total_score", getPoints(visit, castle, share["damage"])},
		                                                    {"battle_count", share["battles"]}}));
	}
	std::ranges::stable_sort(fighters, std::greater(), [](const Json& each) { return getInt(each, "damage"); });
	shown["battle_list"] = fighters;
	shown["pc_list_json"] = ids.dump();
	return shown;
}

/// A castle of the history, with the one who struck last.
Json showPast(const Visit& visit, const Json& castle)
{
	const Json last = people::getRow(visit, getText(castle, "last"));
	const auto ended = std::time_t(castle["ended"].get<std::int64_t>());
	std::tm local{};
	char date[16];
	std::strftime(date, sizeof date, "%m/%d %H:%M", localtime_r(&ended, &local));

	Json row = pick(castle, {"id", "combo_count", "slay_status", "raid_boss_data", "raid_boss_unit"});
	row.update(Json{
	    {"raidbattle_id", castle["id"]},
	    {"pc_id", getText(last, "player_user_id")},
	    {"pc_name", getText(last, "player_name")},
	    {"leader_card_id", getInt(last, "card_id")},
	    {"find_pc_id", castle["pc_id"]},
	    {"find_pc_name", getText(people::getRow(visit, getText(castle, "pc_id")), "player_name")},
	    {"raid_score", getPoints(visit, castle, getInt(castle, "attackers." + getText(castle, "last") + ".damage"))},
	    {"date", date},
	    {"hp", castle["raid_boss_unit"]["hp"]},
	    // Nobody thanks himself.
	    {"is_thanked", castle.value("last", "") == getText(visit.pool, "pc.id") ? 1 : getInt(castle, "is_thanked")}});
	return row;
}

/// Castles that have fallen, or whose time is over, go into the history: "sieges" in the notes, the newest first.
void tidy(Visit& visit)
{
	Json& castles = reach(visit.notes, "castles");
	Json& history = reach(visit.notes, "sieges");
	if (!history.is_array())
		history = Json::array();
	for (auto castle = castles.begin(); castle != castles.end();) {
		const bool isSlain = getInt(*castle, "hp") <= 0;
		const auto limit = (*castle)["limit_time"].get<std::int64_t>();
		if (!isSlain && limit > visit.now) {
			++castle;
			continue;
		}
		(*castle)["slay_status"] = isSlain ? slain : gone;
		(*castle)["ended"] = std::min(limit, visit.now);
		if (hasFought(visit, *castle))
			history.insert(history.begin(), *castle);
		castle = castles.erase(castle);
	}
	if (history.size() > longestHistory)
		history.erase(history.begin() + longestHistory, history.end());
}

/// There is always something to attack; and a player who has been here for long has a history.
void furnish(Visit& visit)
{
	constexpr int betweenPastSieges = 5 * 3600 + 17 * 60;
	const Json& world = visit.world.getRaw("siege");
	tidy(visit);
	for (const Json& row : world.at("at_hand")) {
		const std::string finder =
		    getText(row, "finder").empty() ? getText(visit.pool, "pc.id") : getText(row, "finder");
		if (std::ranges::none_of(visit.notes["castles"], [&](const Json& castle) { return castle["pc_id"] == finder; }))
			setUp(visit, row);
	}
	if (visit.notes.erase("has_siege_past") != 0)
		for (auto left = std::int64_t(world.at("past").size()); const Json& row : world.at("past")) {
			setUp(visit, row)["limit_time"] = visit.now - betweenPastSieges * left--;
			tidy(visit);
		}
}

/// Of the shows that are due, one a visit.
void sendShows(Visit& visit)
{
	bool isTaken = false;
	for (const char* flag : {"display_ranking", "raid_initiation_flg"}) {
		Json& wasShown = visit.notes["shown"][std::string("siege ") + flag];
		// A final ranking is for those who took part.
		const bool isForHim = flag != std::string_view("display_ranking") || !visit.notes["sieges"].empty();
		const bool isDue =
		    !isTaken && wasShown != 1 && isForHim && getInt(visit.world.getRaw("siege").at("shows"), flag) != 0;
		visit.reply[flag] = isDue ? 1 : 0;
		if (!isTaken)
			wasShown = 1;
		isTaken = isTaken || isDue;
	}
}

const Json& getScoreRewards(const Visit& visit)
{
	return visit.world.getRaw("siege").at("score_rewards");
}

/// The player's points, what they have brought since he last looked, and what comes next.
void sendPoints(Visit& visit)
{
	const int points = getInt(visit.notes, "siege_points");
	Json& raid = reach(visit.reply, "raid");
	raid["achieve"] = points;
	raid["next_reward_point"] = 0;
	for (const Json& reward : getScoreRewards(visit))
		if (getInt(reward, "rank") > points) {
			raid["next_reward_point"] = reward["rank"];
			raid["next_reward"] = reward;
			break;
		}
	visit.reply["mission_rewards"] = visit.notes.value("siege_rewards", Json::array());
	visit.reply["pc"]["raid_mission_flag"] = visit.notes.erase("siege_rewards");
}

void sendBest(Visit& visit)
{
	constexpr std::size_t shown = 10;
	Json& best = visit.reply["top_members"] = Json::array();
	for (int rank = 0; const auto& [who, score] : rankings::ofPlayers(visit, rankings::Score::siege)) {
		++rank;
		if (who["player_user_id"] == getText(visit.pool, "pc.id"))
			visit.pool["pc"]["raid_ranking"] = rank;
		if (const Json* const card = visit.world.getRecord("card_data", getInt(who, "card_id"));
		    card && best.size() < shown) {
			best.push_back(pick(*card, {"face_gra_id", "kira_card", "unit_id"}));
			best.back().update(Json{{"name", who["player_name"]}, {"score", score}});
		}
	}
}

void sendTop(Visit& visit)
{
	furnish(visit);
	merge(visit.reply, visit.world.get("siege", visit.now).value("top", Json::object()));
	sendShows(visit);
	Json own = Json::array(), others = Json::array(), history = Json::array();
	for (const Json& castle : visit.notes["castles"])
		(getText(castle, "pc_id") == getText(visit.pool, "pc.id") ? own : others).push_back(show(visit, castle));
	for (const Json& castle : visit.notes["sieges"])
		history.push_back(showPast(visit, castle));
	visit.reply["raid"] = {{"pc_raid_list", own}, {"guild_raid_list", others}, {"raid_history_list", history}};
	sendBest(visit);
	visit.pool["pc"]["raid_open_count"] = visit.notes["castles"].size();
	goods::sendPlayer(visit);
	sendPoints(visit);
}

void sendRewards(Visit& visit)
{
	const Json world = visit.world.get("siege", visit.now);
	visit.reply.update(pick(world, {"score_rewards", "ranking_reward", "reward_guide_image"}));
	visit.reply.update(pick(world.at("top"), {"current_raid_begin", "current_raid_end"}));
	visit.reply["raid"]["achieve"] = getInt(visit.notes, "siege_points");
}

void sendCastle(Visit& visit, const Json& castle)
{
	visit.reply["raid"] = {{"raidbattle_id", castle["id"]}, {"#raid_detail", show(visit, castle)}};
}

Json& getOpenCastle(Visit& visit, const std::string& id)
{
	Json& castle = getCastle(visit, id);
	if (getInt(castle, "hp") <= 0)
		visit.refuse("この城はもう落ちています。");
	if (castle["limit_time"] <= visit.now)
		visit.refuse("この城の攻城戦は、時間切れで終わりました。");
	return castle;
}

void join(Visit& visit)
{
	sendCastle(visit, getOpenCastle(visit, visit.form.getText("raidbattle_id")));
}

void sendMembers(Visit& visit)
{
	const std::string id = visit.form.getText("raidbattle_id");
	tidy(visit);
	for (const Json& castle : visit.notes["sieges"])
		if (castle["id"] == id)
			return sendCastle(visit, castle);
	sendCastle(visit, getCastle(visit, id));
}

void attack(Visit& visit)
{
	const std::string id = visit.form.getText("raidbattle_id");
	const Json castle = getOpenCastle(visit, id);
	const int cost = hasFought(visit, castle) ? getInt(castle, "raid_boss_data.request_ap") : 0;
	const int points = goods::getAp(visit.pool, visit.now);
	if (points < cost)
		throw Refusal{6, "行動Pが足りません", "行動Pが足りません。"};
	Json unit = castle["raid_boss_unit"], data = castle["raid_boss_data"];
	unit["nowhp"] = castle["hp"];
	battle::begin(visit,
	              {.type = battle::castle,
	               .title = getText(data, "name"),
	               .power = getInt(data, "level"),
	               .more = {{"raidboss_unit", unit},
	                        {"raidboss_data", data},
	                        {"raid_limit_time", castle["limit_time"]},
	                        {"combo_count", castle["combo_count"]},
	                        {"combo_attack_rate", castle["combo_attack_rate"]},
	                        {"number_of_participants", castle["attackers"].size() + !hasFought(visit, castle)}}});
	goods::setAp(visit, points - cost);
	visit.notes["battle"]["castle"] = id;
	visit.notes["battle"]["boon"] = getInt(visit.reply["#battle"], "total_extra_effect_value");
	goods::sendPlayer(visit);
}

/// Rewards whose points he passes go into his present box.
void addPoints(Visit& visit, std::int64_t points)
{
	const int before = getInt(visit.notes, "siege_points");
	visit.notes["siege_points"] = before + points;
	for (const Json& reward : getScoreRewards(visit))
		if (const int needed = getInt(reward, "rank"); needed > before && needed <= before + points) {
			visit.notes["siege_rewards"].push_back(reward);
			for (std::size_t i = 0; i < reward["item"].size(); ++i)
				goods::sendPresent(visit, reward["item_type"][i], reward["item"][i], reward["item_num"][i],
				                   "攻城戦の報酬");
		}
}

void endAttack(Visit& visit)
{
	const Json fought = battle::finish(visit);
	const std::string id = getText(fought, "castle");
	Json& castle = getCastle(visit, id);
	const int damage = std::clamp(visit.form.getInt("damage"), 0, getInt(castle, "hp"));
	const bool isFirstAttack = !hasFought(visit, castle);
	castle["hp"] = getInt(castle, "hp") - damage;
	castle["last"] = getText(visit.pool, "pc.id");
	Json& share = castle["attackers"][getText(visit.pool, "pc.id")];
	share = {{"damage", getInt(share, "damage") + damage}, {"battles", getInt(share, "battles") + 1}};
	addCombo(castle);
	addPoints(visit, getPoints(visit, castle, damage) * (100 + getInt(fought, "boon")) / 100 +
	                     (getInt(castle, "hp") <= 0 ? getInt(castle, "raid_boss_data.point") : 0));
	goods::reward(visit, getInt(fought, "experience") + getInt(castle, "raid_boss_data.level") * 4,
	              getInt(fought, "coins"));
	if (getInt(castle, "hp") <= 0) {
		castle["slay_status"] = slain;
		goods::give(visit, goods::item, 3, 5 + getInt(castle, "raid_boss_data.level"));
	}
	sendCastle(visit, castle);
	visit.reply["raid"]["#raid_detail"]["first_attack_flag"] = isFirstAttack ? 1 : 0;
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
		const int before = getInt(visit.notes, "found");
		const Json castle = findCastle(visit, getText(visit.pool, "pc.id"), before % 5 == 4, before + 1);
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
		if (getText(row, "id") == visit.form.getText("raid_log_id") && getInt(row, "is_thanked") == 0) {
			row["is_thanked"] = 1;
			goods::give(visit, goods::friendship, 0, 10);
		}
	goods::sendPlayer(visit);
}

void setRange(Visit& visit)
{
	Json& castle = getOpenCastle(visit, visit.form.getText("raid_battle_id"));
	castle["relief_fg"] = std::clamp(visit.form.getInt("range"), 0, 2);
	sendCastle(visit, castle);
}

} // namespace

const Handlers siege = {
    {"raid/createraidindex", sendTop},
    {"raid/joinraid", join},
    {"raid/getraiddetail", sendMembers},
    {"raid/rewards", sendRewards},
    {"raid/startraidboss", attack},
    {"raid/endraidboss", endAttack},
    {"raid/retire", retreat},
    {"raid/occercheckraidboss", look},
    {"raid/thankbattlemember", thank},
    {"raid/setdisclosurerange", setRange},
};

} // namespace server::families
