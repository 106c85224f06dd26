// The frame of the exchange of miles: two fixed shops in the place of those of the medals.
#pragma once

#include "Classes/WithFooterScene/Exchange/ExchangePrizeLayer.h"
#include "net/QVDataPool.h"

class MileExchangeLayer : public ExchangePrizeLayer {
protected:
	enum Shop { platinumShop, normalShop };

	MileExchangeLayer() { shopID_ = normalShop; }

private:
	std::string getFolder() const override { return "11_16_2_mile_exchange"; }
	std::string getPageBarLayout() const override { return "11_16_2_page"; }
	void initShops() override
	{
		for (const Shop shop : {platinumShop, normalShop})
			initTab(shop, shop);
		readCurrency(dataPool().getDictionary("mile_info"));
	}
	/// Nothing to fetch: the lists of both shops have come with the page.
	void requestShop() override { callExchangeListSuccess(); }
};
