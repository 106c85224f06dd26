// Every hit, heal and beat of regeneration of the battle. The order and the precision of each step are part of the
// rule.
#include "Classes/battle/Models/FormationCells.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Skill/UnitEffectRecord.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/UnitHPBar.h"
#include "Classes/battle/Unit/ZKUnitBase.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Notices.h"

namespace {

constexpr int regenerationTag = 500, healTag = 600, effectZ = 10;
constexpr const char* healEffectEnd = "ATTACK_EFFECT_FINISH";

// Healing numbers have this size, and setDamageFontScale starts from it.
constexpr float smallNumber = 0.6f;
constexpr int firstTutorialBattle = 304;

int getTuning(int index)
{
	return battleDataController::sharedInstance()->getTuningParamaterData(index);
}

/// Where the tuning table keeps the share of an area attack that bystanders take: numerator, then denominator.
int getBystanderTuning(int areaKind)
{
	// The entries aren't evenly spaced, so they are listed. Kind 5 reads 71, and its denominator
	// stands at 72. A kind outside 2 to 11 falls back to 61.
	constexpr std::array fromKind2{61, 67, 69, 71, 73, 79, 81, 83, 85, 87};
	return areaKind >= 2 && areaKind <= 11 ? fromKind2[std::size_t(areaKind - 2)] : fromKind2.front();
}

// Damage comes in as a positive value, healing as a negative one.
void showNumber(int value, Point where, float scale)
{
	fieldImage* const field = screenBattle::sharedInstance()->getFieldImage();
	field->createDamageFont(value, where, scale, false, field->getActiveManager()->getIsPlayFlag());
}

void removeEffect(Ref<EffectImage>& effect)
{
	// The field is emptied before the effect leaves its parent, so nothing called on the way finds
	// the old one there.
	if (effect)
		std::exchange(effect, nullptr)->removeFromParent();
}

} // namespace

// --- damage ----------------------------------------------------------------------------------------------------------

int ZKUnitBase::getRawDamage(int amount, const ZKUnitBase& attacker, DamageKind kind, int damageType, bool applyRates,
                             bool defenseGrows) const
{
	const auto defense = float(getDefense());
	float defenseFactor = 1;
	// A skill is weighed by the attacker's attack, the other kinds by the amount itself. Without
	// defence the factor stays 1, which also avoids a division by zero.
	if (defense != 0 && kind == DamageKind::skill) {
		defenseFactor = float(attacker.getAttack()) * 1.5f / defense;
	} else if (defense != 0) {
		// With defenseGrows, a unit that is no enemy defends better the fewer HP it has: 400 left
		// of 1000 give 1000 / 400 = 2 in whole numbers, and 3 is the most.
		const float desperation = defenseGrows && !isEnemy_ && hp_ > 0 ? float(std::clamp(getMaxHP() / hp_, 1, 3)) : 1;
		defenseFactor = float(amount) * 1.5f / (defense * desperation);
	}
	defenseFactor = std::min(defenseFactor, 1.f);
	// Attack and amount of 1000 against a defence of 3000 give 0.5, and the weaker attacker loses
	// another 0.15, which leaves 0.35. The floor comes after the subtraction, which could make the
	// factor negative.
	if (kind == DamageKind::attack) {
		if (attacker.getAttack() < getDefense())
			defenseFactor = float(double(defenseFactor) - 0.15);
		defenseFactor = std::max(defenseFactor, 0.01f);
	}
	// For an enemy the same 0.35 rises to 0.5.
	if (isEnemy_)
		defenseFactor = std::max(defenseFactor, 0.5f);

	float rateFactor = 1;
	// Without rates the defence worked out above is dropped too.
	if (!applyRates) {
		defenseFactor = 1;
	} else if (amount >= 1) {
		// A rate of 50 against a take of 20 gives a factor of 1.3.
		const double rates = double(attacker.getDamageRate(attribute_)) - parameters_.take.get(attacker.attribute_);
		rateFactor = std::clamp(float((rates + 100) / 100), 0.01f, 10.f);
	}

	float dealt = float(amount) * rateFactor;
	if (kind == DamageKind::attack) {
		const float typeRate = damageType >= 1 && damageType <= 3 ? damageTypeRates_[std::size_t(damageType - 1)] : 1;
		// The amount is divided in whole numbers, so 1009 counts as 100. At a defence factor of
		// 0.35 and other rates of 1, that deals 35.
		dealt = float(amount / 10) * defenseFactor * rateFactor * typeRate;
	} else if (kind == DamageKind::skill) {
		dealt = float(amount) * defenseFactor * rateFactor;
	}
	return std::max(1, toInt(dealt));
}

