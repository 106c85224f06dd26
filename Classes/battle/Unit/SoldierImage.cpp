/*
 * Sets up a unit's armature as a waiting soldier, changes his action on request and moves his
 * frames on. For act() death is final: once he is dying, no other action is taken.
 */
#include "Classes/battle/Unit/SoldierImage.h"

#include "Classes/battle/Sprite/BattleArmature.h"
#include "engine/base/Notices.h"
#include "util/comController.h"

Ref<SoldierImage> SoldierImage::create(int unitID, const Dictionary* unit, UnitDirection direction)
{
	return make<SoldierImage>(unitID, unit, direction);
}

bool SoldierImage::init(int unitID, const Dictionary* unit, UnitDirection direction)
{
	const BattleArmature* const armature = BattleArmature::unit(unitID);
	setAnimeEditerData(armature->getFile(), armature->getName(), armature->getName());
	setActionFrameCountData(comController::getDictParamDict(unit, "graphic_data"));
	setAnchorPoint(0, 0);
	setCascadeColor(true);
	setCascadeOpacity(true);
	setLoopFlag(false);
	setAction(wait);
	face(direction);
	// Action and direction are set by now, so he is drawn the right way round even before the
	// first step().
	viewUpdate();
	return true;
}

void SoldierImage::observe(Callback<Object*> attackStart, Callback<Object*> attackEnd, Callback<Object*> dieEnd)
{
	notices::observe("EVENT_BATTLEUNIT_ACTION_ATTACK_START", std::move(attackStart));
	notices::observe("EVENT_BATTLEUNIT_ACTION_ATTACK_END", std::move(attackEnd));
	notices::observe("EVENT_BATTLEUNIT_ACTION_DIE_END", std::move(dieEnd));
}

bool SoldierImage::act(UnitAction action)
{
	if (getUnitAction() == action || getAction() == die)
		return false;
	// The number is passed on as it is, so the values of UnitAction have to agree with the action
	// numbers of the base class.
	setAction(int(action));
	if (action == UnitAction::die)
		setLoopFlag(false);
	return true;
}

void SoldierImage::step()
{
	frameUpdate();
	viewUpdate();
}
