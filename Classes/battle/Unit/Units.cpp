/*
 * Copies a side of the field into a list and searches, merges, filters and draws from such lists.
 * Random picks go through the battle's own generator, so each pick from a filled list moves its
 * sequence on by one number.
 */
#include "Classes/battle/Unit/Units.h"

#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Random.h"

Units getSide(bool enemies)
{
	const fieldImage& field = *screenBattle::sharedInstance()->getFieldImage();
	return enemies ? Units(field.getEnemyUnits().begin(), field.getEnemyUnits().end())
	               : Units(field.getUnits().begin(), field.getUnits().end());
}

bool contains(const Units& units, const ZKUnitBase* unit)
{
	return std::ranges::find(units, unit, &Ref<ZKUnitBase>::get) != units.end();
}

void addOnce(Units& units, ZKUnitBase* unit)
{
	if (unit && !contains(units, unit))
		units.push_back(unit);
}

void addOnce(Units& units, const Units& more)
{
	for (ZKUnitBase* unit : more)
		addOnce(units, unit);
}

// Works on its own copy, so the caller's list keeps the dead.
Units getLiving(Units units)
{
	std::erase_if(units, [](const ZKUnitBase* unit) { return unit->isDie(); });
	return units;
}

ZKUnitBase* pickAtRandom(const Units& units)
{
	// With three units a fraction of 0.7 picks int(2.1), the last one.
	return units.empty() ? nullptr : units[std::size_t(drawBelow(int(units.size())))].get();
}

double drawFraction()
{
	return battleDataController::sharedInstance()->getRandom().nextFraction();
}
