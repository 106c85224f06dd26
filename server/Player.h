// A player as the server remembers him.
#pragma once

#include "server/Visit.h"

#include <string>

namespace server {

struct Player {
	std::string id;
	std::string key;   ///< the account key that the client keeps; whoever has it is this player
	std::string token; ///< of the current session
	Json pool = Json::object();
	Json notes = Json::object();
};

/// Makes a player with an id from a sample of content/server/players.json: "newcomer", "fresh" or "seasoned".
/// A sample is a pool with some
/// short forms: "cards" [[kind, level, skill level], …] whose places are the indices, "items" {id: amount}, "presents"
/// [[kind, id, amount, reason], …], and "notes".
void fill(const World& world, Player& player, const std::string& sample, std::int64_t now);

/// A clock that was ahead has left times in the future, and what comes back or comes anew would wait for them. None of
/// them does afterwards.
void forgetFuture(Visit& visit);

} // namespace server
