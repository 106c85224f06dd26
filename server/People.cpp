/*
 * Makes the other players and the guilds of the sample world out of the tables of people.json and
 * lays over them what the player's notes have changed. A table row gets its names from nameRow,
 * getPost or findGuild applies the notes, and on these rest the rows for the client and the plain
 * lists for leagues and rankings. Decks, luck and last visits are not stored but follow from the
 * id, the tables and the time, so separate calls agree. Only noteResult, recommend and the
 * functions that send change the visit; the others read it.
 */
#include "server/People.h"

#include "server/Cards.h"
#include "server/League.h"
#include "server/Rankings.h"
#include "server/Results.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <limits>
#include <span>

namespace server::people {

namespace {

const Json& getRows(const World& world, const char* table)
{
	// Static, since a reference to it is returned; a table that is missing counts as empty.
	static const Json none = Json::array();
	const Json* const rows = find(world.getRaw("people"), std::string(table) + ".rows");
	return rows ? *rows : none;
}

/// Rows of people.json are arrays; this gives them their names.
Json nameRow(const World& world, const char* table, const Json& row)
{
	const Json& columns = world.getRaw("people").at(table).at("columns");
	Json named = Json::object();
	// Stops at the shorter of both, so a row may leave out its last columns.
	for (std::size_t i = 0; i < row.size() && i < columns.size(); ++i)
		named[columns[i].get<std::string>()] = row[i];
	return named;
}

constexpr int homeRegion = 4, otherRegion = 7; // "group_number"

// Lookups go through both tables in this order, while getAll and getGuilds give only the first of
// each.
constexpr std::array personTables = {"people", "strangers"}, guildTables = {"guilds", "far_guilds"};

// The first column must be the id, as a string. The first match wins, and null means that no table
// has it.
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
	// Unsigned, so that overflow simply wraps around. "1" gives 7 * 31 + 49 = 266 and "2" gives
	// 267: neighbouring ids stay neighbours, which scatter is there to undo.
	unsigned mixed = 7;
	for (char c : id)
		mixed = mixed * 31 + unsigned(c);
	// The result lies from 0 to most - 1, so most must be above 0.
	return int(mixed % unsigned(most));
}

int getLuck(const std::string& id)
{
	return scatter(id, 900);
}

// The points of a full week, three for each level and up to 89 more by id, which getSeasonScore
// then scales by form and by how much of the week has passed.
int getEndlessScore(const Visit& visit, const std::string& id, int level, int weeksAgo = 0)
{
	return getSeasonScore(visit, calendar::getWeek(visit.now), weeksAgo, level * 3 + scatter(id, 90), getLuck(id));
}

// A list that isn't in the notes yet holds nobody.
bool isKept(const Visit& visit, const char* list, const std::string& id)
{
	const Json* const kept = find(visit.notes, list);
	return kept && std::find(kept->begin(), kept->end(), Json(id)) != kept->end();
}

/// What a guild's officers have set: a sample's, or those of a guild that the player founds.
Json findGuild(const Visit& visit, const std::string& id)
{
	// With the empty id a player without a guild would otherwise pass for a founder and get the
	// template below.
	const bool isOwn = !id.empty() && id == getOwnGuild(visit);
	Json guild = findRow(visit.world, guildTables, id);
	// The template serves only where no table has the id, so a sample that the player has joined
	// keeps its own row.
	if (guild.is_null() && (isOwn || id == guildToFound)) {
		guild = visit.world.getRaw("people").value("new_guild", Json::object());
		guild["id"] = guild["search_id"] = id;
		guild["name"] = getText(visit.pool, "pc.name") + "ギルド";
		guild["group_number"] = homeRegion;
	}
	// Settings of the present guild lie at the top of the notes, those of a guild he has left
	// under "left" and its id. They go on last and so win over table and template.
	if (const Json* const settings = find(visit.notes, (isOwn ? "" : "left." + id + ".") + "guild_settings");
	    settings && settings->is_object())
		merge(guild, *settings);
	return guild;
}

/// What somebody is in a guild, or was until he had to go.
struct Post {
	std::string guild;
	int role = 0;
	// Without notes somebody has been there from the start and stays without end.
	std::int64_t begin = 0, end = std::numeric_limits<std::int64_t>::max();

