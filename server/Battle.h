// Battles as the client fights them: the player's team, the enemies in waves, and what the server remembers until the
// result comes.
#pragma once

#include "server/Visit.h"

namespace server::battle {

enum Type { quest = 1, guildWar = 2, castle = 4, endlessWar = 8 };

struct Plan {
	int type = quest;
	std::string title = "";
	int map = 1;
	int power = 1; ///< how strong the enemies are; about the level of the quest
	int waves = 3;
	bool isEndless = false;
	Json scenario = nullptr;    ///< the quest's master record
	Json more = Json::object(); ///< goes into the battle as it is
};

/// Takes deck, places and helper from the request and puts "battle" and "formation" into the reply. The notes keep the
/// battle until `finish`.
void begin(Visit& visit, const Plan& plan);

/// The notes of the battle whose id the request brings, which then is over. Refuses any other.
Json finish(Visit& visit);

} // namespace server::battle
