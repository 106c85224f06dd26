/*
 * Builds a map's scenery from its record and keeps it moving. init makes the ground first, then
 * one object for each entry of the decoration list, and hangs them on the caller's parent node.
 * ground_ and decorations_ keep hold of what setVisible, frameUpdate and viewUpdate have to reach
 * later. What stands before or behind the units is settled once, by the z-order on the parent.
 */
#include "Classes/battle/Field/BattleMap.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Models/Arithmetic.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Shows/MirroredCopies.h"
#include "Classes/battle/Sprite/MapObjectRoop.h"
#include "Classes/battle/Sprite/MapObjectUnique.h"
#include "model/DataController.h"
#include "util/FileResource.h"
#include "util/comController.h"

namespace {

// Lifts a decoration over the units. In a preview it also lifts it over the ground, which lies at
// 1000 there.
constexpr int beforeUnits = 2000;

/// Without a number, and for number 1, it is the usual plain.
int readScenery(const Dictionary* record, const char* key)
{
	constexpr int plain = 111;
	const Object* const value = comController::getDictParamObject(record, key);
	return !value || intOf(value) == 1 ? plain : intOf(value);
}

} // namespace

Ref<BattleMap> BattleMap::create(const Dictionary* record, Node* parent, Use use)
{
	return make<BattleMap>(record, parent, use);
}

// Defined here because the header only declares MapObjectRoop, and destroying the vector of
// references needs the whole class.
BattleMap::BattleMap() = default;
BattleMap::~BattleMap() = default;

bool BattleMap::init(const Dictionary* record, Node* parent, Use use)
{
	const Ref<Sprite> ground = createPlacedSprite(FileResource::getBattleBG(readScenery(record, "gra_id")), {}, {});
	if (!ground->getTexture())
		LOG_WARNING(use == Use::secondField ? "Not Find NextMap JPEG File" : "Not Find Map JPEG File");
	addMirroredCopies(*ground, {{-1, 0}, {1, 0}}); // a quake would bare its sides
	ground_ = ground;
	parent->addChild(ground_, use == Use::preview ? 1000 : 0);

	const int list = readScenery(record, "use_objectlist_id");
	if (const Ref<Dictionary> entries = battleDataController::sharedInstance()->getMapObjectDataForNum(list))
		for (const auto entry : *entries)
			addDecoration(list, DataController::convartPICOJSONSTR2CCDICTIONARY(textOf(entry.value)), parent, use);

	// Both run once after the decorations exist, so that none is drawn before its first update;
	// hiding them has to wait for the full list too.
	frameUpdate();
	viewUpdate();
	setVisible(use != Use::secondField);
	return true;
}

void BattleMap::addDecoration(int list, const Dictionary* entry, Node* parent, Use use)
{
	const auto read = [entry](const char* key) { return comController::getDictParamInt(entry, key); };
	const Point point{float(read("point_x")), float(read("point_y"))};
	// In a field such an entry becomes an ordinary decoration. A unique object isn't put into
	// decorations_, so setVisible and the updates pass it by.
	if (use == Use::preview && read("unique_id") != 0) {
		const Ref<MapObjectUnique> unique = MapObjectUnique::create(list, read("unique_id"), point);
		parent->addChild(unique, unique->getTempZOrder());
		return;
	}
	const Ref<MapObjectRoop> decoration = MapObjectRoop::create(list, read("gra_id"), read("action_list_id"), point);
	decoration->setFrameIndexEnd(read("frame"));
	// With priority 0 and a z-order of its own of 5, a decoration goes to 5 in a field and to 2005
	// in a preview.
	const bool isInFront = use == Use::preview || read("priority") != 0;
	parent->addChild(decoration, sum(decoration->getTempZOrder(), isInFront ? beforeUnits : 0));
	decorations_.push_back(decoration);
}

void BattleMap::setVisible(bool visible)
{
	ground_->setVisible(visible);
	for (MapObjectRoop* const decoration : decorations_)
		decoration->setVisible(visible);
}

void BattleMap::frameUpdate()
{
	for (MapObjectRoop* const decoration : decorations_)
		decoration->frameUpdate();
}

void BattleMap::viewUpdate()
{
	for (MapObjectRoop* const decoration : decorations_)
		decoration->viewUpdate();
}
