// One passive skill of one unit, with its up to three parts.
#pragma once

#include "Classes/battle/Skill/PassiveOne.h"

class PassiveUnitOne final : public Object {
public:
	enum class State { unfired = 0, changedValues = 1, healedOrDamaged = 2 };

	bool init() { return true; }
	/// The slot is the skill's place among the unit's three, and chooses the level. The record stays as it is.
	void setPassiveData(ZKUnitBase* unit, const Dictionary* record, int slot);
	/// The part-th entry of each of the record's lists, with its texts; null when the record has no such part.
	static Ref<Dictionary> getDataForNum(const Dictionary* record, int part, int level);

	// --- for the HUD -------------------------------------------------------------------------------------------------

	/// Null once it has left the field.
	ZKUnitBase* getOwner() const { return owner_; }
	int getPassiveDataID() const { return id_; }
	int getPassiveLv() const { return level_; }
	const std::string& getName() const { return name_; }
	const std::string& getDescription() const { return description_; }
	const std::string& getDescription2() const { return description2_; }
	/// By the part that fired last.
	State getState() const { return state_; }
	/// The number of its icon, by its first part; −1 for none.
	int getPassiveType() const;

	const std::vector<Ref<PassiveOne>>& getPassives() const { return parts_; }
	/// Its first part, or null.
	PassiveOne* getPassiveSkillOneForNum() const { return parts_.empty() ? nullptr : parts_.front().get(); }

	// --- firing ------------------------------------------------------------------------------------------------------

	/// Plays the first part whose condition holds and stacks the others.
	void checkActivePassive(PassiveTiming timing, int frame);
	/// The same without the parts that deal damage.
	void checkActivePassiveMugen(PassiveTiming timing, int frame);
	/// Applies a part to its targets, with its cover or without.
	void playPassiveEffect(PassiveOne* part, bool withEffect);

	void updateFrame(float seconds);
	void updateView();

private:
	void fireIfDue(PassiveOne& part, PassiveTiming timing, int frame);

	std::vector<Ref<PassiveOne>> parts_;
	Weak<ZKUnitBase> owner_;
	std::string name_, description_, description2_;
	int id_ = 0, level_ = 1;
	State state_ = State::unfired;
};
