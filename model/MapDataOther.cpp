#include "model/MapDataOther.h"

#include "net/QVDataPool.h"

Ref<MapDataOther> MapDataOther::create()
{
	return create(getDataPool());
}

Dictionary* MapDataOther::getDataPool()
{
	return QVDataPool::getInstance().getDictionary("other_map");
}
