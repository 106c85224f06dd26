// A series of daily login bonuses. The arrays hold one element for each day.
#pragma once

#include "model/DataModelBase.h"

// Wraps the record of one bonus series and hands out its values by key. Plain values come typed,
// while the per-day arrays and reward records come as raw pointers into the model's data, to be
// read by index or key by the caller.
class LoginBonusData : public DataModelBase {
public:
	static Ref<LoginBonusData> create(Dictionary* record) { return createModel<LoginBonusData>(record); }

	int ID() const { return getInt("ID"); }
	std::string title() const { return getString("title"); }
	std::int64_t begin() const { return getTime("begin"); }
	std::int64_t end() const { return getTime("end"); }
	bool is_event() const { return getInt("is_event") != 0; }
	bool is_total() const { return getInt("is_total") != 0; }
	int num() const { return getInt("num"); }
	int count() const { return getInt("count"); }
	int next_id() const { return getInt("next_id"); }

	Array* item_type() const { return getArray("item_type"); }
	Array* item_id() const { return getArray("item_id"); }
	Array* item_num() const { return getArray("item_num"); }
	Array* msg() const { return getArray("msg"); }
	Dictionary* reward_item() const { return getDictionary("reward_item"); }
	Dictionary* next_reward_item() const { return getDictionary("next_reward_item"); }

	// --- pictures by id; 0 for none
	Array* gra_id() const { return getArray("gra_id"); }
	// Here the index picks a picture, not a day: the three getters below take places 0, 1 and 2 of
	// the same array.
	int get_gra_id(int index) const { return getArrayInt(gra_id(), index); }
	int gra_id_bg() const { return get_gra_id(0); }
	int gra_id_title() const { return get_gra_id(1); }
	int gra_id_copy() const { return get_gra_id(2); }
};
