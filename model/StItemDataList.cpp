#include "model/StItemDataList.h"

#include "net/QVDataPool.h"

Ref<StItemDataList> StItemDataList::getItemDataList()
{
	return create(QVDataPool::getInstance().getDictionary("st.item_data"));
}