	// The field keeps the guild of one who was expelled, with the time of his end; this tells
	// where he is now, which is nowhere.
	std::string getGuild() const { return role < 0 ? "" : guild; }
};

/// The player's guild has changed it for some, and so have those that he has left: a role below 0 is one who was
/// expelled. "stays" has the times.
Post getPost(const Visit& visit, const Json& person)
{
	// Starts from the table and takes the first guild whose notes know him: the player's present
	// one, then those he has left.
	const std::string id = getText(person, "id");
	Post post{getText(person, "guild"), getInt(person, "role")};
	// Overwrites the post and says true only if these notes have a role for him. A role of -1 with
	// a stay from 100 to 500 gives that guild, begin 100 and end 500, and getGuild is then "".
	const auto isChanged = [&](const std::string& guild, const Json& notes) {
		const auto roles = notes.find("roles");
		if (roles == notes.end() || !roles->is_object() || !roles->contains(id))
			return false;
		post = {guild, getInt(*roles, id), getTime(notes, "stays." + id + ".begin")};
		if (post.role < 0)
			post.end = getTime(notes, "stays." + id + ".end");
		return true;
	};
	if (isChanged(getOwnGuild(visit), visit.notes))
		return post;
	if (const Json* const guilds = find(visit.notes, "left"))
		for (const auto& [guild, left] : guilds->items())
			if (isChanged(guild, left))
				break;
	return post;
}

Fighter makeFighter(const Json& person, const Post& post)
{
	const std::string id = getText(person, "id");
	// Passes the guild and not getGuild, so what he did there before his end can still be told
	// from the rest.
	return {id, post.guild, getInt(person, "level"), getLuck(id), post.begin, post.end};
}

/// A sample player's cards by index: his leader, and four more warlords, each a level below the one before.
Json makeDeck(const World& world, const std::string& id, const Json& leader)
{
	// Takes card IDs modulo evolvedAbove, so 20101 is made as card 101.
	constexpr int size = 5, skillLevel = 2, evolvedAbove = 20000;
	Json deck = {{"1", leader}};
	std::vector<int> kinds;
	for (const Json& kind : world.getTable("card_data"))
		if (getInt(kind, "card_type") == 0)
			kinds.push_back(getInt(kind, "ID"));
	for (int i = 2; i <= size && !kinds.empty(); ++i) {
		// The hashed texts differ only in their last digit, 2 to 5, so as a rule four neighbouring
		// places of the list are drawn, starting anew at its front.
		const int kind = kinds[std::size_t(vary(id + std::to_string(i), int(kinds.size())))];
		// With a leader of level 30 the others get 29, 28, 27 and 26. A card that can't be made
		// leaves its index out.
		if (Json card = cards::make(world, i, kind % evolvedAbove, getInt(leader, "lvl") + 1 - i, skillLevel);
		    !card.is_null())
			deck[std::to_string(i)] = std::move(card);
	}
	return deck;
}

int getTotalPower(const World& world, const Json& deck)
{
	int power = 0;
	// Runs over values only, so it takes the object of makeDeck as well as the array of
	// getOwnDeck.
	for (const Json& card : deck)
		power += cards::getPower(world, card);
	return power;
}

/// By how many percent a deck's boons raise its points in the war.
int getWarBoon(const Visit& visit, const Json& deck)
{
	constexpr int might = 1; // an "extra_effect_type"
	// Percents are added, not multiplied: boons of 5 and 10 give 15. A card without a record adds
	// nothing.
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
	// Until the player has chosen, he gets one by his id like everybody else.
	const std::string chosen = id == getText(visit.pool, "pc.id") ? getText(visit.pool, "pc.area_name.name") : "";
	return chosen.empty() ? homes[scatter(id, int(std::size(homes)))] : chosen;
}

// What rows of samples and of the player have in common. Where the player has real numbers,
// getOwnRow writes them over those made up here from the id, such as the boon of 0 to 30 in steps
// of 5.
Json makeRow(const Visit& visit, const std::string& id, const std::string& name, int level, const Json& card,
             const std::string& guild)
{
	// Read through findGuild, so a name that the guild's settings have changed shows here too.
	const Json guildRow = findGuild(visit, guild);
	Json row = visit.world.makeRow("player", {{"player_user_id", id},
	                                          {"player_name", name},
	                                          {"player_level", level},
	                                          {"card", card},
	                                          {"guild_id", guild},
	                                          {"guild_name", guildRow.is_null() ? "" : getText(guildRow, "name")},
	                                          {"chat_tag_name", "tag" + id},
	                                          {"last_update_time", getLastPlay(id, visit.now)},
	                                          {"deck_gvg_extra_effect", vary(id, 7) * 5},
	                                          {"map_point", getLuck(id)},
	                                          {"atozonae_point", level / 2},
	                                          {"endless_quest_score", getEndlessScore(visit, id, level)}});
	// Each pair is the key in the row and the key in the card that it is copied from.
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

// The product wraps at 32 bits and the shift drops its low bits, which are mixed the least. With
// most = 90 the ids "1" and "2", neighbours in vary, give 63 and 7. The range is 0 to most - 1.
int scatter(const std::string& id, int most)
{
	return int((unsigned(vary(id, 1 << 20)) * 2654435761u >> 8) % unsigned(most));
}

// The player's own id gives his real row, a sample's id one put together from table and notes, and
// an unknown id null, which callers have to expect.
Json getRow(const Visit& visit, const std::string& id)
{
	if (id == getText(visit.pool, "pc.id"))
		return getOwnRow(visit);
	const Json person = findRow(visit.world, personTables, id);
	if (person.is_null())
		return nullptr;
	// The leader has index 1, where makeDeck expects him, so this same card heads the deck whose
	// power is counted below.
	const Json card = cards::make(visit.world, 1, getInt(person, "card"), getInt(person, "card_level"), 3);
	const Post post = getPost(visit, person);
	const std::string guild = post.getGuild();
	// The role below 0 of one who was expelled is shown as 0.
	const int level = getInt(person, "level"), role = std::max(post.role, 0);
	Json row = makeRow(visit, id, getText(person, "name"), level, card, guild);
	// Points count only while he is in a guild. The fighter carries the begin and end of his post
	// into the league.
	row["season_union_point"] =
	    guild.empty() ? 0 : league::sum(league::getAttacks(visit, makeFighter(person, post), league::getPeriod(visit)));
	row["deck_total_power"] = getTotalPower(visit.world, makeDeck(visit.world, id, card));
	row["role"] = role;
	row["is_vanguard"] = role > 0 ? 1 : 0;
	// A beginner of level 12 gets 30 - 12 = 18, and -1 says that he is none.
	row["rookie"] = level < beginnersBelow ? 30 - level : -1;
	row["free_message"] = getText(person, "message");
	row["is_scouting"] = isKept(visit, "scouted", id) ? 1 : 0;
	// The guild goes first: a friend in the same guild is shown as a guild member. Anybody else
	// keeps what the row's template says.
	if (!guild.empty() && guild == getOwnGuild(visit))
		row["social_status"] = guildMember;
	else if (isKept(visit, "friends", id))
		row["social_status"] = comrade;
	return row;
}

Json getOwnRow(const Visit& visit)
{
	const Json& pc = visit.pool["pc"];
	// The leader is the card in the first place of the current deck, kept there as an index into
	// "cards".
	const int leader = getInt(pc, "deck." + std::to_string(getInt(pc, "current_deck")) + ".0");
	const Json* const card = find(pc, "cards." + std::to_string(leader));
	Json row = makeRow(visit, getText(pc, "id"), getText(pc, "name"), getInt(pc, "level"),
	                   card ? *card : Json::object(), getOwnGuild(visit));
	row["deck_total_power"] = getTotalPower(visit.world, getOwnDeck(visit, getInt(pc, "current_deck")));
	row["role"] = getInt(visit.notes, "role");
	row["free_message"] = getText(pc, "free_message");
	row["rookie"] = getInt(pc, "rookie");
	// He is playing right now, so no visit is made up for him.
	row["last_update_time"] = visit.now;
	row["season_union_point"] = getInt(pc, "season_union_point");
	row["map_point"] = getInt(pc, "map_point");
	row["endless_quest_score"] = getInt(visit.notes, "endless.defeats");
	// The real boon of his deck in place of the made up one. It is worked out after makeRow, which
	// would overwrite it.
	row["deck_gvg_extra_effect"] = getWarBoon(visit, getOwnDeck(visit, getInt(pc, "current_deck")));
	row["chat_tag_name"] = "tag" + getText(pc, "id");
	return row;
}

// The row must hold its leader in "card", as getRow leaves it. Only the indices of makeDeck are
// dropped; the cards are the same.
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

// Fills the cost that the deck leaves over with spare cards, the most power for the cost first.
// With a deck limit of 100 and cards for 80 the budget is 10 * 100 - 10 * 80 = 200, against which
// spares count their plain cost.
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
		// Cards are compared by their whole content, not by index.
		if (std::find(deck.begin(), deck.end(), card) != deck.end())
			budget -= budgetForFreeCost * getInt(*kind, "cost");
		else
			spares.push_back({cards::getPower(visit.world, card), getInt(*kind, "cost")});
	}
	// A cost of 0 counts as 1, which keeps the division sound.
	std::ranges::sort(spares, std::greater(),
	                  [](Spare spare) { return double(spare.power) / std::max(spare.cost, 1); });
	int power = 0;
	// A card too dear for what is left is passed over, and cheaper ones behind it still get their
	// chance.
	for (const Spare spare : spares)
		if (spare.cost <= budget) {
			budget -= spare.cost;
			power += spare.power;
		}
	// A power of 40000 with a factor of 500 gives 2000 points.
	return power * getInt(visit.pool, "atozonae_factor") / powerUnit;
}

