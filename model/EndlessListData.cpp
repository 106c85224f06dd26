/*
 * Wraps the pool's record for a scenario number; without one the model still exists.
 */
#include "model/EndlessListData.h"

#include "net/QVDataPool.h"

Ref<EndlessListData> EndlessListData::create(int scenario)
{
	return create(dataPool().getDictionary("endless.list." + std::to_string(scenario)));
}
