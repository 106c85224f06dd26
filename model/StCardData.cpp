/*
 * Finds a card's master record by its ID, which becomes the last part of the path: 12 reads
 * "st.card_data.12".
 */
#include "model/StCardData.h"

#include "net/QVDataPool.h"

Ref<StCardData> StCardData::createWithID(int card)
{
	Dictionary* record = dataPool().getDictionary("st.card_data." + std::to_string(card));
	// Tested before `create`, so that an unknown ID gives null and not a model without data.
	return record ? create(record) : nullptr;
}
