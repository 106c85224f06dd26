// How much a special skill does, how it changes a unit's special layer, and how it takes that back.
#include "Classes/battle/Skill/SpecialSkillOne.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/screenBattle.h"

namespace {

/// Special skills can double a value, and take only this share of it away.
constexpr double mostLoss = 0.8, mostAttackLoss = 0.5;

/// Answers by how much the part that counts has moved.
int addLimited(Layered<int>& value, int amount, double loss)
{
	// The total runs on without limits, and the part that counts is cut from it anew each time.
	// That makes a change reversible: at a base of 100, adding 150 gives a total of 150 and a part
	// of 100, and adding -150 brings both back to 0.
	value.specialTotal = sum(value.specialTotal, amount);
	const int limited = std::min(std::max(value.specialTotal, toInt(-loss * value.base)), value.base);
	return sum(limited, negate(std::exchange(value.special, limited)));
}

int addLimited(Layered<float>& value, float amount)
{
	const float before = std::exchange(value.specialTotal, value.specialTotal + amount);
	// At a base of 2 the part stays between -1.6 and 2, however far the total has run.
	value.special = std::min(std::max(value.specialTotal, float(-mostLoss * value.base)), value.base);
	return toInt(value.special - std::trunc(before));
}

int addTo(int& layer, int amount)
{
	// These values have no limits. The 0 still tells changeParametor that the layer took the
	// amount, as an empty optional would not.
	layer = sum(layer, amount);
	return 0;
}

} // namespace

int SpecialSkillOne::getImpactValue(int slot) const
{
	return getSlot(slot).getAmount(level_);
}

int SpecialSkillOne::getImpactTypeZeroChange(const ZKUnitBase* unit, int slot) const
{
	using enum SkillParamKind;
	const auto rate = float(getImpactValue(slot));
	int base = 0;
	switch (const SkillParamKind kind = getSlot(slot).kind) {
	case skillDamage: {
		const ZKUnitBase* const castle = unit->isSilentCastleUnit() ? castleUnit::findInstance() : nullptr;
		// The rate is what remains, so a rate of 3000 on 1000 HP deals 7000 ten-thousandths of it,
		// 700, before the 0.9 is added. Even a rate of 10000 deals 1. Silent units are measured by
		// the HP of the castle, if there is one.
		return std::max(1, toInt((10000 - rate) * float((castle ? castle : unit)->getHP()) / 10000 + 0.9f));
	}
	case damage:
		// Damage is a share of the user's attack, not the target's, and comes to 0 when the user
		// is gone.
		base = user_ ? user_->getAttackPerInterval() : 0;
		break;
	case seekRange:
		base = unit->getParameters().seekRange.skill;
		break;
	case attackRange:
		base = unit->getParameters().attackRange.skill;
		break;
	case currentHP:
		base = unit->getHP();
		break;
	case maxSkillPoints:
	case skillPoints:
	case skillPointRate:
		base = screenBattle::sharedInstance()->getSkillNumMax();
		break;
	default:
		base = getRateBase(kind, *unit);
	}
	// A rate of 2500 on a base of 400 gives 100.
	return toInt(rate * float(base) / 10000);
}

int SpecialSkillOne::getAmount(const ZKUnitBase& unit, int slot) const
{
	return getSlot(slot).isRate() ? getImpactTypeZeroChange(&unit, slot) : getImpactValue(slot);
}

int SpecialSkillOne::spread(int amount, int slot) const
{
	const int most = getSlot(slot).hitCount;
	if (most < 2)
		return amount;
	const auto others = float(targets_ ? targets_->size() : 0) - 1;
	// Made for 4 targets, the skill has a factor of 1.3 on one, 1.2 on two and 1.0 on four. The
	// clamp keeps it at 1.0 when there are more targets than that.
	return toInt(float(amount) * std::clamp((13 - others * 3 / float(most - 1)) / 10, 1.f, 1.3f));
}

bool SpecialSkillOne::checkActiveEnemyForIncite(const ZKUnitBase* unit, int slot) const
{
	if (getSlot(slot).skillType != Slot::taunts)
		return true;
	const int amount = getAmount(*unit, slot);
	// The amount is in hundredths of a percent: 5000 is a chance of 50, held against a draw scaled
	// to 99.
	const float chance = float(amount) / 100;
	if (chance >= 100)
		return true;
	const auto drawn = float(drawFraction() * 99);
	LOG_DEBUG("damage = %d, check_v = %f >= check_r = %f", amount, chance, drawn);
	return chance >= drawn;
}

