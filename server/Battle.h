// Battles as the client fights them: the player's team, the enemies in waves, and what the server remembers until the
// result comes. The numbers stand in content/server/battle.json.
#pragma once

#include "server/Visit.h"

#include <vector>

namespace server::battle {

enum Type { quest = 1, guildWar = 2, castle = 4, topLeagueWar = 7, endlessWar = 8 };

/// The kind of guild war that is on.
Type getWarType(const World& world);

/// What a warlord's "extra_effect_type" says.
enum Boon { noBoon = 0, might = 1, earth = 2, heaven = 3, fortune = 4 };
/// The one that counts in this kind of battle; in the top league might counts beside it. In an endless quest none does:
/// its enemies carry nothing.
Boon getBoon(int type, const Json* scenario = nullptr);

struct Plan {
	int type = quest;
	std::string title = "";
	/// Of a quest; wars and sieges have their own.
	int map = 1;
	/// How strong and how many the enemies are; about the level of the quest.
	int power = 1;
	/// The quest's master record: its "boss_card_id" leads the enemies, and "is_endless" repeats them.
	Json scenario = nullptr;
	/// The kinds of cards that the other side of a guild war fields, its leader first; any five without.
	std::vector<int> rivals = {};
	/// Goes into the battle as it is. A siege needs "raidboss_unit" and "raidboss_data".
	Json more = Json::object();
};

/// Takes deck, places and helper from the request and puts "battle" and "formation" into the reply. The notes keep the
/// battle until `finish`. Refuses a deck that costs too much.
void begin(Visit& visit, const Plan& plan);

/// The same for a step of the tutorial, with its talks; false when that step has no battle.
bool beginGuided(Visit& visit, int tutorial);

/// The notes of the battle whose id the request brings, which then is over. Refuses any other, and one of another kind;
/// each league's battles are `guildWar`. They have what all its enemies carry: "experience", "coins", and other
/// "spoils" with "type", "id" and "vol"; also what the player's skills add to a quest's own.
Json finish(Visit& visit, Type kind);
/// True once after each battle in which somebody has helped.
bool takeHelp(Visit& visit);

/// Of a quest, the boss included.
int countEnemies(const World& world, int power);

} // namespace server::battle
