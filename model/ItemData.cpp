/*
 * Looks up items in the master list and the player's counts in the pool's "pc.item" array, where
 * the item id is the index.
 */
#include "model/ItemData.h"

#include "model/StItemDataList.h"
#include "net/QVDataPool.h"

namespace {
constexpr int presentTicket = 105;
}

Ref<ItemData> ItemData::createHaveItemData(int item)
{
	const Ref<ItemData> data = StItemDataList::getItemDataList()->getItemData(item);
	// An empty record lets the getters run on an unknown item.
	if (!data->getRecord())
		data->set(Dictionary::create());
	return data;
}

int ItemData::getHaveItemCount(int item)
{
	return getArrayInt(dataPool().getArray("pc.item"), item);
}

int ItemData::getPresentTicketCount()
{
	return getHaveItemCount(presentTicket);
}

std::string ItemData::getPresentTicketName()
{
	return createHaveItemData(presentTicket)->name();
}
