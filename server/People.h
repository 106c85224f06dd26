// The other players and guilds, from content/server/people.json, and the player among them.
#pragma once

#include "server/Calendar.h"
#include "server/Visit.h"

#include <string>
#include <vector>

namespace server::people {

/// The "social_status" of a player: what he is to the one who asks.
enum Tie { stranger, comrade, guildMember };

/// A row as every list of players has it: friends, helpers, members, recommendations. Null for nobody.
Json getRow(const Visit& visit, const std::string& id);
/// The player's own.
Json getOwnRow(const Visit& visit);
/// Those whom the player meets in lists and searches.
std::vector<std::string> getAll(const Visit& visit);
/// Cards, the leader first: those of a sample player's row, and those of one of the player's decks.
Json getDeck(const Visit& visit, const Json& row);
Json getOwnDeck(const Visit& visit, int number);
/// What the warlords outside his deck add to an attack: the strongest for their cost, as far as the deck leaves room.
int getRearGuardPoints(const Visit& visit);
/// Below this level nobody fights in a war.
inline constexpr int beginnersBelow = 13;

/// A sample player plays every so many seconds, each at his own times.
inline constexpr int playsEvery = 40000;
/// His last time until then.
std::int64_t getLastPlay(const std::string& id, std::int64_t now);

/// A sample player as the war knows him: for whom he fights, and since and until when.
struct Fighter {
	std::string id, guild;
	int level, luck;
	std::int64_t begin, end;
};
/// All of them, with those who belong to no guild.
std::vector<Fighter> getFighters(const Visit& visit);

/// As much of a player as rankings need; far cheaper than his row.
struct Person {
	std::string id, name, guild;
	int level, card, cardLevel, role;
	int warPoints, bestAttack, endlessScore;
	int luck; ///< below 900, and always the same
};
/// With the strangers of far guilds, and the player as the last. The others' points are those of that week.
std::vector<Person> getEverybody(const Visit& visit, int weeksAgo = 0);
/// A sample player has good seasons and bad ones: percent of what is usual for him. `luck` is below 900.
int getForm(int luck, int season);
/// What he has by now of the points of a whole season, or had at the end of an earlier one.
int getSeasonScore(const Visit& visit, const calendar::Period& season, int seasonsAgo, int points, int luck);

/// Into the reply: "other" and "stats", for the profile. Refuses an id that nobody has.
void sendProfile(Visit& visit, const std::string& id);

/// In the list of a player who is looking for his first guild, it stands for one of his own.
inline constexpr char guildToFound[] = "1";

/// Its settings, class ("level", "level_display_name") and region ("group_number"), without members. Null for none.
Json getGuildHead(const Visit& visit, const std::string& id);
/// Guilds stay in theirs: 1 for B to 4 for SS.
int getClass(const Visit& visit, const std::string& guild);
/// A guild with its members; the player is among them when it is his own. Null for none.
Json getGuild(const Visit& visit, const std::string& id);
/// Those that take new members from anywhere.
std::vector<std::string> getGuilds(const Visit& visit);
/// With the far ones, and the one that the player has founded.
std::vector<std::string> getAllGuilds(const Visit& visit);
/// Does the guild come with the sample world? All others are founded by players.
bool isSample(const Visit& visit, const std::string& guild);
/// What a guild has won in earlier leagues, as its page reads it: from people.json, and those since the player came.
Json getResults(const Visit& visit, const std::string& guild);
/// The guild's place in the league of a week that has ended.
void noteResult(Visit& visit, const std::string& guild, int week, int rank);
/// Of all its leagues: how often it was first, second, third and below.
Json getAwards(const Visit& visit, const std::string& guild);
/// The id of the player's guild, "" for none.
std::string getOwnGuild(const Visit& visit);
/// Puts the player's guild into pool and reply, with its results, or takes it out.
void sendOwnGuild(Visit& visit);

/// Puts the player's comrades into pool and reply.
void sendFriends(Visit& visit);
/// Now and then a login recommends a guild to a player who is alone, and a player to an officer.
void recommend(Visit& visit);

/// Below `most`: small differences that stay the same from one visit to the next, and lie far apart for neighbouring
/// ids.
int scatter(const std::string& id, int most);

} // namespace server::people