std::optional<int> SpecialSkillOne::addToSpecialLayer(UnitParameters& values, SkillParamKind kind, int amount)
{
	using enum SkillParamKind;
	// Serves both ways: resetParametor passes the negated amount through the same cases, so a kind
	// added here is taken back as well. An empty answer means that the kind has no place in the
	// layer.
	switch (kind) {
	case maxHP:
		return addLimited(values.maxHP, amount, mostLoss);
	case attack:
		return addLimited(values.attack, amount, mostAttackLoss);
	case defense:
		return addLimited(values.defense, amount, mostLoss);
	case attackInterval:
		return addLimited(values.attackInterval, float(amount));
	case moveSpeed:
		return addLimited(values.moveSpeed, float(amount) / 100);
	case seekRange:
		return addTo(values.seekRange.special, amount);
	case attackRange:
		return addTo(values.attackRange.skill, amount);
	case regeneration:
		return addTo(values.regeneration.special, amount);
	default:
		int* const rate = findDamageRate(kind, values, false);
		return rate ? std::optional(addTo(*rate, amount)) : std::nullopt;
	}
}

int SpecialSkillOne::changeParametor(ZKUnitBase* unit, int slot)
{
	if (unit->isDie())
		return 0;
	const SkillParamKind kind = getSlot(slot).kind;
	const int amount = spread(getAmount(*unit, slot), slot);
	const Layered<int>& maxHP = unit->getParameters().maxHP;

	// Kinds outside the layer, such as damage or a push, leave no record and so are not taken
	// back. The record holds the amount as spread, because the number of targets may differ later.
	const std::optional<int> difference = addToSpecialLayer(unit->getParameters(), kind, amount);
	if (difference && !isBoss_) // what a boss does stays
		changes_.push_back({unit, slot, amount});

	switch (kind) {
	case SkillParamKind::maxHP:
		// A raise shifts the HP by the whole amount, while a cut shifts it by 0 and just hands
		// over the new sum.
		unit->shiftHP(std::max(amount, 0), sum(maxHP.base, maxHP.skill, maxHP.specialTotal));
		break;
	case SkillParamKind::currentHP:
		unit->shiftHP(amount, maxHP.base);
		break;
	case SkillParamKind::skillDamage:
		// All silent units are one castle.
		if (!unit->isSilentCastleUnit() || !std::exchange(hasHitCastle_, true))
			unit->damage(amount, user_, DamageKind::skill, ZKUnitBase::noDamageType, false);
		break;
	case SkillParamKind::pushUp:
		pushUp(*unit, slot);
		break;
	default:
		changeSkillPoints(kind, amount, true);
	}
	return difference.value_or(0);
}

void SpecialSkillOne::pushUp(ZKUnitBase& unit, int slot) const
{
	// The value is taken as it stands, neither as a rate nor spread over the targets.
	unit.setPushUpValue(getImpactValue(slot));
	unit.setTargetUnit(nullptr);
	unit.setPushUpAction();
	for (const Units cardUnits = getSide(false); ZKUnitBase * each : cardUnits)
		each->setTargetUnit(nullptr);
}

void SpecialSkillOne::resetParametor(ZKUnitBase* unit, int slot)
{
	std::erase_if(changes_, [&](const Change& change) {
		// A unit that no longer exists matches a null argument, so its records are dropped without
		// touching any values.
		if (change.unit.get() != unit || change.slot != slot)
			return false;
		if (unit)
			addToSpecialLayer(unit->getParameters(), getSlot(slot).kind, negate(change.amount));
		return true;
	});
}

void SpecialSkillOne::updateFrameSkillReset()
{
	if (impactCountdown_ > 0)
		impactCountdown_ -= 1;
	// Without targets the skill has not been fired, or has been cleared, and nothing is taken
	// back.
	if (impactCountdown_ > 0 || !targets_)
		return;
	// Each call erases at least the front record, whose unit and slot it is given, so the loop
	// ends.
	while (!changes_.empty())
		resetParametor(changes_.front().unit, changes_.front().slot);
}
