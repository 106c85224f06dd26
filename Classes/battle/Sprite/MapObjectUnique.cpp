/*
 * Stores the folder and number of a decoration and takes its map point as the position unchanged,
 * without turning y round as MapObjectRoop does.
 */
#include "Classes/battle/Sprite/MapObjectUnique.h"

Ref<MapObjectUnique> MapObjectUnique::create(int folder, int uniqueID, Point mapPoint)
{
	const Ref<MapObjectUnique> object(new MapObjectUnique);
	return object->initByObjectIDAndPosition(folder, uniqueID, mapPoint) ? object : nullptr;
}

bool MapObjectUnique::initByObjectIDAndPosition(int folder, int uniqueID, Point mapPoint)
{
	folder_ = folder;
	uniqueID_ = uniqueID;
	setPosition(mapPoint);
	return true;
}