// Neither the strangers nor the player himself are among them.
std::vector<std::string> getAll(const Visit& visit)
{
	return getIds(visit.world, "people");
}

std::int64_t getLastPlay(const std::string& id, std::int64_t now)
{
	// The latest moment up to now at which the time plus the id's offset is a multiple of
	// playsEvery. Were that 100 and the offset 30, then from 970 to 1069 the answer would be 970
	// and at 1070 it would jump to 1070.
	return now - (now + scatter(id, playsEvery)) % playsEvery;
}

// Samples of both tables, without the player.
std::vector<Fighter> getFighters(const Visit& visit)
{
	std::vector<Fighter> all;
	for (const char* table : personTables)
		for (const Json& row : getRows(visit.world, table)) {
			const Json person = nameRow(visit.world, table, row);
			all.push_back(makeFighter(person, getPost(visit, person)));
		}
	return all;
}

int getForm(int luck, int season)
{
	constexpr int worst = 70, spread = 60, step = 37;
	// A percentage from 70 to 129. A luck of 10 gives 71 in season 3 and 108 in season 4; as 37
	// and 60 share no divisor, all 60 values come before one returns.
	return worst + (luck + season * step) % spread;
}

// The share of a season's points that is reached by now; a past season counts in full. For a week
// of 168 hours, 84 hours in, 200 points with form 100 make 200 * 100 * 85 / (100 * 169), cut to
// 100.
int getSeasonScore(const Visit& visit, const calendar::Period& season, int seasonsAgo, int points, int luck)
{
	constexpr std::int64_t hour = 3600;
	const int form = getForm(luck, season.number - seasonsAgo);
	// The extra hour is the one that has just begun, so there are points from the first second on,
	// and at the end both numbers are equal and the score doesn't jump when the season becomes a
	// past one.
	const std::int64_t hours = (season.end - season.begin) / hour + 1,
	                   begun = seasonsAgo > 0 ? hours : (visit.now - season.begin) / hour + 1;
	return int(points * form * begun / (100 * hours));
}

