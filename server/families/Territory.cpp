/*
 * Shows how far the castles of a guild's map are filled with points, lets the player spend his own
 * on one of them, and pays for areas that are completed. The handlers listed at the end are the
 * entry points, and unless they refuse they answer with the whole map through sendMap. The points
 * lie in a table indexed by area and castle, which is made from the data file when it is first
 * needed and then kept in the player's pool. An occupation changes this table, the player's points
 * and his note of what he gave there together, and the contribution list relies on table and note
 * agreeing.
 */
#include "server/Families.h"
#include "server/Goods.h"
#include "server/People.h"

#include "engine/base/Strings.h"

#include <algorithm>

namespace server::families {

namespace {

// Areas are numbered from 1 up to this. makeTable lays out one row for each, and governing this
// many completes a map.
constexpr int areas = 12;
constexpr const char* lastOccupation[] = {"last_occupy_map_number", "last_occupy_area_id", "last_occupy_castle_id"};

const Json& getData(const Visit& visit)
{
	return visit.world.getRaw("territory");
}

// --- points

/// A castle's place in a table of points: by area, then castle; element 0 of each is unused.
Json& getUsed(Json& table, const Json& master)
{
	return table[std::size_t(getInt(master, "area_id"))][std::size_t(getInt(master, "castle_id"))];
}

/// From the data file's short form: the castles' points by area.
Json makeTable(const Visit& visit, const Json& given)
{
	// Element 0 is a filler, so that ids counted from 1 can be used as indices. A row starts with
	// that one element and grows when a castle is assigned through getUsed, since operator[] on a
	// mutable Json array extends it.
	Json table = Json::array({Json::array()});
	for (int area = 1; area <= areas; ++area)
		table.push_back(Json::array({0}));
	for (const Json& master : visit.world.getTable("map_data")) {
		// The short form keys its lists by the area's id as text and starts them with castle 1,
		// hence castle - 1 below. With {"3": [50, 20]}, castle 2 of area 3 gets 20, or its own
		// "point" if that is lower. Castle 3 lies past the end of the list and gets 0, as do
		// castles in areas that the form leaves out.
		const Json points = given.value(std::to_string(getInt(master, "area_id")), Json::array());
		const std::size_t castle = std::size_t(getInt(master, "castle_id"));
		getUsed(table, master) = castle <= points.size() ? std::min(points[castle - 1], master["point"]) : Json(0);
	}
	return table;
}

bool isGoverned(const Visit& visit, Json& table, int area)
{
	// Castles of other areas pass at once, so a single castle of this area that is short of its
	// "point" decides. An area without a castle in map_data would count as governed.
	return std::ranges::all_of(visit.world.getTable("map_data"), [&](const Json& master) {
		return getInt(master, "area_id") != area || getUsed(table, master) >= master["point"];
	});
}

int countGoverned(const Visit& visit, Json& table)
{
	int count = 0;
	for (int area = 1; area <= areas; ++area)
		count += isGoverned(visit, table, area);
	return count;
}

/// The castle that the request names.
const Json& getCastle(const Visit& visit)
{
	for (const Json& master : visit.world.getTable("map_data"))
		if (master["area_id"] == visit.form.getInt("area_id") && master["castle_id"] == visit.form.getInt("castle_id"))
			return master;
	visit.refuse("その城はありません。");
}

// --- the map

/// What a sample guild governs before the player joins it. Nothing is governed by one that he founds.
Json getStart(const Visit& visit, const std::string& guild)
{
	const Json& data = getData(visit);
	if (!people::isSample(visit, guild))
		return makeTable(visit, Json::object());
	// One layout is for the guild that the data file names, the other is shared by the remaining
	// sample guilds.
	return makeTable(visit, data[guild == getText(data, "guild") ? "used" : "others_used"]);
}

/// That of the player's guild.
Json& getMap(Visit& visit)
{
	Json& map = reach(visit.pool, "map");
	// A missing table marks a map that has not been started. The row is filled from the data file
	// first and what the pool already holds is merged in last, so that kept values win over the
	// defaults.
	if (!map.contains("castle_used_point")) {
		const Json& data = getData(visit);
		const std::string guild = people::getOwnGuild(visit);
		Json start = visit.world.makeRow("map", {{"castle_used_point", getStart(visit, guild)}});
		if (guild == getText(data, "guild"))
			start.update({{"last_occupy_area_id", getInt(data, "last.area")},
			              {"last_occupy_castle_id", getInt(data, "last.castle")},
			              {"last_occupy_dialog_text", getText(data, "last.text")}});
		merge(start, map.is_object() ? map : Json::object());
		map = std::move(start);
	}
	return map;
}

/// Of any guild; one that the player has left keeps what he has done there.
Json getTable(Visit& visit, const std::string& guild)
{
	// The table is handed out as a copy, so changes to it do not reach the pool. occupy therefore
	// goes through getMap.
	if (guild == people::getOwnGuild(visit))
		return getMap(visit)["castle_used_point"];
	const Json* const left = find(visit.notes, "left." + guild + ".map.castle_used_point");
	return left ? *left : getStart(visit, guild);
}

/// Shares points among a guild's members, the first of whom has given most.
Json share(const Visit& visit, const std::string& guildID, int points, std::size_t most)
{
	const Json guild = people::getGuild(visit, guildID);
	const Json members = guild.is_null() ? Json::array() : guild["member_list"];
	// The weights fall from count to 1, and parts is their sum. For 100 points and three members
	// parts is 6, so the first gets 300 / 6 = 50, the second 200 / 6 = 33 and the last the 17 that
	// are left, which keeps the sum exact in spite of the rounding.
	const int count = int(std::min(members.size(), most)), parts = count * (count + 1) / 2;
	Json rows = Json::array();
	for (int i = 0, left = points; i < count && points > 0; ++i) {
		const Json& member = members[std::size_t(i)];
		const int given = i + 1 < count ? points * (count - i) / parts : left;
		left -= given;
		rows.push_back({{"rank", i + 1},
		                {"name", member["player_name"]},
		                {"player_name", member["player_name"]},
		                {"card_id", member["card_id"]},
		                {"map_used_point", given}});
	}
	return rows;
}

void sendRewardLists(Visit& visit, Json& table)
{
	// The lists go into the reply alone. The entries are copied from the data file before they are
	// marked, so the marks stay out of it.
	Json& map = visit.reply["map"];
	const int governed = countGoverned(visit, table);
	for (Json entry : getData(visit)["count_rewards"]) {
		entry.update({{"title", engine::format("%d地域を統治", getInt(entry, "areas"))},
		              {"is_obtained", int(governed >= getInt(entry, "areas"))}});
		map["conquer_count_rewards"].push_back(entry);
	}
	// The rewards have to stand in the order of the areas, starting with area 1: the third entry
	// is marked by whether area 3 is governed. completeArea picks its reward by the same order.
	int area = 0;
	for (Json entry : getData(visit)["area_rewards"]) {
		entry.update(
		    {{"title", getText(entry, "name") + "地域を統治"}, {"is_obtained", int(isGoverned(visit, table, ++area))}});
		map["conquer_area_rewards"].push_back(entry);
	}
}

void sendMap(Visit& visit)
{
	// emplace adds a key only where it is missing, so a handler has to put its news into the reply
	// before it calls this.
	Json& map = getMap(visit);
	// Nothing is news, unless the request says otherwise.
	for (const char* flag : {"is_map_reload", "is_map_complete"})
		visit.reply.emplace(flag, 0);
	for (const char* text :
	     {"already_occupy_dialog_text", "map_area_reward_dialog_text", "map_count_reward_dialog_text"})
		visit.reply.emplace(text, "");

	// One for each map that is complete.
	int allPoints = 0;
	for (const Json& master : visit.world.getTable("map_data"))
		allPoints += getInt(master, "point");
	Json info = getData(visit)["complete"];
	info["complete_members"] = share(visit, people::getOwnGuild(visit), allPoints, 20);
	// The round brackets matter: they make an array of that many copies of info, three for map
	// number 3, where braces would make a list of the two values.
	visit.reply["map_complete_info"] = Json(std::size_t(getInt(map, "current_map_number")), info);

	visit.send("map");
	sendRewardLists(visit, map["castle_used_point"]);
	goods::sendPlayer(visit);
}

void sendOther(Visit& visit)
{
	sendMap(visit);
	visit.reply["#other_map"] =
	    visit.world.makeRow("map", {{"castle_used_point", getTable(visit, visit.form.getText("guild_id"))},
	                                {"can_occupy", 0},
	                                {"current_map_number", 1}});
}

void listContributions(Visit& visit)
{
	const bool isOther = visit.form.has("guild_id");
	const std::string guild = isOther ? visit.form.getText("guild_id") : people::getOwnGuild(visit);
	Json table = getTable(visit, guild);
	const Json& castle = getCastle(visit);
	// What the player gave himself is taken out before the rest is shared, and gets a row of its
	// own at the end. If a castle holds 80 and he gave 30, three members share 50 as 25, 16 and 9,
	// and his 30 follow.
	const int own = isOther ? 0 : getInt(visit.notes, engine::format("territory.%d", getInt(castle, "ID")));
	Json members = share(visit, guild, getUsed(table, castle).get<int>() - own, 3);
	if (own > 0)
		members.push_back({{"name", getText(visit.pool, "pc.name")}, {"map_used_point", own}});
	visit.reply[isOther ? "#other_contribution_list" : "#contribution_list"] = {{"member_used_point", members}};
	if (!isOther)
		visit.reply["select_consume_list"] = {
		    {{"value", "10"}}, {{"value", "50"}}, {{"value", "100"}}, {{"value", "全て"}}};
	sendMap(visit);
}

// --- occupations

/// Sends the present, and answers the words for it.
std::string pay(Visit& visit, const Json& reward, const std::string& reason)
{
	const int kind = reward["item_type"][0], id = reward["item"][0], amount = reward["item_num"][0];
	goods::sendPresent(visit, kind, id, amount, reason + "の報酬");
	// The text carries a backslash and an n as two characters, not a line break.
	return engine::format("%sの報酬\\n%s\\nが届きました。", reason.c_str(),
	                      goods::describe(visit.world, kind, id, amount).c_str());
}

void completeArea(Visit& visit, Json& map, int area)
{
	const Json& reward = getData(visit)["area_rewards"][std::size_t(area - 1)];
	visit.reply["map_area_reward_dialog_text"] = pay(visit, reward, getText(reward, "name") + "地域統治");
	const int governed = countGoverned(visit, map["castle_used_point"]);
	// An occupation fills one castle and so completes one area at most. The count therefore rises
	// by one, and comparing for equality pays an entry when its number is reached and not again
	// for the areas after it.
	for (const Json& entry : getData(visit)["count_rewards"])
		if (entry["areas"] == governed)
			visit.reply["map_count_reward_dialog_text"] = pay(visit, entry, engine::format("%d地域統治", governed));
	if (governed < areas)
		return;

	// The last map that is open stays as it is.
	visit.reply["is_map_complete"] = 1;
	map["current_map_number"] = getInt(map, "current_map_number") + 1;
	// With a limit of 5, completing map 5 sets the number to 6 and leaves the table full, so
	// occupy finds nothing missing in any castle. Below the limit the table starts again at zero,
	// and the notes of what the player gave must go with it, or listContributions would subtract
	// old gifts from empty castles.
	if (map["current_map_number"] <= map["limit_map_number"]) {
		map["castle_used_point"] = makeTable(visit, Json::object());
		visit.notes.erase("territory");
	}
}

/// The player has seen the last occupation.
void finishWatching(Visit& visit)
{
	const Json& map = getMap(visit);
	for (const char* key : lastOccupation)
		visit.pool["pc"][key] = map[key];
	sendMap(visit);
}

void occupy(Visit& visit)
{
	const Json& castle = getCastle(visit);
	Json& map = getMap(visit);
	Json& used = getUsed(map["castle_used_point"], castle);
	const int missing = getInt(castle, "point") - used.get<int>(), own = getInt(visit.pool, "pc.map_point");
	if (missing <= 0) {
		visit.reply.update({{"already_occupy_dialog_title", "統治済み"},
		                    {"already_occupy_dialog_text", "この城はすでに統治されています。"}});
		return sendMap(visit);
	}
	// The smallest of the three counts: asking for 100 where 30 are missing and 50 are owned
	// spends 30, and with only 20 owned it spends 20 and leaves the castle open. Zero or a
	// negative number is refused before anything has changed.
	const int spent = std::min({visit.form.getInt("use_map_point"), missing, own});
	if (spent <= 0)
		visit.refuse("統治ポイントが足りません。");

	// This writes straight into the pool's table. The reference must not be used after
	// completeArea, which may replace the whole table.
	used = used.get<int>() + spent;
	visit.pool["pc"]["map_point"] = own - spent;
	const std::string given = engine::format("territory.%d", getInt(castle, "ID"));
	const int givenByNow = getInt(visit.notes, given) + spent;
	reach(visit.notes, given) = givenByNow;
	visit.reply.update({{"used_point", spent}, {"view_map_point", used}, {"is_occupied", int(spent == missing)}});
	if (spent < missing)
		return sendMap(visit);

	// This has to come before completeArea, which may raise the map's number: the castle belongs
	// to the map on which it was taken.
	map.update({{"last_occupy_map_number", map["current_map_number"]},
	            {"last_occupy_area_id", castle["area_id"]},
	            {"last_occupy_castle_id", castle["castle_id"]},
	            {"last_occupy_dialog_text", getText(castle, "castle_name") + "を統治しました！"}});
	if (const int area = getInt(castle, "area_id"); isGoverned(visit, map["castle_used_point"], area))
		completeArea(visit, map, area);
	finishWatching(visit);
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
