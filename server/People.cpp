#include "server/People.h"

#include "server/Cards.h"
#include "server/League.h"
#include "server/Rankings.h"
#include "server/Results.h"

#include <algorithm>
#include <array>
#include <span>

namespace server::people {

namespace {

const Json& getRows(const World& world, const std::string& table)
{
	static const Json none = Json::array();
	const Json* const rows = find(world.getRaw("people"), table + ".rows");
	return rows ? *rows : none;
}

/// Rows of people.json are arrays; this gives them their names.
Json nameRow(const World& world, const char* table, const Json& row)
{
	const Json& columns = world.getRaw("people").at(table).at("columns");
	Json named = Json::object();
	for (std::size_t i = 0; i < row.size() && i < columns.size(); ++i)
		named[columns[i].get<std::string>()] = row[i];
	return named;
}

constexpr std::array personTables = {"people", "strangers"}, guildTables = {"guilds", "far_guilds"};

Json findRow(const World& world, std::span<const char* const> tables, const std::string& id)
{
	for (const char* table : tables)
		for (const Json& row : getRows(world, table))
			if (row.at(0).get_ref<const std::string&>() == id)
				return nameRow(world, table, row);
	return nullptr;
}

std::vector<std::string> getIds(const World& world, const char* table)
{
	std::vector<std::string> ids;
	for (const Json& row : getRows(world, table))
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

int getLuck(const std::string& id)
{
	return scatter(id, 900);
}

/// In the war, whose season is a week.
int getWarPoints(const Visit& visit, const std::string& id, int level, int weeksAgo = 0)
{
	const int points = level < beginnersBelow ? 0 : level * 1200 + scatter(id, 30000);
	return getSeasonScore(visit, calendar::getWeek(visit.now), weeksAgo, points, getLuck(id));
}

int getEndlessScore(const Visit& visit, const std::string& id, int level, int weeksAgo = 0)
{
	return getSeasonScore(visit, calendar::getWeek(visit.now), weeksAgo, level * 3 + scatter(id, 90), getLuck(id));
}

bool isKept(const Visit& visit, const char* list, const std::string& id)
{
	const Json* const kept = find(visit.notes, list);
	return kept && std::find(kept->begin(), kept->end(), Json(id)) != kept->end();
}

/// What a guild's officers have set: a sample's, or those of a guild that the player founds.
Json findGuild(const Visit& visit, const std::string& id)
{
	const bool isOwn = !id.empty() && id == getOwnGuild(visit);
	Json guild = findRow(visit.world, guildTables, id);
	if (guild.is_null() && (isOwn || id == guildToFound)) {
		guild = visit.world.getRaw("people").value("new_guild", Json::object());
		guild["id"] = guild["search_id"] = id;
		guild["name"] = getText(visit.pool, "pc.name") + "ギルド";
	}
	if (const Json* const settings = find(visit.notes, (isOwn ? "" : "left." + id + ".") + "guild_settings");
	    settings && settings->is_object())
		merge(guild, *settings);
	return guild;
}

/// Guild and role. The player's guild has changed them for some, and so have those that he has left: below 0 is one who
/// was expelled.
std::pair<std::string, int> getPost(const Visit& visit, const Json& person)
{
	const std::string path = "roles." + getText(person, "id");
	const auto change = [](const std::string& guild, int role) {
		return std::pair(role < 0 ? "" : guild, std::max(role, 0));
	};
	if (find(visit.notes, path))
		return change(getOwnGuild(visit), getInt(visit.notes, path));
	if (const Json* const guilds = find(visit.notes, "left"))
		for (const auto& [guild, left] : guilds->items())
			if (find(left, path))
				return change(guild, getInt(left, path));
	return {getText(person, "guild"), getInt(person, "role")};
}

/// A sample player's cards by index: his leader, and four more warlords, each a level below the one before.
Json makeDeck(const World& world, const std::string& id, const Json& leader)
{
	constexpr int size = 5, skillLevel = 2, evolvedAbove = 20000;
	Json deck = {{"1", leader}};
	std::vector<int> kinds;
	for (const Json& kind : world.getTable("card_data"))
		if (getInt(kind, "card_type") == 0)
			kinds.push_back(getInt(kind, "ID"));
	for (int i = 2; i <= size && !kinds.empty(); ++i) {
		const int kind = kinds[std::size_t(vary(id + std::to_string(i), int(kinds.size())))];
		if (Json card = cards::make(world, i, kind % evolvedAbove, getInt(leader, "lvl") + 1 - i, skillLevel);
		    !card.is_null())
			deck[std::to_string(i)] = std::move(card);
	}
	return deck;
}

int getTotalPower(const World& world, const Json& deck)
{
	int power = 0;
	for (const Json& card : deck)
		power += cards::getPower(world, card);
	return power;
}

/// By how many percent a deck's boons raise its points in the war.
int getWarBoon(const Visit& visit, const Json& deck)
{
	constexpr int might = 1; // an "extra_effect_type"
	int percent = 0;
	for (const Json& card : deck)
		if (const Json* const kind = visit.world.getRecord("card_data", getInt(card, "card_id"));
		    kind && getInt(*kind, "extra_effect_type") == might)
			percent += getInt(*kind, "extra_effect_value");
	return percent;
}

/// The player has chosen his own.
std::string getHome(const Visit& visit, const std::string& id)
{
	static constexpr const char* homes[] = {"関東", "奥州", "北陸", "東海", "近畿", "四国", "九州"};
	const std::string chosen = id == getText(visit.pool, "pc.id") ? getText(visit.pool, "pc.area_name.name") : "";
	return chosen.empty() ? homes[scatter(id, int(std::size(homes)))] : chosen;
}

Json makeRow(const Visit& visit, const std::string& id, const std::string& name, int level, const Json& card,
             const std::string& guild)
{
	constexpr int playsEvery = 40000; // seconds, each at his own times
	const std::int64_t sincePlay = 120 + (visit.now + scatter(id, playsEvery)) % playsEvery;
	const Json guildRow = findGuild(visit, guild);
	Json row = visit.world.makeRow("player", {{"player_user_id", id},
	                                          {"player_name", name},
	                                          {"player_level", level},
	                                          {"card", card},
	                                          {"guild_id", guild},
	                                          {"guild_name", guildRow.is_null() ? "" : getText(guildRow, "name")},
	                                          {"chat_tag_name", "tag" + id},
	                                          {"last_update_time", visit.now - sincePlay},
	                                          {"season_union_point", getWarPoints(visit, id, level)},
	                                          {"deck_gvg_extra_effect", vary(id, 7) * 5},
	                                          {"map_point", getLuck(id)},
	                                          {"atozonae_point", level / 2},
	                                          {"endless_quest_score", getEndlessScore(visit, id, level)}});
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

int scatter(const std::string& id, int most)
{
	return int((unsigned(vary(id, 1 << 20)) * 2654435761u >> 8) % unsigned(most));
}

int getPower(const Json& card)
{
	return int(getInt(card, "hp") * 0.55 + getInt(card, "atk") * 0.5 + getInt(card, "def") * 0.83);
}

Json getRow(const Visit& visit, const std::string& id)
{
	if (id == getText(visit.pool, "pc.id"))
		return getOwnRow(visit);
	const Json person = findRow(visit.world, personTables, id);
	if (person.is_null())
		return nullptr;
	const Json card = cards::make(visit.world, 1, getInt(person, "card"), getInt(person, "card_level"), 3);
	const auto [guild, role] = getPost(visit, person);
	const int level = getInt(person, "level");
	Json row = makeRow(visit, id, getText(person, "name"), level, card, guild);
	row["deck_total_power"] = getTotalPower(visit.world, makeDeck(visit.world, id, card));
	row["role"] = role;
	row["is_vanguard"] = role > 0 ? 1 : 0;
	row["rookie"] = level < beginnersBelow ? 30 - level : -1;
	row["free_message"] = getText(person, "message");
	row["is_scouting"] = isKept(visit, "scouted", id) ? 1 : 0;
	if (!guild.empty() && guild == getOwnGuild(visit))
		row["social_status"] = guildMember;
	else if (isKept(visit, "friends", id))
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
	row["deck_total_power"] = getTotalPower(visit.world, getOwnDeck(visit, getInt(pc, "current_deck")));
	row["role"] = getInt(visit.notes, "role");
	row["free_message"] = getText(pc, "free_message");
	row["rookie"] = getInt(pc, "rookie");
	row["last_update_time"] = visit.now;
	row["season_union_point"] = getInt(pc, "season_union_point");
	row["map_point"] = getInt(pc, "map_point");
	row["endless_quest_score"] = getInt(visit.notes, "endless.defeats");
	row["deck_gvg_extra_effect"] = getWarBoon(visit, getOwnDeck(visit, getInt(pc, "current_deck")));
	row["chat_tag_name"] = "tag" + getText(pc, "id");
	return row;
}

Json getDeck(const Visit& visit, const Json& row)
{
	Json deck = Json::array();
	for (Json& card : makeDeck(visit.world, getText(row, "player_user_id"), row["card"]))
		deck.push_back(std::move(card));
	return deck;
}

Json getOwnDeck(const Visit& visit, int number)
{
	Json deck = Json::array();
	if (const Json* const indices = find(visit.pool, "pc.deck." + std::to_string(number)))
		for (const Json& index : *indices)
			if (const Json* const card = find(visit.pool, "pc.cards." + index.dump()))
				deck.push_back(*card);
	return deck;
}

int getRearGuardPoints(const Visit& visit)
{
	constexpr int budgetForFreeCost = 10, powerUnit = 10000;
	struct Spare {
		int power, cost;
	};
	const Json deck = getOwnDeck(visit, getInt(visit.pool, "pc.current_deck"));
	int budget = budgetForFreeCost * getInt(visit.pool, "pc.deck_cost_max");
	std::vector<Spare> spares;
	for (const Json& card : visit.pool["pc"]["cards"]) {
		const Json* const kind = visit.world.getRecord("card_data", getInt(card, "card_id"));
		if (!kind || getInt(*kind, "card_type") != 0)
			continue;
		if (std::find(deck.begin(), deck.end(), card) != deck.end())
			budget -= budgetForFreeCost * getInt(*kind, "cost");
		else
			spares.push_back({cards::getPower(visit.world, card), getInt(*kind, "cost")});
	}
	std::ranges::sort(spares, std::greater(),
	                  [](Spare spare) { return double(spare.power) / std::max(spare.cost, 1); });
	int power = 0;
	for (const Spare spare : spares)
		if (spare.cost <= budget) {
			budget -= spare.cost;
			power += spare.power;
		}
	return power * getInt(visit.pool, "atozonae_factor") / powerUnit;
}

std::vector<std::string> getAll(const Visit& visit)
{
	return getIds(visit.world, "people");
}

int getSeasonScore(const Visit& visit, const calendar::Period& season, int seasonsAgo, int points, int luck)
{
	constexpr int worst = 70, spread = 60, step = 37; // percent
	constexpr std::int64_t hour = 3600;
	const int form = worst + (luck + (season.number - seasonsAgo) * step) % spread;
	const std::int64_t hours = (season.end - season.begin) / hour + 1,
	                   begun = seasonsAgo > 0 ? hours : (visit.now - season.begin) / hour + 1;
	return int(points * form * begun / (100 * hours));
}

std::vector<Person> getEverybody(const Visit& visit, int weeksAgo)
{
	std::vector<Person> all;
	for (const char* table : personTables)
		for (const Json& row : getRows(visit.world, table)) {
			const Json person = nameRow(visit.world, table, row);
			const std::string id = getText(person, "id");
			const int level = getInt(person, "level");
			const auto [guild, role] = getPost(visit, person);
			all.push_back({id, getText(person, "name"), guild, level, getInt(person, "card"),
			               getInt(person, "card_level"), role, getWarPoints(visit, id, level, weeksAgo),
			               getEndlessScore(visit, id, level, weeksAgo), getLuck(id)});
		}
	const Json own = getOwnRow(visit);
	all.push_back({getText(own, "player_user_id"), getText(own, "player_name"), getOwnGuild(visit),
	               getInt(own, "player_level"), getInt(own, "card_id"), getInt(own, "card_lvl"), getInt(own, "role"),
	               getInt(own, "season_union_point"), getInt(visit.notes, "endless.defeats"), 0});
	return all;
}

std::vector<std::string> getGuilds(const Visit& visit)
{
	return getIds(visit.world, "guilds");
}

std::vector<std::string> getAllGuilds(const Visit& visit)
{
	std::vector<std::string> ids;
	for (const char* table : guildTables)
		std::ranges::copy(getIds(visit.world, table), std::back_inserter(ids));
	if (const std::string own = getOwnGuild(visit); !own.empty() && !isSample(visit, own))
		ids.push_back(own);
	return ids;
}

Json getResults(const Visit& visit, const std::string& guild)
{
	const Json& results = visit.world.getRaw("people").at("results");
	return isSample(visit, guild) ? results.value(guild, results["others"]) : Json::object();
}

Json getAwards(const Visit& visit, const std::string& guild)
{
	int below = 0, first = 0, second = 0, third = 0;
	for (const Json& counts : getResults(visit, guild).value("sokko_awards", Json::object())) {
		below += counts.at(0).get<int>();
		first += counts.at(1).get<int>();
		second += counts.at(2).get<int>();
		third += counts.at(3).get<int>();
	}
	return {first, second, third, below};
}

bool isSample(const Visit& visit, const std::string& guild)
{
	return !findRow(visit.world, guildTables, guild).is_null();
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
		other["atozonae_point"] = getRearGuardPoints(visit);
	} else {
		const Json owned = makeDeck(visit.world, id, row["card"]);
		Json deck = Json::array();
		for (const Json& card : owned)
			deck.push_back(card["id"]);
		other["deck"] = Json::array({deck});
		other["deck_name"] = Json::array({"主力"});
		other["#card"] = owned;
		other["direct_point"] = getInt(row, "player_level");
	}
	other.erase("card");
	other["last_login_time"] = row["last_update_time"];
	other["pc"] = {{"id", id}, {"name", row["player_name"]}, {"level", row["player_level"]}, {"role", row["role"]}};
	other["area_name"] = {{"name", getHome(visit, id)}};
	visit.reply["other"] = std::move(other);

	results::send(visit, id, row);
}

std::string getOwnGuild(const Visit& visit)
{
	return getText(visit.notes, "guild");
}

Json getGuildHead(const Visit& visit, const std::string& id)
{
	static constexpr std::array classNames = {"B", "A", "S", "SS"};
	constexpr int homeRegion = 4, otherRegion = 7;
	Json guild = findGuild(visit, id);
	if (guild.is_null())
		return nullptr;
	guild["level_display_name"] = classNames[std::size_t(std::clamp(getInt(guild, "level"), 1, 4) - 1)];
	guild["group_number"] = vary(id, 3) == 2 ? otherRegion : homeRegion;
	return guild;
}

Json getGuild(const Visit& visit, const std::string& id)
{
	Json guild = getGuildHead(visit, id);
	if (guild.is_null())
		return nullptr;
	const bool isOwn = id == getOwnGuild(visit);
	Json members = Json::array();
	for (const Person& person : getEverybody(visit))
		if (person.guild == id)
			members.push_back(getRow(visit, person.id));
	if (!isOwn && id == guildToFound)
		members.push_back(getOwnRow(visit));
	// Where the sample player has led, the next in rank does for all others.
	const auto isLower = [](const Json& a, const Json& b) { return getInt(a, "role") < getInt(b, "role"); };
	Json leader = Json::object();
	if (const auto highest = std::max_element(members.begin(), members.end(), isLower); highest != members.end()) {
		(*highest)["role"] = 2;
		leader = *highest;
	}
	const league::Record record = league::getRecord(visit, id);
	const rankings::Place war = rankings::getWarPlace(visit, id);
	guild.update(visit.world.makeRow("guild", {{"member_num", members.size()},
	                                           {"member_list", members},
	                                           {"leader_id", getText(leader, "player_user_id")},
	                                           {"leader_name", getText(leader, "player_name")},
	                                           {"leader_profile", leader},
	                                           {"my_role", isOwn ? getInt(visit.notes, "role") : 0},
	                                           {"is_scouted", isKept(visit, "offers", id) ? 1 : 0},
	                                           // Guilds stay in their class.
	                                           {"prev_level_display_name", guild["level_display_name"]},
	                                           {"union_rank", war.rank},
	                                           {"ranking", war.rank},
	                                           {"map_point", isSample(visit, id) ? 1200 + vary(id, 90) * 30 : 0},
	                                           {"win", record.wins},
	                                           {"lose", record.defeats},
	                                           {"battle_num", record.wins + record.defeats},
	                                           {"point", war.score}}));
	if (isOwn) {
		const auto isAmongThem = [&](const Json& entry) {
			return std::any_of(members.begin(), members.end(),
			                   [&](const Json& member) { return member["player_user_id"] == entry["pc_id"]; });
		};
		Json log = visit.notes.value("guild_log", Json::array());
		const std::size_t news = log.size();
		Json older = visit.world.getRaw("people").value("log_details", Json::array());
		settle(older, visit.now); // not the news: a player may be called "week"
		log.insert(log.end(), older.begin(), older.end());
		guild["log_details"] = Json::array();
		guild["log_list"] = visit.world.getRaw("people").value("log_list", Json::array());
		for (std::size_t i = 0; i < log.size(); ++i) {
			Json& entry = log[i];
			if (i >= news && !isAmongThem(entry)) // what is told of other guilds
				continue;
			if (find(visit.notes, "blessed." + std::to_string(getInt(entry, "gacha_report_id"))))
				entry["can_bless"] = 0;
			guild["log_list"].push_back(
			    {{"message", getText(entry, "pc_name") + "さんが" + getText(entry, "message")}});
			guild["log_details"].push_back(std::move(entry));
		}
	}
	return guild;
}

void sendOwnGuild(Visit& visit)
{
	Json guild = getGuild(visit, getOwnGuild(visit));
	Json& pc = visit.pool["pc"];
	pc["guild_id"] = guild.is_null() ? "" : getOwnGuild(visit);
	pc["power_ranking_in_guild"] = 1;
	if (const Json* const members = find(guild, "member_list")) {
		const int own = getInt(members->back(), "deck_total_power");
		pc["power_ranking_in_guild"] = 1 + std::count_if(members->begin(), members->end(), [own](const Json& member) {
			                               return getInt(member, "deck_total_power") > own;
		                               });
	}
	if (guild.is_null())
		visit.pool.erase("guild");
	else
		visit.pool["guild"] = std::move(guild);
	visit.send("guild");
	visit.send("pc.guild_id");
	visit.send("pc.power_ranking_in_guild");
}

void sendFriends(Visit& visit)
{
	Json friends = Json::array();
	for (const std::string& id : visit.notes.value("friends", std::vector<std::string>()))
		if (Json row = getRow(visit, id); !row.is_null())
			friends.push_back(std::move(row));
	visit.pool["pc"]["friend_num"] = friends.size();
	visit.pool["friend"]["friend_list"] = std::move(friends);
	visit.send("friend.friend_list");
}

void recommend(Visit& visit)
{
	constexpr int firstAfter = 10 * 60, thenEvery = 20 * 60 * 60; // seconds
	const int due = getInt(visit.notes, "recommend_at");
	if (due > visit.now)
		return;
	visit.notes["recommend_at"] = visit.now + (due == 0 ? firstAfter : thenEvery);
	if (due == 0)
		return;

	const std::vector<std::string> guilds = getGuilds(visit);
	if (getInt(visit.pool, "guild.member_num") <= 1 && !guilds.empty()) {
		visit.reply["is_recommend_guild"] = 1;
		visit.reply["#other_guild"] = getGuild(visit, guilds[std::size_t(due) % guilds.size()]);
	} else if (getInt(visit.notes, "role") > 0) {
		for (const std::string& id : getAll(visit))
			if (Json row = getRow(visit, id); getText(row, "guild_id").empty()) {
				visit.reply["is_recommend_player"] = 1;
				visit.reply["friend"]["recommend_list"].push_back(std::move(row));
			}
	}
}

} // namespace server::people
