// What is known of a raid, in a list and in detail alike.
#pragma once

#include "model/DataModelBase.h"

// Holds the getters that RaidInfoData and RaidDetailData share; objects are made through the
// `create` of those two, as this class has none. Each getter reads the key that has the method's
// own name.
class RaidData : public DataModelBase {
public:
	std::string id() const { return getString("id"); }
	/// The player who found it.
	std::string pc_id() const { return getString("pc_id"); }
	std::string pc_name() const { return getString("pc_name"); }
	std::string guild_id() const { return getString("guild_id"); }
	// Read as a 64-bit time, unlike `combo_limit_time`, which is a plain int.
	std::int64_t limit_time() const { return getTime("limit_time"); }
	int hp() const { return getInt("hp"); }
	int slay_status() const { return getInt("slay_status"); }
	// This count is text, so it must be converted before it is compared with a number.
	std::string rest_battle_count() const { return getString("rest_battle_count"); }
	int first_attack_flag() const { return getInt("first_attack_flag"); }
	int face_gra_id() const { return getInt("face_gra_id"); }
	int combo_count() const { return getInt("combo_count"); }
	int combo_attack_rate() const { return getInt("combo_attack_rate"); }
	int combo_limit_time() const { return getInt("combo_limit_time"); }
	int relief_fg() const { return getInt("relief_fg"); }
	// A plain pointer, which by itself keeps nothing alive.
	Dictionary* raid_boss_data() const { return getDictionary("raid_boss_data"); }
	Dictionary* raid_boss_unit() const { return getDictionary("raid_boss_unit"); }
};
