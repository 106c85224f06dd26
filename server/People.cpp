#include "server/People.h"

#include "server/Cards.h"

#include <algorithm>

namespace server::people {

namespace {

/// Rows of people.json are arrays; this gives them their names.
Json findRow(const World& world, const char* table, const std::string& id)
{
	const Json& file = world.getRaw("people");
	const Json* const columns = find(file, std::string(table) + ".columns");
	const Json* const rows = find(file, std::string(table) + ".rows");
	if (!columns || !rows)
		return nullptr;
	for (const Json& row : *rows) {
		if (row.at(0) != id)
			continue;
		Json named = Json::object();
		for (std::size_t i = 0; i < row.size() && i < columns->size(); ++i)
			named[(*columns)[i].get<std::string>()] = row[i];
		return named;
	}
	return nullptr;
}

std::vector<std::string> getIds(const World& world, const char* table)
{
	std::vector<std::string> ids;
	if (const Json* const rows = find(world.getRaw("people"), std::string(table) + ".rows"))
		for (const Json& row : *rows)
			ids.push_back(row.at(0));
	return ids;
}

/// Small differences that stay the same from one visit to the next.
int vary(const std::string& id, int most)
{
	unsigned mixed = 7;
	for (char c : id)
		mixed = mixed * 31 + unsigned(c);
	return int(mixed % unsigned(most));
}

Json makeRow(const Visit& visit, const std::string& id, const std::string& name, int level, const Json& card,
             const std::string& guild)
{
	const Json guildRow = findRow(visit.world, "guilds", guild);
	Json row = visit.world.makeRow("player", {{"player_user_id", id},
	                                          {"player_name", name},
	                                          {"player_level", level},
	                                          {"card", card},
	                                          {"guild_id", guild},
	                                          {"guild_name", guildRow.is_null() ? "" : getText(guildRow, "name")},
	                                          {"chat_tag_name", "tag" + id},
	                                          {"last_update_time", visit.now - 120 - vary(id, 40000)},
	                                          {"season_union_point", 1000 + vary(id, 90000)},
	                                          {"map_point", vary(id, 900)},
	                                          {"deck_total_power", getPower(card) * 5},
	                                          {"atozonae_point", level > 12 ? level * 8 : 0},
	                                          {"endless_max_rank", vary(id, 30)},
	                                          {"endless_max_defeat", vary(id, 400)},
	                                          {"endless_quest_score", vary(id, 200)}});
	for (const auto& [key, from] : {std::pair{"card_id", "card_id"},
	                                {"card_atk", "atk"},
	                                {"card_def", "def"},
	                                {"card_attr", "attribute"},
	                                {"card_lvl", "lvl"},
	                                {"card_rank", "rank"},
	                                {"card_rarity", "rarity"}})
		row[key] = getInt(card, from);
	return row;
}

} // namespace

int getPower(const Json& card)
{
	return int(getInt(card, "hp") * 0.55 + getInt(card, "atk") * 0.5 + getInt(card, "def") * 0.83);
}

Json getRow(const Visit& visit, const std::string& id)
{
	if (id == getText(visit.pool, "pc.id"))
		return getOwnRow(visit);
	const Json person = findRow(visit.world, "people", id);
	if (person.is_null())
		return nullptr;
	const Json card = cards::make(visit.world, 1, getInt(person, "card"), getInt(person, "card_level"), 3);
	Json row = makeRow(visit, id, getText(person, "name"), getInt(person, "level"), card, getText(person, "guild"));
	row["role"] = getInt(person, "role");
	row["free_message"] = getText(person, "message");
	constexpr int comrade = 1, guildMember = 2;
	const Json* const friends = find(visit.notes, "friends");
	if (!getOwnGuild(visit).empty() && getText(person, "guild") == getOwnGuild(visit))
		row["social_status"] = guildMember;
	else if (friends && std::find(friends->begin(), friends->end(), Json(id)) != friends->end())
		row["social_status"] = comrade;
	return row;
}

Json getOwnRow(const Visit& visit)
{
	const Json& pc = visit.pool["pc"];
	const int leader = getInt(pc, "deck." + std::to_string(getInt(pc, "current_deck")) + ".0");
	const Json* const card = find(pc, "cards." + std::to_string(leader));
	Json row = makeRow(visit, getText(pc, "id"), getText(pc, "name"), getInt(pc, "level"),
	                   card ? *card : Json::object(), getOwnGuild(visit));
	row["role"] = getInt(visit.notes, "role");
	row["free_message"] = getText(pc, "free_message");
	row["last_update_time"] = visit.now;
	row["season_union_point"] = getInt(pc, "season_union_point");
	row["map_point"] = getInt(pc, "map_point");
	row["chat_tag_name"] = "tag" + getText(pc, "id");
	return row;
}

std::vector<std::string> getAll(const Visit& visit)
{
	return getIds(visit.world, "people");
}

std::vector<std::string> getGuilds(const Visit& visit)
{
	return getIds(visit.world, "guilds");
}

void sendProfile(Visit& visit, const std::string& id)
{
	const Json row = getRow(visit, id);
	if (row.is_null())
		throw Refusal{2, "確認", "プレイヤーが見つかりません。"};
	const bool isOwn = id == getText(visit.pool, "pc.id");
	Json other = row;
	if (isOwn) {
		for (const char* key : {"deck", "deck_pos", "deck_name", "deck_num_max", "deck_cost_max"})
			other[key] = visit.pool["pc"][key];
		other["#card"] = visit.pool["pc"]["cards"];
		other["direct_point"] = getInt(visit.pool, "pc.direct_point");
	} else {
		// Four more warlords beside the leader.
		Json deck = Json::array(), owned = Json::object();
		const Json& kinds = visit.world.getTable("card_data");
		for (int i = 1; i <= 5; ++i) {
			const std::size_t at =
			    std::size_t(vary(id + std::to_string(i), int(std::max<std::size_t>(kinds.size(), 1))));
			const int kind =
			    i == 1 || kinds.empty() ? getInt(row, "card_id") : std::stoi(std::next(kinds.begin(), long(at)).key());
			Json card = cards::make(visit.world, i, kind % 20000, std::max(1, getInt(row, "card_lvl") - i), 2);
			if (card.is_null())
				continue;
			owned[std::to_string(i)] = std::move(card);
			deck.push_back(i);
		}
		other["deck"] = Json::array({deck});
		other["deck_name"] = Json::array({"主力"});
		other["#card"] = owned;
		other["direct_point"] = getInt(row, "player_level");
	}
	other.erase("card");
	other["pc"] = {{"id", id}, {"name", row["player_name"]}, {"level", row["player_level"]}, {"role", row["role"]}};
	other["area_name"] = {{"name", "関東"}};
	visit.reply["other"] = std::move(other);

	auto season = [&](int salt) {
		return Json{{"prev_ranking_in_all", 1 + vary(id, 5000) + salt},
		            {"prev_battle_count", 40 + salt},
		            {"prev_wins", 25 + salt},
		            {"prev_score", row["season_union_point"]}};
	};
	visit.reply["stats"]["player"] = {{"sokko", season(0)},
	                                  {"tenka", season(9)},
	                                  {"total_battle_count", 300 + vary(id, 500)},
	                                  {"total_wins", 180 + vary(id, 100)},
	                                  {"best_ranking", 1 + vary(id, 900)},
	                                  {"is_current_raid", 1},
	                                  {"raid_ranking", 1 + vary(id, 800)},
	                                  {"raid_total_score", 5000 + vary(id, 90000)},
	                                  {"normal_castle_level", 10 + vary(id, 30)},
	                                  {"rare_castle_level", 5 + vary(id, 20)},
	                                  {"rare_boss_level", vary(id, 10)}};
}

std::string getOwnGuild(const Visit& visit)
{
	return getText(visit.notes, "guild");
}

Json getGuild(const Visit& visit, const std::string& id)
{
	Json guild = findRow(visit.world, "guilds", id);
	if (guild.is_null())
		return nullptr;
	const bool isOwn = id == getOwnGuild(visit);
	if (isOwn)
		merge(guild, visit.notes.value("guild_settings", Json::object()));
	const Json roles = isOwn ? visit.notes.value("roles", Json::object()) : Json::object();
	Json members = Json::array();
	for (const std::string& person : getAll(visit)) {
		Json row = getRow(visit, person);
		const int role = roles.contains(person) ? getInt(roles, person) : getInt(row, "role");
		if ((roles.contains(person) || row["guild_id"] == id) && role >= 0) { // below 0: has left
			row["role"] = role;
			members.push_back(std::move(row));
		}
	}
	if (isOwn)
		members.push_back(getOwnRow(visit));
	Json leader = Json::object();
	for (const Json& member : members)
		if (getInt(member, "role") == 2)
			leader = member;
	const int number = vary(id, 90);
	guild.update(visit.world.makeRow("guild", {{"member_num", members.size()},
	                                           {"member_list", members},
	                                           {"leader_id", getText(leader, "player_user_id")},
	                                           {"leader_name", getText(leader, "player_name")},
	                                           {"leader_profile", leader},
	                                           {"my_role", isOwn ? getInt(visit.notes, "role") : 0},
	                                           {"union_rank", 1 + number},
	                                           {"ranking", 1 + number},
	                                           {"group_number", 1 + number % 12},
	                                           {"map_point", 1200 + number * 30},
	                                           {"win", 12 + number % 9},
	                                           {"lose", 5 + number % 7},
	                                           {"battle_num", 17 + number % 16},
	                                           {"point", 250000 + number * 1000}}));
	if (isOwn) {
		const Json texts = visit.world.get("people", visit.now);
		guild["log_list"] = texts.value("log_list", Json::array());
		guild["log_details"] = texts.value("log_details", Json::array());
	}
	return guild;
}

void sendOwnGuild(Visit& visit)
{
	Json guild = getGuild(visit, getOwnGuild(visit));
	Json& pc = visit.pool["pc"];
	pc["guild_id"] = guild.is_null() ? "" : getOwnGuild(visit);
	pc["power_ranking_in_guild"] = 3;
	if (guild.is_null())
		visit.pool.erase("guild");
	else
		visit.pool["guild"] = std::move(guild);
	visit.send("guild");
	visit.send("pc.guild_id");
	visit.send("pc.power_ranking_in_guild");
}

} // namespace server::people
