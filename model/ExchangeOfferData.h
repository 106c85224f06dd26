// What the offers of the medal exchange and of the mile exchange have in common.
#pragma once

#include "model/DataModelBase.h"

class ExchangeOfferData : public DataModelBase {
public:
	int ID() const { return getInt("ID"); }
	int enable() const { return getInt("enable"); }
	/// Unix time, whole seconds.
	double begin() const { return getInt("begin"); }
	double end() const { return getInt("end"); }
	int itemId() const { return getInt("item_id"); }
	int itemType() const { return getInt("item_type"); }
	int itemVol() const { return getInt("item_vol"); }
	int limitNum() const { return getInt("limit_num"); }
	std::string name() const { return getString("name"); }
	int priority() const { return getInt("priority"); }
	int buyCount() const { return getInt("buy_count"); }

	// --- of a card on offer
	int gra_id() const { return getInt("gra_id"); }
	int heika() const { return getInt("heika"); }
	int rarity() const { return getInt("rarity"); }
	int rank() const { return getInt("rank"); }
	int unit() const { return getInt("unit"); }
};
