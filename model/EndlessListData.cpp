#include "model/EndlessListData.h"

#include "net/QVDataPool.h"

Ref<EndlessListData> EndlessListData::create(int scenario)
{
	return create(QVDataPool::getInstance().getDictionary("endless.list." + std::to_string(scenario)));
}
