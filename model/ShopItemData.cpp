#include "model/ShopItemData.h"

#include "net/QVDataPool.h"

Dictionary* ShopItemData::getDataPool()
{
	return QVDataPool::getInstance().getDictionary("st.shop_item_data");
}
