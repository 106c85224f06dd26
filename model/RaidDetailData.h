// One raid in detail.
#pragma once

#include "model/RaidData.h"

class RaidDetailData : public RaidData {
public:
	static Ref<RaidDetailData> create(Dictionary* record) { return createModel<RaidDetailData>(record); }

	int card_id() const { return getInt("card_id"); }
	int combo_count_max() const { return getInt("combo_count_max"); }
	int raid_type() const { return getInt("raid_type"); }
	Array* battle_list() const { return getArray("battle_list"); }
	/// Always a new, empty array: only raids of a list name their players.
	Ref<Array> pc_list() const { return Array::create(); }
};
