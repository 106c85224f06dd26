#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>

namespace server::families {

namespace {

constexpr int areas = 12, mostCastles = 15;

const Json* findMaster(const Visit& visit, int area, int castle)
{
	for (const Json& row : visit.world.getTable("map_data"))
		if (getInt(row, "area_id") == area && getInt(row, "castle_id") == castle)
			return &row;
	return nullptr;
}

/// "castle_used_point" by area, then castle; element 0 of each is unused.
Json makeUsedPoints(const Visit& visit, int percent)
{
	Json used = Json::array();
	for (int area = 0; area <= areas; ++area)
		used.push_back(std::vector<int>(mostCastles + 1, 0));
	for (const Json& row : visit.world.getTable("map_data"))
		used[std::size_t(getInt(row, "area_id"))][std::size_t(getInt(row, "castle_id"))] =
		    getInt(row, "point") * percent / 100;
	return used;
}

Json& getMap(Visit& visit)
{
	Json& map = reach(visit.pool, "map");
	if (!map.is_object() || !map.contains("castle_used_point")) {
		map = visit.world.makeRow("map", {{"castle_used_point", makeUsedPoints(visit, 0)}});
		merge(map, visit.world.getRaw("territory").value("map", Json::object()));
	}
	return map;
}

Json getContributors(const Visit& visit)
{
	const Json own = people::getOwnRow(visit);
	Json rows = Json::array();
	for (const std::string& id : people::getAll(visit)) {
		const Json row = people::getRow(visit, id);
		if (!getText(own, "guild_id").empty() && row["guild_id"] == own["guild_id"] && rows.size() < 4)
			rows.push_back({{"rank", rows.size() + 1},
			                {"name", row["player_name"]},
			                {"player_name", row["player_name"]},
			                {"card_id", row["card_id"]},
			                {"map_used_point", 400 - 80 * int(rows.size())}});
	}
	return rows;
}

void sendMap(Visit& visit)
{
	getMap(visit);
	// Nothing is news, unless the request says otherwise.
	for (const char* flag : {"is_map_reload", "is_map_complete"})
		if (!visit.reply.contains(flag))
			visit.reply[flag] = 0;
	for (const char* text :
	     {"already_occupy_dialog_text", "map_area_reward_dialog_text", "map_count_reward_dialog_text"})
		if (!visit.reply.contains(text))
			visit.reply[text] = "";
	// One for each map that is complete.
	const int complete = getInt(visit.pool, "map.current_map_number");
	Json& infos = visit.reply["map_complete_info"] = Json::array();
	for (int i = 0; i < complete; ++i)
		infos.push_back({{"new_reward_card_id", 301},
		                 {"new_reward_card_scale", 100},
		                 {"new_reward_dialog_text", "新たな地図が開かれた。\\n次の天下へ進もう。"},
		                 {"complete_members", getContributors(visit)}});
	visit.send("map");
	goods::sendPlayer(visit);
}

void sendOther(Visit& visit)
{
	Json map = getMap(visit);
	map["castle_used_point"] = makeUsedPoints(visit, 40);
	map["can_occupy"] = 0;
	sendMap(visit);
	visit.reply["#other_map"] = std::move(map);
}

void listContributions(Visit& visit)
{
	const bool isOther = visit.form.has("guild_id");
	visit.reply[isOther ? "other_contribution_list" : "contribution_list"] = {
	    {"dialog_before_text", ""},
	    {"dialog_text", ""},
	    {"dialog_after_text", ""},
	    {"other_used_point", 0},
	    {"member_used_point", getContributors(visit)}};
	if (!isOther)
		visit.reply["select_consume_list"] = {
		    {{"value", "10"}}, {{"value", "50"}}, {{"value", "100"}}, {{"value", "全て"}}};
	sendMap(visit);
}

void occupy(Visit& visit)
{
	const int area = visit.form.getInt("area_id"), castle = visit.form.getInt("castle_id");
	const Json* const master = findMaster(visit, area, castle);
	if (!master)
		visit.refuse("その城はありません。");
	Json& map = getMap(visit);
	Json& used = map["castle_used_point"][std::size_t(area)][std::size_t(castle)];
	const int missing = getInt(*master, "point") - used.get<int>();
	const int spent =
	    std::clamp(visit.form.getInt("use_map_point"), 0, std::min(missing, getInt(visit.pool, "pc.map_point")));
	if (missing <= 0)
		visit.reply.update({{"already_occupy_dialog_title", "占領済み"},
		                    {"already_occupy_dialog_text", "この城はすでに占領されています。"}});
	else if (spent == 0)
		visit.refuse("統治Pが足りません。");
	used = used.get<int>() + spent;
	visit.pool["pc"]["map_point"] = getInt(visit.pool, "pc.map_point") - spent;
	visit.reply["used_point"] = spent;
	visit.reply["view_map_point"] = used;
	const bool isOccupied = missing > 0 && spent == missing;
	visit.reply["is_occupied"] = isOccupied ? 1 : 0;
	if (isOccupied) {
		visit.reply["map_area_reward_dialog_text"] = "銭 5,000枚を獲得しました。";
		goods::give(visit, goods::coin, 0, 5000);
		map["last_occupy_map_number"] = map["current_map_number"];
		map["last_occupy_area_id"] = area;
		map["last_occupy_castle_id"] = castle;
		map["last_occupy_dialog_text"] = getText(*master, "castle_name") + "を占領しました！";
		if (map["castle_used_point"] == makeUsedPoints(visit, 100)) {
			visit.reply["is_map_complete"] = 1;
			map["current_map_number"] = getInt(map, "current_map_number") + 1;
			map["castle_used_point"] = makeUsedPoints(visit, 0);
		}
	}
	sendMap(visit);
}

/// The player has seen the last occupation.
void finishWatching(Visit& visit)
{
	const Json map = getMap(visit);
	for (const char* key : {"last_occupy_map_number", "last_occupy_area_id", "last_occupy_castle_id"})
		visit.pool["pc"][key] = map[key];
	sendMap(visit);
}

} // namespace

const Handlers territory = {
    {"map/index", sendMap},
    {"map/other", sendOther},
    {"map/occupy", occupy},
    {"map/getcontributionlist", listContributions},
    {"map/getothercontributionlist", listContributions},
    {"map/finishwatching", finishWatching},
};

} // namespace server::families
