// The other players and guilds, from content/server/people.json, and the player among them.
#pragma once

#include "server/Visit.h"

#include <string>
#include <vector>

namespace server::people {

/// A row as every list of players has it: friends, helpers, members, recommendations. Null for nobody.
Json getRow(const Visit& visit, const std::string& id);
/// The player's own.
Json getOwnRow(const Visit& visit);
std::vector<std::string> getAll(const Visit& visit);

/// Into the reply: "other" and "stats", for the profile. Refuses nobody's id.
void sendProfile(Visit& visit, const std::string& id);

/// In the list of a player who is looking for his first guild, it stands for one of his own.
inline constexpr char guildToFound[] = "1";

/// A guild with its members; the player is among them when it is his own. Null for none.
Json getGuild(const Visit& visit, const std::string& id);
std::vector<std::string> getGuilds(const Visit& visit);
/// The id of the player's guild, "" for none.
std::string getOwnGuild(const Visit& visit);
/// Puts the player's guild into pool and reply, or takes it out.
void sendOwnGuild(Visit& visit);

/// Puts the player's comrades into pool and reply.
void sendFriends(Visit& visit);
/// Now and then a login recommends a guild to a player who is alone, and a player to an officer.
void recommend(Visit& visit);

/// A rough measure of a card's strength, near the one that the client shows.
int getPower(const Json& card);

} // namespace server::people
