/*
 * Tells which units one effect of a skill may reach, by attribute, gender and rank.
 */
#include "Classes/battle/Skill/SkillParamKind.h"

bool SkillImpact::admits(const ZKUnitBase& unit) const
{
	// Limit 11 admits gender 0 and limit 12 gender 1.
	constexpr int firstGender = 11;
	if (targetLimit >= 1 && targetLimit <= 4)
		return unit.getAtrr() == targetLimit;
	if (targetLimit == firstGender || targetLimit == firstGender + 1)
		return unit.getGender() == targetLimit - firstGender;
	// A limit outside these groups, such as 5, admits nobody.
	return targetLimit == 0;
}

bool SkillImpact::excludesRank(const ZKUnitBase& unit) const
{
	enum { noCastleParts = 1, onlyCastleParts, noBosses, onlyBosses };
	const bool isBoss = unit.getEnemyType() == EnemyRank::boss;
	switch (enemyLimit) {
	case noCastleParts:
		return unit.isSilentCastleUnit();
	case onlyCastleParts:
		return !unit.isSilentCastleUnit();
	case noBosses:
		return isBoss;
	case onlyBosses:
		return !isBoss;
	default:
		return false;
	}
}

Units SkillImpact::filter(Units units, bool enemiesOnly) const
{
	// The list came by value, so the caller's own units stay as they were.
	std::erase_if(units,
	              [&](const ZKUnitBase* unit) { return enemiesOnly ? excludesEnemy(*unit) : excludesRank(*unit); });
	return units;
}
