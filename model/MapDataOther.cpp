/*
 * Builds the model on the pool's "other_map" record instead of "map".
 */
#include "model/MapDataOther.h"

#include "net/QVDataPool.h"

Ref<MapDataOther> MapDataOther::create()
{
	return create(getDataPool());
}

Dictionary* MapDataOther::getDataPool()
{
	return dataPool().getDictionary("other_map");
}
