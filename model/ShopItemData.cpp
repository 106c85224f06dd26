/*
 * Fetches the shop's table from the data pool, looked up anew on each call.
 */
#include "model/ShopItemData.h"

#include "net/QVDataPool.h"

Dictionary* ShopItemData::getDataPool()
{
	return dataPool().getDictionary("st.shop_item_data");
}
