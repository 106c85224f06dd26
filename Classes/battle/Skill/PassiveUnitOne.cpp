/*
 * Cuts a skill's record into parts and links them with the manager. A check runs over the parts
 * through fireIfDue, which hands a due part to the manager, to be presented at once or stacked.
 * Either way it returns to playPassiveEffect, which applies it to its targets and then shows or
 * merely logs it. The first part also supplies the icon for the HUD.
 */
#include "Classes/battle/Skill/PassiveUnitOne.h"

#include "Classes/battle/Skill/PassiveManager.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "model/Records.h"
#include "util/comController.h"

namespace {

constexpr int mostParts = 3;

// Each key names a list in the record with one entry per part. A key that
// PassiveOne::initWithParam reads must stand here, or be set in getDataForNum as skillLevel is.
constexpr const char* partKeys[] = {"useEffectID", "checkActive", "checkPos1",   "checkPos2",        "checkProvision",
                                    "checkValue",  "checkType",   "checkRange1", "checkRange2",      "checkLimit",
                                    "impactType",  "changeParam", "impactValue", "impactLevelValue", "enemyLimitType"};

// The order is the numbering that getPassiveType returns, from damageIcon at 0 to enemyDefenseIcon
// at 10.
enum Icon {
	noIcon = -1,
	damageIcon = 0,
	hpIcon,
	attackIcon,
	defenseIcon,
	speedIcon,
	rangeIcon,
	skillPointIcon,
	otherIcon,
	enemyDamageIcon,
	enemyAttackIcon,
	enemyDefenseIcon
};

} // namespace

void PassiveUnitOne::setPassiveData(ZKUnitBase* unit, const Dictionary* record, int slot)
{
	// The skill then stays without owner and parts and never fires, but the manager still lists
	// it, so the ids remain in step.
	if (!record || record->isEmpty())
		return;
	const auto readText = [&](const char* key) { return Records::getText(record, key); };
	owner_ = unit;
	id_ = comController::getDictParamInt(record, "ID");
	level_ = unit->getPassiveLevel(slot);
	name_ = readText("name");
	description_ = readText("description");
	description2_ = readText("description2");
	// Missing parts leave no gap: if entry 0 has none, entry 1 becomes parts_[0] and decides the
	// icon. id_ and level_ must be set before this loop.
	for (int i = 0; i < mostParts; ++i)
		if (const Ref<Dictionary> part = getDataForNum(record, i, level_))
			parts_.push_back(PassiveOne::create(unit, part, id_));
	LOG_DEBUG("_passives count %d", int(parts_.size()));
}

Ref<Dictionary> PassiveUnitOne::getDataForNum(const Dictionary* record, int part, int level)
{
	const Ref<Dictionary> data = Dictionary::create();
	for (const char* key : partKeys)
		if (const Array* const entries = record->get<Array>(key))
			data->set(key, Ref(entries->get(part)));
	// A first range of 0 marks a part that does not exist.
	if (comController::getDictParamInt(data, "checkRange1") == 0)
		return nullptr;
	data->set("skillLevel", level);
	for (const char* key : {"name", "description", "description2"})
		data->set(key, Ref(record->get(key)));
	return data;
}

int PassiveUnitOne::getPassiveType() const
{
	using enum SkillParamKind;
	if (parts_.empty()) {
		LOG_DEBUG("passiveData not find");
		return noIcon;
	}
	const int range = parts_.front()->getCheckRange1();
	// Only codes 11 and 12 lead to the enemy icons: an attack change with range 12 gives 9, with
	// range 13 it gives 2.
	const bool isOnEnemies = range == passive::anyOpponent || range == passive::allOpponents;
	switch (parts_.front()->getChangeParam()) {
	case none:
		return noIcon;
	case maxHP:
	case healing:
	case regeneration:
		return hpIcon;
	case damage:
		return isOnEnemies ? enemyDamageIcon : damageIcon;
	case attack:
		return isOnEnemies ? enemyAttackIcon : attackIcon;
	case defense:
		return isOnEnemies ? enemyDefenseIcon : defenseIcon;
	case seekRange:
	case attackRange:
		return rangeIcon;
	case attackInterval:
	case moveSpeed:
		return speedIcon;
	case maxSkillPoints:
	case skillPoints:
	case skillPointRate:
		return skillPointIcon;
	default:
		return otherIcon;
	}
}

// --- firing ----------------------------------------------------------------------------------------------------------

void PassiveUnitOne::checkActivePassive(PassiveTiming timing, int frame)
{
	for (PassiveOne* part : parts_)
		fireIfDue(*part, timing, frame);
}

void PassiveUnitOne::checkActivePassiveMugen(PassiveTiming timing, int frame)
{
	for (PassiveOne* part : parts_)
		if (part->getChangeParam() != SkillParamKind::damage)
			fireIfDue(*part, timing, frame);
}

void PassiveUnitOne::fireIfDue(PassiveOne& part, PassiveTiming timing, int frame)
{
	if (!part.checkActivePassive(timing, frame))
		return;
	PassiveManager* const manager = screenBattle::sharedInstance()->getFieldImage()->getPassiveManager();
	// A successful playCutin has marked the part as done. After a failed one it can come due again
	// in the next frame, where addStacks ignores the repeat.
	if (part.playCutin())
		manager->present(this, &part);
	else
		manager->addStacks(this, &part);
}

void PassiveUnitOne::playPassiveEffect(PassiveOne* part, bool withEffect)
{
	if (owner_)
		screenBattle::sharedInstance()->createSkillAppear(owner_->getPosition());
	const SkillParamKind kind = part->getChangeParam();
	Units reached;
	// The targets are chosen once, before the first is touched, so changes made by apply do not
	// alter the choice.
	for (const Units targets = part->getEffectRangeUnit(); ZKUnitBase * target : targets) {
		if (!part->checkActiveEnemy(target))
			continue;
		part->apply(*target);
		// Only units that were really affected get a piece of the cover. If there are none, state_
		// keeps its value and createSkillEffect ends the show at once.
		reached.push_back(target);
		state_ = kind == SkillParamKind::healing || kind == SkillParamKind::damage ? State::healedOrDamaged
		                                                                           : State::changedValues;
	}
	if (withEffect)
		part->createSkillEffect(reached);
	else
		part->log();
}

void PassiveUnitOne::updateFrame(float seconds)
{
	// apply makes a part visible, so those that have not fired yet are passed over.
	for (PassiveOne* part : parts_)
		if (part->isVisible() && part->isDone())
			part->updateFrame(seconds);
}

void PassiveUnitOne::updateView()
{
	for (PassiveOne* part : parts_)
		if (part->isVisible())
			part->updateView();
}
