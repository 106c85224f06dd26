// One offer of the exchange of points for items.
#pragma once

#include "model/DataModelBase.h"

// Wraps an offer's record and looks a value up on every call. The offer and its item have separate
// keys, "exchange_id" and "id", and the times pass through getInt, which drops fractions before
// the result becomes a double.
class ExchangeItemData : public DataModelBase {
public:
	static Ref<ExchangeItemData> create(Dictionary* record) { return createModel<ExchangeItemData>(record); }

	int exchangeID() const { return getInt("exchange_id"); }
	int effect() const { return getInt("effect"); }
	int itemId() const { return getInt("id"); }
	int itemType() const { return getInt("type"); }
	/// Unix time, whole seconds.
	double begin() const { return getInt("begin"); }
	double end() const { return getInt("end"); }
	std::string name() const { return getString("name"); }
	int cost() const { return getInt("cost"); }
	int limitTimes() const { return getInt("limit_times"); }
	int buyTimes() const { return getInt("buy_times"); }
	bool isExchange() const { return getInt("isExchange") != 0; }
};
