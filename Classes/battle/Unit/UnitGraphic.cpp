/*
 * Copies the fight graphics of a unit from its record into plain fields, once, in the constructor.
 * Whole numbers and factors have a reader each, as the record holds factors in ten-thousandths.
 */
#include "Classes/battle/Unit/UnitGraphic.h"

#include "util/comController.h"

UnitGraphic::UnitGraphic(const Dictionary* record)
{
	const auto read = [&](const char* key) { return comController::getDictParamInt(record, key); };
	// A stored 12500 becomes 1.25. Without a record or key the factor is 1, which changes nothing,
	// while a stored 0 stays 0.
	const auto readFactor = [&](const char* key) { return record && record->has(key) ? float(read(key)) / 10000 : 1; };

	role = Role(read("attack_action_type"));
	healPattern = read("attack_hit_pos_type");
	healFactor = readFactor("attack_factor");
	selfHealFactor = readFactor("attack_factor_ex");
	damageType = read("damage_type");
	launchFrame = read("attackeffect_attackmovewait");
	hitFrame = read("attackeffect_hit_frame");
	attackEffect = read("attackeffect_id");
	swingFrames = read("attackeffect_vector_count");
	swingWait = read("attackeffect_slashwait");
	objectSpeed = read("attackeffect_movespeed");
	objectStripFrames = read("attackeffect_object_allframe");
	objectLoopFrames = read("attackeffect_object_frame");
	hitEffect = read("attackhiteffect_id");
	hitEffectFrames = read("hitteffect_frame");
	areaSide = read("attack_area_s");
	areaFront = read("attack_area_f");
	areaBack = read("attack_area_b");
}
