// The record of a raid that is over.
#pragma once

#include "model/DataModelBase.h"

// Reads the record of a finished raid by key, with the boss and the rank information as nested
// dictionaries. Three getters read a key that differs from their own name: `card_id`, `raid_point`
// and `slay_fg`.
class RaidSlayData : public DataModelBase {
public:
	static Ref<RaidSlayData> create(Dictionary* record) { return createModel<RaidSlayData>(record); }

	std::string id() const { return getString("id"); }
	std::string raidbattle_id() const { return getString("raidbattle_id"); }
	std::string pc_id() const { return getString("pc_id"); }
	std::string pc_name() const { return getString("pc_name"); }
	// Kept apart from `pc_id`, so the record's player and the finder can be different people.
	std::string find_pc_id() const { return getString("find_pc_id"); }
	std::string find_pc_name() const { return getString("find_pc_name"); }
	/// The leader's card.
	int card_id() const { return getInt("leader_card_id"); }
	int raid_id() const { return getInt("raid_id"); }
	int raidboss_id() const { return getInt("raidboss_id"); }
	// The key is `raid_score`.
	int raid_point() const { return getInt("raid_score"); }
	int combo_count() const { return getInt("combo_count"); }
	int combo_count_max() const { return getInt("combo_count_max"); }
	// Reads `slay_status`, the key that RaidData offers under that very name.
	int slay_fg() const { return getInt("slay_status"); }
	// Plain text as it came, not a number of seconds.
	std::string date() const { return getString("date"); }
	int hp() const { return getInt("hp"); }
	int is_thanked() const { return getInt("is_thanked"); }
	Dictionary* raid_boss_data() const { return getDictionary("raid_boss_data"); }
	Dictionary* raid_boss_unit() const { return getDictionary("raid_boss_unit"); }
	Dictionary* rank_info() const { return getDictionary("rank_info"); }
};
