/*
 * Searches the castle table by walking through its entries, because the lookups go by fields of
 * the records and not by the table's keys.
 */
#include "model/RegionMapData.h"

#include "net/QVDataPool.h"

Ref<RegionMapData> RegionMapData::createByID(int area, int castle)
{
	if (const Dictionary* castles = getDataPool())
		for (auto entry : *castles)
			if (auto* record = as<Dictionary>(entry.value)) {
				Ref<RegionMapData> data = create(record);
				// Both IDs must match: castle 3 of area 1 is not castle 3 of area 2.
				if (data->getAreaID() == area && data->getCastleID() == castle)
					return data;
			}
	return nullptr;
}

Dictionary* RegionMapData::getDataPool()
{
	return dataPool().getDictionary("st.map_data");
}

std::map<int, int> RegionMapData::getCastlesInArea()
{
	// An area appears with its first castle, so one without castles has no entry. Castles in areas
	// 1, 1 and 3 give {1: 2, 3: 1}.
	std::map<int, int> counts;
	if (const Dictionary* castles = getDataPool())
		for (auto entry : *castles)
			if (auto* record = as<Dictionary>(entry.value))
				++counts[create(record)->getAreaID()];
	return counts;
}
