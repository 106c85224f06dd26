/*
 * Keeps every unit's passive skills in one flat list and decides when their parts are shown.
 * getStartPassive asks each skill to check itself; a due part comes back through present, or
 * through addStacks when its cut-in cannot start. playStacks later tests the waiting parts again
 * and plays them in order. The skip flag gates both ways and is lifted by the first check made in
 * another frame.
 */
#include "Classes/battle/Skill/PassiveManager.h"

#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Skill/effectCutin.h"
#include "Classes/battle/screenBattle.h"

Ref<PassiveManager> PassiveManager::create()
{
	return make<PassiveManager>();
}

void PassiveManager::setPassiveData(ZKUnitBase* unit, const Array* records)
{
	for (int slot = 0; records && slot < std::min(records->size(), ZKUnitBase::passiveSlots); ++slot) {
		const Ref<PassiveUnitOne> skill = make<PassiveUnitOne>();
		skill->setPassiveData(unit, records->get<Dictionary>(slot), slot);
		// The id is the index that the push_back below fills: with three skills held, the next
		// gets 3. Removing or reordering skills would break the ids already handed out.
		unit->setPassiveID(slot, int(skills_.size()));
		skills_.push_back(skill);
	}
}

PassiveUnitOne* PassiveManager::getPassiveSkillOneForNum(int id) const
{
	// A negative id turns into a huge unsigned number, so the one comparison rejects it too.
	return std::size_t(id) < skills_.size() ? skills_[std::size_t(id)].get() : nullptr;
}

// --- firing ----------------------------------------------------------------------------------------------------------

bool PassiveManager::mayFireIn(int frame)
{
	if (frame != skipFrame_)
		setPassiveSkipFlag(false, -1);
	return playsCutins_;
}

void PassiveManager::getStartPassive(PassiveTiming timing, int frame)
{
	if (mayFireIn(frame))
		for (PassiveUnitOne* skill : skills_)
			skill->checkActivePassive(timing, frame);
}

void PassiveManager::getStartPassiveMugen(PassiveTiming timing, int frame)
{
	if (mayFireIn(frame))
		for (PassiveUnitOne* skill : skills_)
			skill->checkActivePassiveMugen(timing, frame);
}

void PassiveManager::present(PassiveUnitOne* skill, PassiveOne* part)
{
	skill->playPassiveEffect(part, true);
	presented_ = part;
	screenBattle::sharedInstance()->getUIImage()->createOugiWindowForSkillAppear(skill);
}

// --- the stack -------------------------------------------------------------------------------------------------------

void PassiveManager::addStacks(PassiveUnitOne* skill, PassiveOne* part)
{
	// A part that waits is not done yet and may come due again in later frames; it still gets one
	// entry.
	if (std::ranges::none_of(stack_, [&](const PassiveStackEntry& entry) { return entry.part == part; }))
		stack_.push_back({skill, part});
}

void PassiveManager::playStacks()
{
	if (stack_.empty() || effectCutin::sharedInstance()->getPlayCutin())
		return;
	// What these entries set off in turn waits for the next call.
	for (std::size_t left = stack_.size(); left > 0; --left) {
		const auto [skill, part] = stack_.front();
		stack_.erase(stack_.begin());
		// The owner may have died or the condition lapsed while the part waited; such an entry is
		// dropped.
		if (!part->checkActivePassive(PassiveTiming::any, 0))
			continue;
		if (part->playCutin() && playsCutins_)
			return present(skill, part);
		skill->playPassiveEffect(part, false);
		presented_ = part;
		// Besides ending the show, this marks the part as done, so it cannot fire again.
		skipNowPassiveSkill();
	}
}

void PassiveManager::setPassiveSkipFlag(bool skips, int frame)
{
	playsCutins_ = !skips;
	skipFrame_ = frame;
}

void PassiveManager::skipNowPassiveSkill()
{
	if (const Ref<PassiveOne> part = presented_.get())
		part->skipOneSkill();
	effectCutin::sharedInstance()->finishFadeOut();
}

// --- frames ----------------------------------------------------------------------------------------------------------

void PassiveManager::updateFrame(float seconds)
{
	for (PassiveUnitOne* skill : skills_)
		skill->updateFrame(seconds);
}

void PassiveManager::updateView()
{
	for (PassiveUnitOne* skill : skills_)
		skill->updateView();
}