std::vector<Person> getEverybody(const Visit& visit, int weeksAgo)
{
	std::vector<Person> all;
	const calendar::Period week = league::getPeriod(visit, weeksAgo);
	for (const char* table : personTables)
		for (const Json& row : getRows(visit.world, table)) {
			const Json person = nameRow(visit.world, table, row);
			const Post post = getPost(visit, person);
			const Fighter who = makeFighter(person, post);
			const std::vector<league::Attack> attacks = league::getAttacks(visit, who, week);
			// Filled in the order of Person's fields. One who was expelled keeps his points here
			// but has no guild.
			all.push_back({who.id, getText(person, "name"), post.getGuild(), who.level, getInt(person, "card"),
			               getInt(person, "card_level"), std::max(post.role, 0), league::sum(attacks),
			               league::findBest(attacks), getEndlessScore(visit, who.id, who.level, weeksAgo), who.luck});
		}
	const Json own = getOwnRow(visit);
	// The player must stay the last: sendOwnGuild finds him at the end of the member list.
	all.push_back({getText(own, "player_user_id"), getText(own, "player_name"), getOwnGuild(visit),
	               getInt(own, "player_level"), getInt(own, "card_id"), getInt(own, "card_lvl"), getInt(own, "role"),
	               getInt(own, "season_union_point"), 0, getInt(visit.notes, "endless.defeats"), 0});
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
	// A guild that he founded is in no table. One that he joined is there already and would come
	// twice.
	if (const std::string own = getOwnGuild(visit); !own.empty() && !isSample(visit, own))
		ids.push_back(own);
	return ids;
}

