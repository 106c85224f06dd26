// One battle of the guild war between the own side and a rival.
#pragma once

#include "model/DataModelBase.h"

// Reads one battle's record by key: its schedule and times, both sides, the log and the bonuses.
// Sides and lists are handed out as plain dictionaries and arrays, so the caller has to wrap or
// read their entries itself.
class UnionBattleData : public DataModelBase {
public:
	static Ref<UnionBattleData> create(Dictionary* record) { return createModel<UnionBattleData>(record); }

	std::string id() const { return getString("id"); }
	int battle_schedule_id() const { return getInt("battle_schedule_id"); }
	// The method and the key share this spelling, and the key has to match the record. It is a
	// different value from `battle_schedule_id`.
	int scedule_id() const { return getInt("scedule_id"); }
	int union_battle_stage() const { return getInt("union_battle_stage"); }
	// An int, as is `end_time`, whereas PresentData and RaidData read their times with 64 bits.
	int begin_time() const { return getInt("begin_time"); }
	int end_time() const { return getInt("end_time"); }
	int update_seq() const { return getInt("update_seq"); }
	Array* st() const { return getArray("st"); }
	Dictionary* ally() const { return getDictionary("ally"); }
	/// Null once the rival has gone.
	Dictionary* rival() const { return getDictionary("rival"); }
	int need_bp() const { return getInt("need_bp"); }
	int side() const { return getInt("side"); }
	Array* union_log() const { return getArray("union_log"); }
	int rank_updated() const { return getInt("rank_updated"); }
	// An array, not a single record.
	Array* prev_battle() const { return getArray("prev_battle"); }
	Array* schedule_notice() const { return getArray("schedule_notice"); }
	Dictionary* battle_bonus() const { return getDictionary("battle_bonus"); }
};
