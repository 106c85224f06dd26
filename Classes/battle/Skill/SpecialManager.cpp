/*
 * Holds the special skills of a battle in one list and passes each frame on to them. A skill's id
 * is its index there, so entries must not be moved or removed singly while units keep their ids.
 */
#include "Classes/battle/Skill/SpecialManager.h"

#include "Classes/battle/Skill/effectCutin.h"

Ref<SpecialManager> SpecialManager::create()
{
	return make<SpecialManager>();
}

void SpecialManager::dealloc()
{
	// The list is emptied first, so a second call, as from the destructor, finds nothing.
	for (const auto skills = std::exchange(skills_, {}); SpecialSkillOne * skill : skills)
		skill->dealloc();
}

void SpecialManager::setSpecialData(ZKUnitBase* unit, Dictionary* record)
{
	const Ref<SpecialSkillOne> skill = SpecialSkillOne::create(record, unit->getActiveLevel());
	if (!skill)
		return;
	skill->setVisible(false);
	unit->setActiveID(int(skills_.size()));
	skills_.push_back(skill);
	if (!unit->isEnemy())
		effectCutin::sharedInstance()->preload(unit->getUnitDic());
}

SpecialSkillOne* SpecialManager::getSpecialSkillOneForNum(int id) const
{
	// An id of -1 becomes a huge index and so gives null.
	return std::size_t(id) < skills_.size() ? skills_[std::size_t(id)].get() : nullptr;
}

void SpecialManager::updateFrame(float seconds)
{
	for (SpecialSkillOne* skill : skills_)
		skill->updateFrame(seconds);
}

void SpecialManager::updateView()
{
	for (SpecialSkillOne* skill : skills_)
		if (skill->isVisible())
			skill->updateView();
}

void SpecialManager::updateFrameSkillReset()
{
	for (SpecialSkillOne* skill : skills_)
		skill->updateFrameSkillReset();
}
