// The special skills of all units of a battle.
#pragma once

#include "Classes/battle/Skill/SpecialSkillOne.h"

class SpecialManager final : public Object {
public:
	static Ref<SpecialManager> create();
	~SpecialManager() override { dealloc(); }
	bool init() { return true; }
	void dealloc();

	/// Builds the unit's skill and gives the unit its id. Nothing without a record.
	void setSpecialData(ZKUnitBase* unit, Dictionary* record);
	/// By a unit's `getActiveID`; null for none.
	SpecialSkillOne* getSpecialSkillOneForNum(int id) const;

	/// A special skill is being presented, and no other can start.
	bool getIsPlayFlag() const { return isPlaying_; }
	void setPlayFlag(bool isPlaying) { isPlaying_ = isPlaying; }

	void updateFrame(float seconds);
	void updateView();
	void updateFrameSkillReset();

private:
	std::vector<Ref<SpecialSkillOne>> skills_;
	bool isPlaying_ = false;
};
