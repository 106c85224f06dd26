// Another player's state on the conquest map.
#pragma once

#include "model/MapData.h"

class MapDataOther : public MapData {
public:
	/// By the last reply; answers 0 when there was none.
	static Ref<MapDataOther> create();
	static Ref<MapDataOther> create(Dictionary* record) { return createModel<MapDataOther>(record); }
	/// May be null.
	static Dictionary* getDataPool();
};
