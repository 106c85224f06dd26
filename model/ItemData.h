// One item, by the master table, and how many of each the player holds.
#pragma once

#include "model/DataModelBase.h"

class ItemData : public DataModelBase {
public:
	static Ref<ItemData> create(Dictionary* record) { return createModel<ItemData>(record); }
	/// Answers "" and 0 for an item that doesn't exist.
	static Ref<ItemData> createHaveItemData(int item);

	std::string id() const { return getString("id"); }
	std::string name() const { return getString("name"); }
	std::string short_name() const { return getString("short_name"); }
	std::string shortshort_name() const { return getString("shortshort_name"); }
	/// The counter word.
	std::string count_name() const { return getString("count_name"); }
	int gra_id() const { return getInt("gra_id"); }
	int type() const { return getInt("type"); }
	std::string message() const { return getString("message"); }

	// --- what the player holds
	static int getHaveItemCount(int item);
	/// The tickets for presents to guild members.
	static int getPresentTicketCount();
	static std::string getPresentTicketName();
};
