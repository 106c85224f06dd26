// The player's state on the conquest map. Regions are numbered from 1 to 12.
#pragma once

#include "model/DataModelBase.h"

class MapData : public DataModelBase {
public:
	/// By the last reply; answers 0 when there was none.
	static Ref<MapData> create();
	static Ref<MapData> create(Dictionary* record) { return createModel<MapData>(record); }
	/// May be null.
	static Dictionary* getDataPool();

	int getMapNumber() const { return getInt("map_number"); }
	int getCurrentMapNumber() const { return getInt("current_map_number"); }
	int getLimitMapNumber() const { return getInt("limit_map_number"); }
	/// The current map, but not beyond the last one that is open.
	virtual int getCurrentMapNumberWithLimit() const { return std::min(getCurrentMapNumber(), getLimitMapNumber()); }
	int getCanOccupy() const { return getInt("can_occupy"); }

	// --- the last castle that was taken
	int getLastOccupyMapNumber() const { return getInt("last_occupy_map_number"); }
	int getLastOccupyAreaID() const { return getInt("last_occupy_area_id"); }
	int getLastOccupyCastleID() const { return getInt("last_occupy_castle_id"); }
	std::string getLastOccupyDialogText() const { return getString("last_occupy_dialog_text"); }

	/// The points that were spent on a castle. Places are the ids themselves, so 0 is nowhere.
	int getCastleUsedPoint(int area, int castle) const;

	/// "蝦夷" to "琉球"; "" for any other number.
	static std::string getAreaName(int region);
};