void ZKUnitBase::damage(int amount, ZKUnitBase* attacker, DamageKind kind, int damageType, bool applyRates)
{
	screenBattle* const battle = screenBattle::sharedInstance();
	// Without an attacker the amount is taken as it stands: no defence, no rates, no random part.
	if (!attacker) {
		isDamaged_ = true;
		takeHit(amount, 1);
	} else {
		int dealt = getRawDamage(amount, *attacker, kind, damageType, applyRates, battle->isDamageDefRate());
		// A drawn fraction of 0.5 turns 1000 into 1015.
		if (applyRates)
			dealt = sum(dealt, toInt(float(dealt) * (100 + 3 * float(drawFraction())) / 100 - float(dealt)));
		// This has to come before takeHit lowers the HP. An enemy with 200 HP left that is dealt
		// 300 adds 200 here, while noteDamage below gets the full 300.
		if (isEnemy_ && hp_ > 0)
			battle->getFieldImage()->addEnemyDamage(std::min(dealt, hp_));

		takeHit(dealt,
		        setDamageFontScale(dealt, float(attacker->getDamageRate(attribute_)), kind != DamageKind::attack));
		isDamaged_ |= hp_ < getMaxHP();
		if (isEnemy_)
			battle->noteDamage(dealt);
		if (isDie() && graphic_.role == UnitGraphic::Role::healer)
			for (const Units patients = getLiving(getHealUnits()); ZKUnitBase * patient : patients)
				patient->releaseAttackHealEffect();
		limitHP(getMaxHP());
	}

	if (isDie())
		clearUpAfterDeath();
	if (hpBar_)
		hpBar_->showHit(getHpRate());
	updateHPBarDamage();
}

void ZKUnitBase::takeHit(int amount, float fontScale)
{
	// A silent castle unit keeps its own HP and passes the hit on to the castle. If there is no
	// castle, nothing is lost and no number shows.
	if (!isSilentCastleUnit())
		hp_ = sum(hp_, negate(amount));
	else if (castleUnit* const castle = castleUnit::findInstance())
		castle->damage(amount);
	else
		return;
	showNumber(amount, getPosition(), fontScale);
}

void ZKUnitBase::clearUpAfterDeath()
{
	// A hit may take more than was left, so the HP are brought back to 0.
	hp_ = 0;
	if (hpBar_)
		hpBar_->setVisible(false);
	releaseRegeneEffect();
	releaseAttackHealEffect();
}

float ZKUnitBase::setDamageFontScale(int amount, float rate, bool isSkill)
{
	const bool isTaught = isSkill && screenBattle::sharedInstance()->getTutorialId() == firstTutorialBattle;
	// The sizes are 0.6, 1 and 1.4: one step for a rate above 1, one for an amount of 1000 or
	// more. In the tutorial battle anything but a plain attack gets the largest.
	const int steps = isTaught ? 2 : (rate > 1) + (amount > 999);
	return smallNumber + 0.4f * float(steps);
}

Units ZKUnitBase::strike(ZKUnitBase& target)
{
	const int attack = getAttack();
	Units victims;
	if (areaKind_ == 1) {
		victims = isHitRangeAttack(nullptr, getSide(target.isEnemy()), target.getPosition());
		for (ZKUnitBase* victim : victims)
			victim->damage(attack, this, DamageKind::attack, graphic_.damageType, true);
		return victims;
	}

	const int tuning = getBystanderTuning(areaKind_);
	// A denominator of 0 means no share for bystanders, and also keeps it out of the division.
	if (areaKind_ != 0 && getTuning(tuning + 1) != 0) {
		victims = isHitRangeAttack(&target, getSide(target.isEnemy()), target.getPosition());
		// Tuning values of 1 and 2 turn an attack of 800 into 400 for each bystander.
		const int share = scale(attack, getTuning(tuning), getTuning(tuning + 1));
		for (ZKUnitBase* victim : victims)
			victim->damage(share, this, DamageKind::attack, graphic_.damageType, true);
	}
	// The target takes the full attack after the bystanders, and closes the list that the caller
	// gets.
	victims.push_back(&target);
	target.damage(attack, this, DamageKind::attack, graphic_.damageType, true);
	return victims;
}

// --- healing ---------------------------------------------------------------------------------------------------------

void ZKUnitBase::heal(int amount, bool showsNumber)
{
	if (isDie())
		return;
	hp_ = sum(hp_, amount);
	limitHP(getMaxHP());
	if (showsNumber && amount != 0)
		showNumber(negate(amount), getPosition(), smallNumber);
	// A negative amount can kill here. This path doesn't go through damage, so it has to clear up
	// and start the fall itself.
	if (isDie()) {
		clearUpAfterDeath();
		fallIfDead();
	}
	if (hpBar_)
		hpBar_->showHealing(getHpRate());
	updateHPBarDamage();
}

