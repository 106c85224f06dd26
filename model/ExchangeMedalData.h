// One offer of the medal exchange.
#pragma once

#include "model/ExchangeOfferData.h"

class ExchangeMedalData : public ExchangeOfferData {
public:
	static Ref<ExchangeMedalData> create(Dictionary* record) { return createModel<ExchangeMedalData>(record); }

	/// The price in medals.
	int medalNum() const { return getInt("medal_num"); }
	/// How often it may be taken, as shown; "なし" for no limit.
	std::string medal_limit_dummy() const
	{
		const std::string text = getString("medal_limit_dummy");
		return text.empty() ? "なし" : text;
	}
};
