// One offer of the mile exchange.
#pragma once

#include "model/ExchangeOfferData.h"

class ExchangeMileData : public ExchangeOfferData {
public:
	static Ref<ExchangeMileData> create(Dictionary* record) { return createModel<ExchangeMileData>(record); }

	/// The price in miles.
	int point_num() const { return getInt("point_num"); }
	int is_platinum() const { return getInt("is_platinum"); }
	int mile_shop_id() const { return getInt("mile_shop_id"); }
	/// How often it may be taken, as shown.
	std::string exchange_limit_view() const { return getString("exchange_limit_view"); }
};
