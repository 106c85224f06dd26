/*
 * Builds a decoration from an armature, places it on the map and passes its logic and view steps
 * on to the effect that it holds as a child. The effect loops, but starts with a span of frame 0
 * alone; setFrameIndexEnd() has to give it a later end before it can move.
 */
#include "Classes/battle/Sprite/MapObjectRoop.h"

#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Sprite/battleSprite.h"

static constexpr float mapTop = 1090;

Ref<MapObjectRoop> MapObjectRoop::create(int folder, int part, int action, Point mapPoint)
{
	const Ref<MapObjectRoop> object(new MapObjectRoop);
	return object->initByObjectIDAndPosition(folder, part, action, mapPoint) ? object : nullptr;
}

MapObjectRoop::MapObjectRoop() = default;
MapObjectRoop::~MapObjectRoop() = default;

bool MapObjectRoop::initByObjectIDAndPosition(int folder, int part, int action, Point mapPoint)
{
	BattleArmature* const armature = battleDataController::sharedInstance()->getArmature(
	    format("ViewerData/battleMap/map_obj_%d/", folder), format("map_obj_%d_%02d", folder, part));
	std::string movement = format("loop%d", action);
	// The second name is taken without asking whether the armature has it.
	if (!EffectImage::isContainArmatureName(armature->getFile(), armature->getName(), movement))
		movement = format("onetime%d", action);

	effect_ = BattleEffect::create(armature, 0, 0, movement);
	effect_->setLoopFlag(true);
	addChild(effect_);
	// The map's y counts downwards and the node's upwards, so a y of 300 is placed at 790. The
	// depth below is taken from the unturned y and becomes 301.
	setPosition(mapPoint.x, mapTop - mapPoint.y);
	tempZOrder_ = toInt(mapPoint.y + 1);
	return true;
}

void MapObjectRoop::setFrameIndexEnd(int frame)
{
	effect_->setAnimEnd(frame);
}

void MapObjectRoop::frameUpdate()
{
	effect_->frameUpdate();
}

void MapObjectRoop::viewUpdate()
{
	effect_->viewUpdate();
}

std::vector<Frame> MapObjectRoop::getanimeFrame(const std::string& baseName, int count)
{
	return battleSprite::getanimeFrame(baseName, count);
}
