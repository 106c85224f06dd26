// What a skill changes, and the numbers by which it says how much and to whom.
#pragma once

#include "Classes/battle/Unit/ZKUnitBase.h"

enum class SkillParamKind {
	none = 0,
	maxHP = 1,
	healing = 2,
	damage = 3,
	attack = 4,
	defense = 5,
	seekRange = 6,
	attackRange = 7,
	attackInterval = 8,
	/// In hundredths of a point a frame.
	moveSpeed = 9,
	regeneration = 10,
	/// Percent points of damage dealt to all; 22 to 25 to one attribute.
	giveAll = 21,
	/// The same for damage taken.
	takeAll = 31,
	/// In hundredths of a point.
	maxSkillPoints = 41,
	skillPoints = 42,
	/// Changes nothing; a rate of it is one of the most skill points.
	skillPointRate = 43,
	currentHP = 101,
	/// As a rate, the share of the HP that is left.
	skillDamage = 102,
	/// The amount is the frames for which the unit is held.
	pushUp = 103,
};

/// One effect of a skill: a slot of a special skill, or a part of a passive one.
struct SkillImpact {
	SkillParamKind kind = SkillParamKind::none;
	int value = 0, valuePerLevel = 0;
	/// 0: the amount is a rate, in ten-thousandths of one of the unit's own values.
	int type = 0;
	/// 0 everybody, 1 to 4 one attribute, 11 and 12 one gender.
	int targetLimit = 0;
	/// 1 no castle parts, 2 only those, 3 no bosses, 4 only those.
	int enemyLimit = 0;

	bool isRate() const { return type == 0; }
	int getAmount(int level) const { return saturate(std::int64_t(valuePerLevel) * level + value); }
	/// Rates are weighed against the defence, fixed amounts aren't.
	DamageKind getDamageKind() const { return DamageKind(sum(type, 1)); }

	/// By the target limit.
	bool admits(const ZKUnitBase& unit) const;
	/// By the enemy limit, for which card units are plain soldiers.
	bool excludesRank(const ZKUnitBase& unit) const;
	/// The same for enemies only.
	bool excludesEnemy(const ZKUnitBase& unit) const { return unit.isEnemy() && excludesRank(unit); }
	/// The units that one of these two leaves.
	Units filter(Units units, bool enemiesOnly) const;
};
