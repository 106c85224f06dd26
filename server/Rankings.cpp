#include "server/Rankings.h"

#include "server/Goods.h"
#include "server/People.h"

#include <algorithm>

namespace server::rankings {

namespace {

constexpr int eventItem = 13;

std::int64_t getCurrentScore(const Visit& visit, const Json& person, Score score)
{
	const bool isOwn = getText(person, "player_user_id") == getText(visit.pool, "pc.id");
	const int level = getInt(person, "player_level"), luck = getInt(person, "map_point");
	switch (score) {
	case Score::war:
		return getInt(person, "season_union_point");
	case Score::siege:
		return isOwn ? getInt(visit.notes, "siege_points") : level * level * 40 + luck * 23;
	case Score::level:
		return level;
	case Score::collection:
		return isOwn ? getInt(visit.pool, "pc.zukan_flag_count") : 6 + level + luck % 9;
	case Score::power:
		return getInt(person, "deck_total_power");
	case Score::endless:
		return isOwn ? getInt(visit.notes, "endless.defeats") : getInt(person, "endless_quest_score");
	case Score::event:
		return isOwn ? goods::count(visit.pool, goods::item, eventItem) : level + luck % 40;
	}
	return 0;
}

void sort(Standings& standings)
{
	std::ranges::stable_sort(standings, std::greater(), &Standing::score);
}

/// Is the guild of the class and in the region that the request asks for?
bool isWanted(const Visit& visit, const Json& guild, const Json& own)
{
	const auto suits = [&](const char* asked, const char* key) {
		const std::string wanted = visit.form.getText(asked);
		return wanted.empty() || wanted == "all" ||
		       getInt(guild, key) == (wanted == "self" ? getInt(own, key) : visit.form.getInt(asked));
	};
	return suits("class", "level") && suits("group", "group_number");
}

/// `makeRow` gets a standing, its guild and its rank; the client reads such rows by place.
template <class MakeRow>
void send(Visit& visit, const char* list, const Standings& all, const char* idKey, const std::string& ownID,
          const char* guildKey, MakeRow makeRow)
{
	constexpr long longest = 100, aroundPlayer = 5;
	std::map<std::string, Json> guilds;
	const auto getGuild = [&](const std::string& id) -> const Json& {
		if (!guilds.contains(id))
			guilds[id] = people::getGuild(visit, id);
		return guilds[id];
	};

	Json rows = Json::array(), own = Json::array();
	long ownPlace = 0;
	for (const Standing& each : all) {
		const Json& guild = getGuild(getText(each.who, guildKey));
		const bool isListed = isWanted(visit, guild, getGuild(people::getOwnGuild(visit)));
		if (isListed)
			rows.push_back(makeRow(each, guild, rows.size() + 1));
		if (getText(each.who, idKey) == ownID) {
			ownPlace = long(rows.size());
			own = makeRow(each, guild, isListed ? rows.size() : 0);
		}
	}
	const bool isAround = visit.form.getText("position") == "self";
	const long first = isAround ? std::max(ownPlace - 1 - aroundPlayer, 0L) : 0;
	const long end = std::min(isAround ? ownPlace + aroundPlayer : longest, long(rows.size()));
	visit.reply[list] = Json::array_t(rows.begin() + first, rows.begin() + end);
	visit.reply["my_ranking"] = std::move(own);
	visit.reply["last_updated"] = visit.now;
}

/// No text for a player without a guild.
Json getClassName(const Json& guild)
{
	return guild.is_null() ? Json(0) : guild["level_display_name"];
}

} // namespace

Standings ofPlayers(const Visit& visit, Score score)
{
	std::vector<std::string> ids = people::getAll(visit);
	ids.push_back(getText(visit.pool, "pc.id"));
	Standings standings;
	for (const std::string& id : ids) {
		Json person = people::getRow(visit, id);
		std::int64_t points = getCurrentScore(visit, person, score);
		const int level = getInt(person, "player_level");
		if (visit.form.getText("target") == "prev")
			points = points * (70 + level * 37 % 60) / 100;
		if (visit.form.getText("type") == "max_score")
			points /= 8 + level % 7;
		standings.push_back({std::move(person), points});
	}
	sort(standings);
	return standings;
}

Standings ofGuilds(const Visit& visit, Score score)
{
	constexpr int usualMembers = 13; // of the other guilds only a few are sample players
	std::map<std::string, std::int64_t> sums;
	for (const Standing& player : ofPlayers(visit, score))
		sums[getText(player.who, "guild_id")] += player.score;
	Standings standings;
	for (const auto& [id, sum] : sums)
		if (Json guild = people::getGuild(visit, id); !guild.is_null())
			standings.push_back({guild, sum * usualMembers / std::max(1, getInt(guild, "member_num"))});
	sort(standings);
	return standings;
}

void sendPlayers(Visit& visit, const char* list, Score score)
{
	send(visit, list, ofPlayers(visit, score), "player_user_id", getText(visit.pool, "pc.id"), "guild_id",
	     [](const Standing& each, const Json& guild, std::size_t rank) {
		     const Json& who = each.who;
		     const Json card = {{"card_id", who["card_id"]}, {"lvl", who["card_lvl"]}};
		     return Json::array({who["player_name"], who["player_user_id"], who["player_level"], 0, card, rank,
		                         each.score, who["guild_id"], who["guild_name"], 0, getInt(guild, "level"),
		                         getClassName(guild), getInt(guild, "group_number")});
	     });
}

void sendGuilds(Visit& visit, const char* list, Score score)
{
	send(visit, list, ofGuilds(visit, score), "id", people::getOwnGuild(visit), "id",
	     [score](const Standing& each, const Json& guild, std::size_t rank) {
		     return Json::array({guild["name"], guild["id"], rank, each.score, 0, guild["leader_name"],
		                         guild[score == Score::war ? "level" : "member_num"], getClassName(guild),
		                         guild["group_number"]});
	     });
}

} // namespace server::rankings
