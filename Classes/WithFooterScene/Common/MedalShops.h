// Every road to the medal exchange asks for the list of shops, and then for the prizes of the first.
#pragma once

#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

/// The second step. Without a shop it only logs, and calls nobody.
inline void callFirstShopPrizeList(Callback<> onSuccess, Callback<> onError = {}, int tag = -1)
{
	const Array* const shops = dataPool().getArray("medal_shop_list");
	if (!shops || shops->isEmpty()) {
		LOG_INFO("no shop list");
		return;
	}
	const int first = comController::getDictParamInt(comController::getArrayParamDict(shops, 0), "ID");
	QVAPIHelper::callExchangePrizeList(first, onSuccess, onError, tag);
}
