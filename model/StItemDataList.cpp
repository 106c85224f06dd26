/*
 * Wraps the item table of the data pool in a new list object on each call.
 */
#include "model/StItemDataList.h"

#include "net/QVDataPool.h"

Ref<StItemDataList> StItemDataList::getItemDataList()
{
	return create(dataPool().getDictionary("st.item_data"));
}
