/*
 * Turns a skill's impact into an amount for a unit and books it. A plain impact is taken as it
 * stands; a rate is a share of a base value from getRateBase, rounded by roundShare.
 * changeParametor adds the amount to the unit's skill layer and leaves the base alone, so
 * resetParametor can subtract it again. getImpactValueReverse reckons the number that a cover
 * shows after the change.
 */
#include "Classes/battle/Skill/SkillBase.h"

#include "Classes/battle/Skill/UnitEffectRecord.h"
#include "Classes/battle/screenBattle.h"

int SkillBase::getRateBase(SkillParamKind kind, const ZKUnitBase& unit)
{
	using enum SkillParamKind;
	const UnitParameters& values = unit.getParameters();
	switch (kind) {
	case maxHP:
	case healing:
	case regeneration:
		return values.maxHP.base;
	case damage:
		return unit.getAttackPerInterval();
	case attack:
		return values.attack.base;
	case defense:
		return values.defense.base;
	case attackInterval:
		return toInt(values.attackInterval.base);
	case moveSpeed:
		// Counted in hundredths, so 1.5 becomes 150 and small shares survive the rounding;
		// addToSkillLayer divides by 100 again.
		return toInt(values.moveSpeed.base * 100);
	default:
		const int* const rate = findDamageRate(kind, values, false);
		return rate ? *rate : 0;
	}
}

int SkillBase::roundShare(float share) const
{
	// Rounds away from zero: 12.3 becomes 13.2 before the conversion, and −12.3 becomes −13.2. A
	// share of exactly 0, as from a base of 0, yields the plain impact value instead: 1500 stays
	// 1500.
	return share == 0 ? getImpactValue() : toInt(share < 0 ? share - 0.9f : share + 0.9f);
}

int SkillBase::getImpactValueForRate(const ZKUnitBase* unit) const
{
	if (!impact_.isRate())
		return getImpactValue();
	int base = getRateBase(impact_.kind, *unit);
	// For the two ranges, the width of the area replaces the base found above.
	if (impact_.kind == SkillParamKind::seekRange)
		base = toInt(unit->getSeekSize().width);
	else if (impact_.kind == SkillParamKind::attackRange)
		base = toInt(unit->getAttackSize().width);
	// 10000 stands for the whole: a value of 1500 on a base of 2000 is a share of 300.
	return roundShare(float(base) * float(getImpactValue()) / 10000);
}

int SkillBase::getImpactValueReverse(const ZKUnitBase* unit) const
{
	using enum SkillParamKind;
	if (!impact_.isRate())
		return getImpactValue();
	const UnitParameters& values = unit->getParameters();
	int base = getRateBase(impact_.kind, *unit);
	switch (impact_.kind) {
	case damage:
		// Attack with its skill layer, times 60 / interval: (100 + 20) * (60 / 30) = 240. An
		// interval of 0 would divide by zero.
		base = values.attackInterval.base == 0
		           ? 0
		           : toInt(float(sum(values.attack.base, values.attack.skill)) * (60 / values.attackInterval.base));
		break;
	case seekRange:
		// Both ranges and regeneration are reckoned from what skills have added, not from the
		// base.
		base = values.seekRange.skill;
		break;
	case attackRange:
		base = values.attackRange.skill;
		break;
	case moveSpeed:
		base = toInt(values.moveSpeed.base);
		break;
	case regeneration:
		base = values.regeneration.skill;
		break;
	default:
		if (const int* const added = findDamageRate(impact_.kind, values, true))
			base = sum(base, *added);
	}
	// Multiplied in 64 bits: 3,000,000 * 1000 already exceeds an int.
	return roundShare(float(std::int64_t(base) * getImpactValue()) / 10000);
}

void SkillBase::changeParametor(ZKUnitBase* unit)
{
	const int amount = getImpactValueForRate(unit);
	addToSkillLayer(*unit, amount);
	// Current HP moves by the same amount as the maximum.
	if (impact_.kind == SkillParamKind::maxHP)
		unit->shiftHP(amount, std::numeric_limits<int>::max());
	changeSkillPoints(impact_.kind, amount, false);
}

void SkillBase::resetParametor(ZKUnitBase* unit)
{
	// For maximum HP, attack and defense the amount comes from the base, which skills do not
	// touch, so the same number is taken off that was added. HP and skill points are not moved
	// back.
	addToSkillLayer(*unit, negate(getImpactValueForRate(unit)));
}

void SkillBase::addToSkillLayer(ZKUnitBase& unit, int amount) const
{
	using enum SkillParamKind;
	UnitParameters& values = unit.getParameters();
	const auto add = [&](int& layer) { layer = sum(layer, amount); };
	switch (impact_.kind) {
	case maxHP:
		return add(values.maxHP.skill);
	case attack:
		return add(values.attack.skill);
	case defense:
		return add(values.defense.skill);
	case seekRange:
		return add(values.seekRange.skill);
	case attackRange:
		return add(values.attackRange.skill);
	case regeneration:
		return add(values.regeneration.skill);
	case attackInterval:
		values.attackInterval.skill += float(amount);
		return;
	case moveSpeed:
		values.moveSpeed.skill += float(amount) / 100;
		return;
	default:
		// A kind for which no rate is found leaves the unit unchanged.
		if (int* const rate = findDamageRate(impact_.kind, values, true))
			add(*rate);
	}
}

int SkillBase::adjustDamage(int amount, const ZKUnitBase& user, bool hitsAll)
{
	constexpr int lastPlainRange = 2;
	if (user.getSeekRangeType() > lastPlainRange)
		amount = toInt(float(amount) * 1.5f);
	// Both factors can apply, one after the other: 1000 becomes 1500, then 495.
	if (hitsAll && !user.isEnemy() && screenBattle::sharedInstance()->getBattleType() == BattleType::castle)
		amount = toInt(amount * 0.33);
	return amount;
}

void SkillBase::changeSkillPoints(SkillParamKind kind, int amount, bool bySpecial)
{
	// Does nothing for other kinds, so changeParametor can call it without asking.
	if (kind == SkillParamKind::maxSkillPoints)
		screenBattle::sharedInstance()->addSkillNumMax(amount);
	else if (kind == SkillParamKind::skillPoints)
		screenBattle::sharedInstance()->addSkillNum(amount, bySpecial);
}

void SkillBase::logUse(const ZKUnitBase* user, const char* key, int id)
{
	const Ref<Dictionary> entry = Dictionary::create();
	entry->set("card_index", double(user ? user->getCardIndex() : 0));
	entry->set(key, double(id));
	screenBattle::sharedInstance()->setSkillLog(entry);
}

void SkillBase::preloadRegeneration(const SkillImpact& impact) const
{
	// A negative amount at this level drains; 0 counts as healing.
	if (impact.kind == SkillParamKind::regeneration)
		UnitEffectRecord(impact.getAmount(level_) < 0 ? UnitEffectRecord::drain : UnitEffectRecord::healing).preload();
}
