// The base of a special skill and of one part of a passive skill: how an amount follows from level and target, and how
// it changes a unit's skill layer.
#pragma once

#include "Classes/battle/Skill/SkillParamKind.h"

class SkillBase : public Sprite {
public:
	int getLevel() const { return level_; }
	virtual int getSkillType() const { return 0; }
	SkillParamKind getChangeParam() const { return impact_.kind; }

	/// Whether the unit passes the target limit.
	bool checkActiveEnemy(const ZKUnitBase* unit) const { return impact_.admits(*unit); }

	/// At its level, as the record has it.
	int getImpactValue() const { return impact_.getAmount(level_); }
	/// A rate becomes that share of the unit's value, rounded away from 0 from a tenth on. A value of 0 gives the rate
	/// itself.
	int getImpactValueForRate(const ZKUnitBase* unit) const;
	/// The same from the unit's values after the change, for the numbers that roll up.
	int getImpactValueReverse(const ZKUnitBase* unit) const;

	/// Adds to the skill layer, and takes the same away again.
	void changeParametor(ZKUnitBase* unit);
	void resetParametor(ZKUnitBase* unit);

	virtual void stopCutin() {}
	/// With the seconds of the logic frame.
	virtual void updateFrame(float) {}
	virtual void updateView() {}

protected:
	/// The value of which a rate of that kind is a share, where both sorts of skills agree; else 0.
	static int getRateBase(SkillParamKind kind, const ZKUnitBase& unit);
	/// The give or take rate that the kind names, in one layer; null for other kinds.
	template <class Parameters>
	static auto* findDamageRate(SkillParamKind kind, Parameters& parameters, bool inSkillLayer)
	{
		const bool isGiven = kind < SkillParamKind::takeAll;
		auto& rates = isGiven ? parameters.give : parameters.take;
		auto& layer = inSkillLayer ? rates.skill : rates.base;
		const auto at = std::size_t(kind) - std::size_t(isGiven ? SkillParamKind::giveAll : SkillParamKind::takeAll);
		return at < layer.size() ? &layer[at] : nullptr;
	}
	/// Gunners deal half as much again. Against a castle, where every silent unit is hit, a skill on all deals a third.
	static int adjustDamage(int amount, const ZKUnitBase& user, bool hitsAll);
	/// Kinds 41 and 42.
	static void changeSkillPoints(SkillParamKind kind, int amount, bool bySpecial);

	/// One entry of the battle's skill log: who used the skill, and its id under that key.
	static void logUse(const ZKUnitBase* user, const char* key, int id);

	/// Reads the effect that its targets will show, if it gives or drains HP over time.
	void preloadRegeneration(const SkillImpact& impact) const;

	SkillImpact impact_;
	int level_ = 1, effectID_ = 0;

private:
	int roundShare(float share) const;
	void addToSkillLayer(ZKUnitBase& unit, int amount) const;
};
