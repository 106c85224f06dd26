// One castle of the conquest map, by the master table.
#pragma once

#include "model/DataModelBase.h"

#include <map>

class RegionMapData : public DataModelBase {
public:
	static Ref<RegionMapData> create(Dictionary* record) { return createModel<RegionMapData>(record); }
	/// Null when there is no such castle.
	static Ref<RegionMapData> createByID(int area, int castle);
	/// The table; may be null.
	static Dictionary* getDataPool();
	/// The number of castles by area id.
	static std::map<int, int> getCastlesInArea();

	int getID() const { return getInt("ID"); }
	int getAreaID() const { return getInt("area_id"); }
	int getCastleID() const { return getInt("castle_id"); }
	int getCastleRank() const { return getInt("castle_rank"); }
	int getPoint() const { return getInt("point"); }
	std::string getCastleName() const { return getString("castle_name"); }
};
