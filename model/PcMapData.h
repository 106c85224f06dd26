// The last castle that the player has seen taken on the conquest map.
#pragma once

#include "model/DataModelBase.h"

class PcMapData : public DataModelBase {
public:
	/// By the player's record; answers 0 when there is none.
	static Ref<PcMapData> create();
	static Ref<PcMapData> create(Dictionary* record) { return createModel<PcMapData>(record); }
	/// May be null.
	static Dictionary* getDataPool();

	int getLastOccupyMapNumber() const { return getInt("last_occupy_map_number"); }
	int getLastOccupyAreaID() const { return getInt("last_occupy_area_id"); }
	int getLastOccupyCastleID() const { return getInt("last_occupy_castle_id"); }
	int getCurrentMapNumber() const { return getInt("current_map_number"); }
};
