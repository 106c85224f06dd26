// One player's damage in a raid.
#pragma once

#include "model/DataModelBase.h"

// Reads one entry of a raid's damage list: the player, then the guild, then the card. Each getter
// uses the key that has its own name.
class RaidLogData : public DataModelBase {
public:
	static Ref<RaidLogData> create(Dictionary* record) { return createModel<RaidLogData>(record); }

	// The IDs of the player and the guild are text, while `card_id` is a number.
	std::string id() const { return getString("id"); }
	std::string name() const { return getString("name"); }
	int damage() const { return getInt("damage"); }
	int level() const { return getInt("level"); }
	int rank() const { return getInt("rank"); }
	std::string guild_id() const { return getString("guild_id"); }
	std::string guild_name() const { return getString("guild_name"); }
	int card_id() const { return getInt("card_id"); }
	int card_level() const { return getInt("card_level"); }
	int card_gra_id() const { return getInt("card_gra_id"); }
	int deck_combat() const { return getInt("deck_combat"); }
};
