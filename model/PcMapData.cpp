/*
 * Builds the model on the pool's "pc" record, the player's own.
 */
#include "model/PcMapData.h"

#include "net/QVDataPool.h"

Ref<PcMapData> PcMapData::create()
{
	return create(getDataPool());
}

Dictionary* PcMapData::getDataPool()
{
	return dataPool().getDictionary("pc");
}
