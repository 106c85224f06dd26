// Keeps the place of a decoration that has no armature. It draws nothing.
#pragma once

#include "engine/scene/Sprite.h"
#include "util/Game.h"

class MapObjectUnique : public Sprite {
public:
	static Ref<MapObjectUnique> create(int folder, int uniqueID, Point mapPoint);
	bool initByObjectIDAndPosition(int folder, int uniqueID, Point mapPoint);

	int getFolder() const { return folder_; }
	int getUniqueID() const { return uniqueID_; }
	int getTempZOrder() const { return 0; }

private:
	int folder_ = 0, uniqueID_ = 0;
};