// One place for the path, so that noteResult writes where getResults reads.
static std::string getRanksPath(const std::string& guild)
{
	return "guild_ranks." + guild;
}

Json getResults(const Visit& visit, const std::string& guild)
{
	const Json head = getGuildHead(visit, guild);
	// Begins with an empty list, since the ranks of a founded guild are inserted into it below.
	Json found = {{"sokko_rankings", Json::array()}}, results;
	if (isSample(visit, guild)) {
		const Json& samples = visit.world.getRaw("people").at("results");
		// A sample without results of its own shares those under "others".
		found = samples.value(guild, samples["others"]);
	}
	if (const Json* const ranks = find(visit.notes, getRanksPath(guild)))
		for (const auto& [week, value] : ranks->items()) {
			constexpr int places = 4, last = 10; // from the first on; those behind the third are counted as number 0
			const int rank = value.get<int>();
			// Noted ranks count for the class that the guild has now.
			Json& counts = found["sokko_awards"][std::to_string(getInt(head, "level"))];
			if (counts.is_null())
				counts = Json::array_t(places, 0);
			Json& count = counts[std::size_t(rank < places ? rank : 0)];
			// Rank 2 raises number 2 and rank 7 raises number 0, while rank 12 adds 0 but still
			// enters the list of rankings.
			count = count.get<int>() + int(rank <= last);
			Json& rankings = found["sokko_rankings"];
			// Put in front, so the noted weeks stand before the sample's own history.
			rankings.insert(rankings.begin(), rank);
		}
	for (const std::string league : {"sokko", "tenka"}) {
		results[league + "_awards"] = found.value(league + "_awards", Json());
		Json& history = results[league + "_ranking_history"] = Json::array(); // the newest comes first
		for (const int rank : found.value(league + "_rankings", Json::array()))
			history.push_back({{"ranking", rank}, {"class", head["level"]}, {"group", head["group_number"]}});
	}
	return results;
}

void noteResult(Visit& visit, const std::string& guild, int week, int rank)
{
	// The week is the key, so a second note for the same week replaces the first.
	reach(visit.notes, getRanksPath(guild))[std::to_string(week)] = rank;
}

