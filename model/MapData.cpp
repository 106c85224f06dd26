/*
 * Builds the map model on the pool's "map" record, reads points by area and castle, and names the
 * regions.
 */
#include "model/MapData.h"

#include "model/ModelDataBase.h"
#include "net/QVDataPool.h"

#include <array>

Ref<MapData> MapData::create()
{
	return create(getDataPool());
}

Dictionary* MapData::getDataPool()
{
	return dataPool().getDictionary("map");
}

int MapData::getCastleUsedPoint(int area, int castle) const
{
	const Array* areas = getArray("castle_used_point");
	return areas ? ModelDataBase::getInt(areas->get<Array>(area), castle) : 0;
}

std::string MapData::getAreaName(int region)
{
	// The empty first name lets region numbers serve as indices: 1 gives "蝦夷", 12 "琉球".
	static constexpr std::array names = {"",     "蝦夷", "奥州", "関東", "北陸", "東海", "甲信",
	                                     "近畿", "山陽", "山陰", "四国", "九州", "琉球"};
	return region >= 0 && region < int(names.size()) ? names[std::size_t(region)] : "";
}