void ZKUnitBase::healAttack(int amount)
{
	if (amount == 0 || isDie())
		return;
	limitHP(getMaxHP());

	// The new effect goes up before the amount counts, because a deadly amount must find it there
	// for clearUpAfterDeath to remove.
	releaseAttackHealEffect();
	healEffect_ = UnitEffectRecord(UnitEffectRecord::healing).createPiece();
	if (healEffect_) {
		healEffect_->setFinishEventName(healEffectEnd);
		addChild(healEffect_, effectZ, healTag);
		notices::observe(healEffectEnd, {this, &ZKUnitBase::releaseAttackHealEffect});
	}

	if (amount > 0)
		heal(amount, true);
	else
		damage(negate(amount), nullptr, DamageKind::skill, noDamageType, true);
	updateHPBarDamage();
}

void ZKUnitBase::healRegene(int amount)
{
	if (isDie())
		return;
	limitHP(getMaxHP());

	const int effect = amount < 0 ? UnitEffectRecord::drain : UnitEffectRecord::healing;
	// When the amount changes its sign, the looping effect of the other kind has to go before a
	// new one can be made.
	if (std::exchange(regenerationEffectID_, effect) != effect)
		releaseRegeneEffect();
	if (!regenerationEffect_ && (regenerationEffect_ = UnitEffectRecord(effect).createPiece())) {
		regenerationEffect_->setLoopFlag(true);
		// The loop keeps time with the beats: an interval of 90 and an effect that ends at frame
		// 30 leave a wait of 60.
		regenerationEffect_->repeatWait =
		    std::max(0, sum(getTuning(TuningParameter::regenerationInterval), -regenerationEffect_->getEndFrame()));
		addChild(regenerationEffect_, effectZ, regenerationTag);
	}

	if (amount > 0)
		heal(amount, true);
	else
		damage(negate(amount), nullptr, DamageKind::skill, noDamageType, true);
}

void ZKUnitBase::updateRegeneration(int mostHP)
{
	const int amount = parameters_.regeneration.get();
	if (amount == 0)
		return releaseRegeneEffect();
	if (regenerationEffect_) {
		regenerationEffect_->frameUpdate();
		regenerationEffect_->viewUpdate();
	}
	// The beat falls on the step that brings the countdown from 1 to 0. A countdown already at 0
	// stays there and gives no beat.
	if (regenerationCountdown_ <= 0 || --regenerationCountdown_ > 0)
		return;
	healRegene(amount);
	regenerationCountdown_ = getTuning(TuningParameter::regenerationInterval);
	limitHP(mostHP);
}

Units ZKUnitBase::getHealUnits() const
{
	enum { himself = 0, oneOpponent = 11, allOpponents = 12, allOpponentsToo = 21 };
	const Units side = getSide(isEnemy_);
	Units found;
	switch (const int pattern = graphic_.healPattern) {
	case himself:
		return getLiving({const_cast<ZKUnitBase*>(this)});
	case formation::everybody:
		return side;
	case oneOpponent:
		// Opponents can be patients too; healAttack turns a negative amount into damage.
		addOnce(found, pickAtRandom(getSide(!isEnemy_)));
		return getLiving(found);
	case allOpponents:
	case allOpponentsToo:
		return getSide(!isEnemy_);
	case formation::itself:
		std::ranges::copy_if(getLiving(side), std::back_inserter(found),
		                     [&](const ZKUnitBase* unit) { return unit->number_ == number_; });
		return found;
	case formation::neighbours:
		found = formation::select(formation::oneRowBefore, *this, side);
		addOnce(found, formation::select(pattern, *this, side));
		return found;
	// Nobody is found, so healAllies falls back to the healer itself.
	case formation::cross:
		return {};
	default:
		return formation::select(pattern, *this, side);
	}
}

// --- their effects ---------------------------------------------------------------------------------------------------

void ZKUnitBase::updateHealEffect()
{
	// Its end takes it away in the middle of the step.
	if (const Ref<EffectImage> effect = healEffect_)
		effect->frameUpdate();
}

void ZKUnitBase::viewHealEffect()
{
	if (healEffect_)
		healEffect_->viewUpdate();
}

void ZKUnitBase::releaseRegeneEffect()
{
	removeEffect(regenerationEffect_);
}

void ZKUnitBase::releaseAttackHealEffect()
{
	// Observing ends together with the effect, so a later end of some other effect doesn't call
	// this unit.
	if (healEffect_)
		notices::ignore(this, healEffectEnd);
	removeEffect(healEffect_);
}