// Adds up all classes and moves the places behind the third to the end: counts of 2, 1, 0, 3
// become 1, 0, 3, 2.
Json getAwards(const Visit& visit, const std::string& guild)
{
	int below = 0, first = 0, second = 0, third = 0;
	const Json results = getResults(visit, guild);
	for (const Json& counts : results["sokko_awards"]) {
		below += counts.at(0).get<int>();
		first += counts.at(1).get<int>();
		second += counts.at(2).get<int>();
		third += counts.at(3).get<int>();
	}
	return {first, second, third, below};
}

// True also for a sample that the player has joined, and false for one that he founded.
bool isSample(const Visit& visit, const std::string& guild)
{
	return !findRow(visit.world, guildTables, guild).is_null();
}

void sendProfile(Visit& visit, const std::string& id)
{
	const Json row = getRow(visit, id);
	// Thrown before the reply is touched, so no half profile goes out.
	if (row.is_null())
		throw Refusal{2, "確認", "プレイヤーが見つかりません。"};
	const bool isOwn = id == getText(visit.pool, "pc.id");
	// A copy, because the card is erased from it below while results::send still gets the whole
	// row.
	Json other = row;
	if (isOwn) {
		for (const char* key : {"deck", "deck_pos", "deck_name", "deck_num_max", "deck_cost_max"})
			other[key] = visit.pool["pc"][key];
		other["#card"] = visit.pool["pc"]["cards"];
		other["direct_point"] = getInt(visit.pool, "pc.direct_point");
		other["atozonae_point"] = getRearGuardPoints(visit);
	} else {
		// Made from the same id and leader as in getRow, so these cards fit the total power in the
		// row.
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
	Json guild = findGuild(visit, id);
	if (guild.is_null())
		return nullptr;
	// Level 1 is "B" and 4 is "SS"; the clamp keeps a level outside of that within the array.
	guild["level_display_name"] = classNames[std::size_t(std::clamp(getInt(guild, "level"), 1, 4) - 1)];
	// emplace adds only what is missing, so a region that is set stays. Of the rest about a third
	// lie in the other one.
	guild.emplace("group_number", vary(id, 3) == 2 ? otherRegion : homeRegion);
	return guild;
}

// Reads the table itself and not the settings laid over it; a guild that no table has gets the
// class of the template.
int getClass(const Visit& visit, const std::string& guild)
{
	const Json row = findRow(visit.world, guildTables, guild);
	return getInt(row.is_null() ? visit.world.getRaw("people").at("new_guild") : row, "level");
}

Json getGuild(const Visit& visit, const std::string& id)
{
	Json guild = getGuildHead(visit, id);
	if (guild.is_null())
		return nullptr;
	const bool isOwn = id == getOwnGuild(visit);
	Json members = Json::array();
	// Filters by the guild of today, so those who were expelled are missing, and keeps the order
	// of getEverybody.
	for (const Person& person : getEverybody(visit))
		if (person.guild == id)
			members.push_back(getRow(visit, person.id));
	// A guild that isn't founded yet has nobody in the list, so the player is shown as its one
	// member.
	if (!isOwn && id == guildToFound)
		members.push_back(getOwnRow(visit));
	// Where the sample player has led, the next in rank does for all others.
	const auto isLower = [](const Json& a, const Json& b) { return getInt(a, "role") < getInt(b, "role"); };
	Json leader = Json::object();
	// Of several with the highest role the first is taken. The role is set before the copy, so the
	// member list and the leader's profile agree, and both must be ready before the row below
	// takes them.
	if (const auto highest = std::max_element(members.begin(), members.end(), isLower); highest != members.end()) {
		(*highest)["role"] = 2;
		leader = *highest;
	}
	const league::Record record = league::getRecord(visit, id);
	const rankings::Place war = rankings::getWarPlace(visit, id);
	// update writes over what the head has already. A sample's map points lie from 1200 to 3870.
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
		// Marks where the real news end: what is appended behind it comes from the sample world
		// and is held to other rules.
		const std::size_t news = log.size();
		Json older = visit.world.getRaw("people").value("log_details", Json::array());
		settle(older, visit.now); // not the news: a player may be called "week"
		log.insert(log.end(), older.begin(), older.end());
		guild["log_details"] = Json::array();
		guild["log_list"] = visit.world.getRaw("people").value("log_list", Json::array());
		for (std::size_t i = 0; i < log.size(); ++i) {
			Json& entry = log[i];
			// News are shown even if the one they tell of has left since.
			if (i >= news && !isAmongThem(entry)) // what is told of other guilds
				continue;
			// What has been blessed already can't be blessed again.
			if (find(visit.notes, "blessed." + std::to_string(getInt(entry, "gacha_report_id"))))
				entry["can_bless"] = 0;
			// Must come before the entry is moved away in the next step.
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
	// Holds for a player without a guild, where nobody is compared.
	pc["power_ranking_in_guild"] = 1;
	if (const Json* const members = find(guild, "member_list")) {
		const int own = getInt(members->back(), "deck_total_power");
		// One more than the number of stronger members, so equals share a place: with 500, 300 and
		// 300 both of the latter are second.
		pc["power_ranking_in_guild"] = 1 + std::count_if(members->begin(), members->end(), [own](const Json& member) {
			                               return getInt(member, "deck_total_power") > own;
		                               });
	}
	if (guild.is_null())
		visit.pool.erase("guild");
	else
		visit.pool["guild"] = std::move(guild);
	visit.reply["my_guild_stats"] = getResults(visit, getOwnGuild(visit));
	// send names paths, so the pool has to be up to date before.
	visit.send("guild");
	visit.send("pc.guild_id");
	visit.send("pc.power_ranking_in_guild");
}

void sendFriends(Visit& visit)
{
	Json friends = Json::array();
	// Friends whom no table knows are left out, and the number below counts only those shown.
	for (const std::string& id : visit.notes.value("friends", std::vector<std::string>()))
		if (Json row = getRow(visit, id); !row.is_null())
			friends.push_back(std::move(row));
	// The number has to be read before the list is moved.
	visit.pool["pc"]["friend_num"] = friends.size();
	visit.pool["friend"]["friend_list"] = std::move(friends);
	visit.send("friend.friend_list");
}

// The first call only sets the clock. Ten minutes later the first hint may come, then one every 20
// hours at the earliest: a guild for a player who is alone, or else people without a guild for one
// who holds a role in his.
void recommend(Visit& visit)
{
	constexpr int firstAfter = 10 * 60, thenEvery = 20 * 60 * 60; // seconds
	const std::int64_t due = getTime(visit.notes, "recommend_at");
	if (due > visit.now)
		return;
	// Set before anything is looked for, so a search that finds nobody waits just as long.
	visit.notes["recommend_at"] = visit.now + (due == 0 ? firstAfter : thenEvery);
	if (due == 0)
		return;

	const std::vector<std::string> guilds = getGuilds(visit);
	if (getInt(visit.pool, "guild.member_num") <= 1 && !guilds.empty()) {
		visit.reply["is_recommend_guild"] = 1;
		// The time that was due picks the guild, so a later hint can name another.
		visit.reply["#other_guild"] = getGuild(visit, guilds[std::size_t(due) % guilds.size()]);
	} else if (getInt(visit.notes, "role") > 0) {
		Json::array_t rows;
		for (const std::string& id : getAll(visit))
			if (Json row = getRow(visit, id);
			    getText(row, "guild_id").empty() && !isKept(visit, "applicants", id) && !isKept(visit, "scouted", id))
				rows.push_back(std::move(row));
		// Also keeps the remainder below from dividing by zero.
		if (rows.empty())
			return;
		// The first one is shown. Before 1970 days have numbers below 0.
		std::ranges::rotate(rows, rows.begin() + std::abs(league::getToday(visit)) % std::ssize(rows));
		visit.reply["is_recommend_player"] = 1;
		visit.reply["friend"]["recommend_list"] = std::move(rows);
	}
}

} // namespace server::people
