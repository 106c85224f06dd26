/*
 * Answers a card's getters from a battle record, whose keys differ from those of an owned-card
 * record. Texts, face picture and unit id, which the base takes from the master record, come from
 * the battle record too. Nothing is stored here: each getter asks `getPcCard()` again.
 */
#include "model/CardDataBattle.h"

#include "util/comController.h"

int CardDataBattle::getCardID() const
{
	return comController::getDictParamInt(getPcCard(), "ID");
}

int CardDataBattle::getAtk() const
{
	return comController::getDictParamInt(getPcCard(), "attack_power");
}

int CardDataBattle::getDef() const
{
	return comController::getDictParamInt(getPcCard(), "defense_power");
}

int CardDataBattle::getFaceGraID() const
{
	return comController::getDictParamInt(getPcCard(), "face_gra_id");
}

int CardDataBattle::getUnitID() const
{
	return comController::getDictParamInt(getPcCard(), "unit_id");
}

std::string CardDataBattle::getCardTrueName() const
{
	return getString(getPcCard(), "true_name");
}

std::string CardDataBattle::getCardCatchPhrase() const
{
	return getString(getPcCard(), "catch_phrase");
}

std::string CardDataBattle::getCardSerif() const
{
	return getString(getPcCard(), "serif");
}

std::string CardDataBattle::getCardDescription() const
{
	return getString(getPcCard(), "description");
}

int CardDataBattle::getActiveID() const
{
	// The id sits one level down, inside `special_dat`, while its level lies directly in the
	// record.
	return comController::getDictParamInt(getPcCard(), "special_dat", "ID");
}

int CardDataBattle::getActiveIDLvl() const
{
	return comController::getDictParamInt(getPcCard(), "active_level");
}

int CardDataBattle::getPassiveID(int slot) const
{
	// `passive_dat` holds a dictionary per skill and `passive_levels` a number, so the same `slot`
	// must index both.
	const Array* skills = getArray(getPcCard(), "passive_dat");
	return comController::getDictParamInt(comController::getArrayParamDict(skills, slot), "ID");
}

int CardDataBattle::getPassiveIDLvl(int slot) const
{
	return comController::getArrayParamInt(getArray(getPcCard(), "passive_levels"), slot);
}
