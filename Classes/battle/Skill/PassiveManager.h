// The passive skills of all units of a battle. One part is presented at a time, while the battle waits; parts that fire
// meanwhile queue up in the stack.
#pragma once

#include "Classes/battle/Skill/PassiveUnitOne.h"

class PassiveManager final : public Object {
public:
	static Ref<PassiveManager> create();
	bool init() { return true; }

	/// Builds the unit's skills from its up to three records and gives the unit their ids.
	void setPassiveData(ZKUnitBase* unit, const Array* records);
	const std::vector<Ref<PassiveUnitOne>>& getPassiveUnits() const { return skills_; }
	/// By a unit's `getPassiveID`; null for none.
	PassiveUnitOne* getPassiveSkillOneForNum(int id) const;

	/// Fires the parts of that timing whose condition holds, in the battle's frame of that number.
	void getStartPassive(PassiveTiming timing, int frame);
	/// The same without the parts that deal damage.
	void getStartPassiveMugen(PassiveTiming timing, int frame);

	/// Unless the part waits already.
	void addStacks(PassiveUnitOne* skill, PassiveOne* part);
	/// Presents the next part that waits, once no cut-in runs.
	void playStacks();
	bool isStackPlay() const { return !stack_.empty(); }

	/// Applies a part whose cut-in has started, and opens the HUD's window for it.
	void present(PassiveUnitOne* skill, PassiveOne* part);
	/// No part is being presented any more.
	void forgetNowPassiveSkill() { presented_ = nullptr; }
	/// For the rest of that frame nothing new fires, and the stack is applied without a show.
	void setPassiveSkipFlag(bool skips, int frame);
	/// Ends the show that runs.
	void skipNowPassiveSkill();

	void updateFrame(float seconds);
	void updateView();

private:
	struct PassiveStackEntry {
		Ref<PassiveUnitOne> skill;
		Ref<PassiveOne> part;
	};

	bool mayFireIn(int frame);

	std::vector<Ref<PassiveUnitOne>> skills_;
	std::vector<PassiveStackEntry> stack_;
	Weak<PassiveOne> presented_;
	bool playsCutins_ = true;
	int skipFrame_ = -1;
};
