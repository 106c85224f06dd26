/*
 * Decides when a part fires, whom it reaches and what happens to each target. checkActivePassive
 * gathers units with checkPos and tests the condition on them. Once the part is due, the caller
 * takes the targets from getEffectRangeUnit, hands them one by one to apply and then calls
 * createSkillEffect for the show. isDone_ is the latch between these steps: playCutin, stopCutin
 * and finishEffect set it, and from then on every check fails.
 */
#include "Classes/battle/Skill/PassiveOne.h"

#include "Classes/battle/Models/FormationCells.h"
#include "Classes/battle/Skill/effectCutin.h"
#include "Classes/battle/Skill/unitEffect_FieldCover.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Notices.h"
#include "util/comController.h"

namespace {

constexpr const char* effectEnd = "PASSIVE_EFFECT_END";

// The record's checkProvision is compared with these numbers, so they cannot be renumbered without
// the data.
enum PassiveProvisionKind {
	firstAttribute = 1, // to 4
	firstGender = 11,   // and 12
	timePassed = 21,
	hpLeft = 31,
	hpOfStrongestCard = 32,
	hpOfWeakestCard = 33,
	fallenCards = 41,
	defeatedEnemies = 42,
	ownerIsThere = 99,
};

// skillDamageType is no comparison: it makes initWithParam choose the kind skillDamage, and
// isCheckTypeTrue lets any measure pass for it.
enum PassiveCompareType { equal = 1, above = 2, below = 3, skillDamageType = 5 };

using enum passive::PassiveRangeCode;

constexpr int noLimit = std::numeric_limits<int>::max();

/// In percent of the HP without skills; 0 for nobody.
int getHPShare(const ZKUnitBase* unit)
{
	return unit ? scale(unit->getHP(), 100, unit->getMaxHPBase()) : 0;
}

/// The living unit that is best by the measure, if it reaches `best`; `sign` 1 takes the highest, −1 the lowest. Each
/// of the list costs a draw, which settles a tie.
template <class Measure, class Test>
ZKUnitBase* findByLot(const Units& units, int sign, double best, Measure measure, Test isExcluded)
{
	ZKUnitBase* found = nullptr;
	for (ZKUnitBase* unit : units) {
		// Drawn before the tests, for the fallen and excluded too, so the number of draws depends
		// on the length of the list alone. Moving it behind them would shift the random numbers
		// that follow.
		const bool winsTie = drawBelow(100) > 49;
		const double value = std::invoke(measure, *unit);
		// The sign turns the search for the lowest into one for the highest: with −1, a value of
		// 300 beats a best of 500 because −300 > −500. An equal value replaces the earlier find
		// only if its draw wins.
		if (!unit->isDie() && !isExcluded(unit) && (value == best ? winsTie : sign * value > sign * best)) {
			best = value;
			found = unit;
		}
	}
	return found;
}

} // namespace

Ref<PassiveOne> PassiveOne::create(ZKUnitBase* owner, Dictionary* part, int passiveID)
{
	const Ref<PassiveOne> passive(new PassiveOne);
	return passive->initWithParam(owner, part, passiveID) ? passive : nullptr;
}

PassiveOne::PassiveOne() = default;
PassiveOne::~PassiveOne() = default;

bool PassiveOne::initWithParam(ZKUnitBase* owner, Dictionary* part, int passiveID)
{
	const auto read = [&](const char* key) { return comController::getDictParamInt(part, key); };
	owner_ = owner;
	passiveID_ = passiveID;
	timing_ = PassiveTiming(read("checkActive"));
	areas_ = {read("checkPos1"), read("checkPos2")};
	provision_ = read("checkProvision");
	checkValue_ = read("checkValue");
	checkType_ = read("checkType");
	ranges_ = {read("checkRange1"), read("checkRange2")};
	level_ = read("skillLevel");
	effectID_ = read("useEffectID");
	impact_ = {.kind =
	               checkType_ == skillDamageType ? SkillParamKind::skillDamage : SkillParamKind(read("changeParam")),
	           .value = read("impactValue"),
	           .valuePerLevel = read("impactLevelValue"),
	           .type = read("impactType"),
	           .targetLimit = read("checkLimit"),
	           .enemyLimit = read("enemyLimitType")};

	UnitEffectRecord(effectID_).preload();
	// Needs level_ and impact_ set, since the sign of the amount at that level chooses what is
	// loaded.
	preloadRegeneration(impact_);
	// PassiveUnitOne updates visible parts only; apply and createSkillEffect switch this on.
	setVisible(false);
	return true;
}

// --- whether it fires ------------------------------------------------------------------------------------------------

bool PassiveOne::checkActivePassive(PassiveTiming timing, int frame) const
{
	// With `any`, a part from the stack passes whatever its own timing; the other tests still
	// hold.
	return (timing == timing_ || timing == PassiveTiming::any) && !isDone_ && owner_ && !owner_->isDie() &&
	       isCheckProvisionTrue(checkPos(), frame);
}

Units PassiveOne::checkPos() const
{
	Units matched;
	if (!owner_)
		return matched;
	const Units side = getSide(owner_->isEnemy());
	for (const int area : areas_) {
		// addOnce keeps a unit that lies in both areas from being counted twice by the condition.
		if (area == formation::everybody)
			addOnce(matched, side);
		else if (area == formation::itself)
			addOnce(matched, owner_);
		else if (area < formation::rowBefore || area > formation::besideInColumn) // those three are for targets only
			addOnce(matched, formation::Cells::byCode(area, owner_->getGridNumber()).select(side));
	}
	return matched;
}

bool PassiveOne::isCheckProvisionTrue(const Units& matched, int frame) const
{
	// A measure of 0 never fulfils the condition, not even "below": with a checkValue of 2, a
	// count of 1 passes and a count of 0 fails.
	const auto compare = [&](auto measure) { return measure != 0 && isCheckTypeTrue(int(measure)); };
	// Here the provision is itself the attribute number to count.
	if (provision_ >= firstAttribute && provision_ <= 4)
		return compare(std::ranges::count(matched, provision_, &ZKUnitBase::getAtrr));

	switch (provision_) {
	case firstGender:
	case firstGender + 1:
		// 11 counts gender 0, and 12 counts gender 1.
		return compare(std::ranges::count(matched, provision_ - firstGender, &ZKUnitBase::getGender));
	case timePassed:
		// checkType plays no part here: the condition holds from frame checkValue_ on.
		return frame >= checkValue_;
	case hpLeft: {
		// The share is that of the group's total, not a mean of shares: 300 of 1000 and 100 of
		// 1000 give 400 * 100 / 2000 = 20. The sums are 64 bits wide because the product with 100
		// could overflow an int.
		std::int64_t left = 0, most = 0;
		for (const ZKUnitBase* unit : matched) {
			left += unit->getHP();
			most += unit->getMaxHPBase();
		}
		return left != 0 && most != 0 && isCheckTypeTrue(saturate(left * 100 / most));
	}
	case hpOfStrongestCard:
		// This case and the next two look at the side that is not the enemy's, whoever owns the
		// part, and ignore the matched units.
		return compare(getHPShare(findHighest(getSide(false), &ZKUnitBase::getHP)));
	case hpOfWeakestCard:
		// Only the living are compared, or a fallen card could come out as the weakest.
		return compare(getHPShare(findLowest(getLiving(getSide(false)), noLimit, &ZKUnitBase::getHP)));
	case fallenCards: {
		const auto fallen = int(std::ranges::count_if(getSide(false), &ZKUnitBase::isDie));
		LOG_DEBUG("unitcount = %d, checkNum = %d, istrue = %d", fallen, checkValue_, compare(fallen));
		return compare(fallen);
	}
	case defeatedEnemies:
		return compare(screenBattle::sharedInstance()->getDeadEnemyNum());
	case ownerIsThere:
		// Holds only if one of the part's areas takes in the owner.
		return contains(matched, owner_);
	default:
		return false;
	}
}

bool PassiveOne::isCheckTypeTrue(int measure) const
{
	switch (checkType_) {
	case equal:
		return measure == checkValue_;
	case above:
		return measure > checkValue_;
	case below:
		return measure < checkValue_;
	default:
		return true;
	}
}

// --- what it does ----------------------------------------------------------------------------------------------------

Units PassiveOne::getEffectRangeUnit() const
{
	Units targets;
	for (const int range : ranges_) {
		if (!owner_)
			break;
		addOnce(targets, select(range));
		// A range that takes a whole side makes the second one void: ranges 12 and 15 reach the
		// opponents and no ally.
		if (range == formation::everybody || range == allOpponents)
			break;
	}
	return targets;
}

Units PassiveOne::select(int range) const
{
	// Sides are seen from the owner, so for a part owned by an enemy the opponents are the
	// player's units.
	const Units allies = getSide(owner_->isEnemy()), opponents = getSide(!owner_->isEnemy());
	const auto only = [](ZKUnitBase* unit) { return unit ? Units{unit} : Units(); };
	const auto byLimit = [&](const ZKUnitBase* unit) { return isUnitLimit(unit); };
	const auto nobody = [](const ZKUnitBase*) { return false; };

	switch (range) {
	case formation::everybody:
		return allies;
	case formation::itself:
		return getLiving(only(owner_));
	case anyOpponent:
		// The lot falls before the filter, so this range comes out empty if the filter drops the
		// unit drawn.
		return impact_.filter(only(pickAtRandom(opponents)), false);
	case allOpponents:
	case allOpponentsAndMore: {
		Units admitted = impact_.filter(opponents, false);
		if (range == allOpponentsAndMore)
			LOG_DEBUG("ary count %d, ret count %d", int(opponents.size()), int(admitted.size()));
		return admitted;
	}
	case strongestOpponent:
		return only(findHighest(impact_.filter(opponents, true), &ZKUnitBase::getHP));
	case weakestOpponent:
		return only(findLowest(impact_.filter(getLiving(opponents), true), noLimit, &ZKUnitBase::getHP));
	case strongestAlly:
		return only(findHighest(allies, &ZKUnitBase::getHP));
	case weakestAlly:
		return only(findLowest(getLiving(allies), noLimit, &ZKUnitBase::getHP));
	case opponentOfLowestHP:
		// The number is the bound from which the search starts. A unit beyond it is not found: for
		// highestOpponent, for instance, one whose y lies below 0.
		return only(findByLot(opponents, -1, 99'999'999, &ZKUnitBase::getHP, byLimit));
	case opponentOfHighestHP:
		return only(findByLot(opponents, 1, 0, &ZKUnitBase::getHP, byLimit));
	case lowestOpponent:
		return only(findByLot(opponents, -1, 9999, &Node::getPositionY, byLimit));
	case highestOpponent:
		return only(findByLot(opponents, 1, 0, &Node::getPositionY, byLimit));
	case allyOfLowestRate:
		return only(findByLot(allies, -1, 999, &ZKUnitBase::getHpRate, nobody));
	case allyOfHighestRate:
		return only(findByLot(allies, 1, 0, &ZKUnitBase::getHpRate, nobody));
	default:
		const Units placed = formation::select(range, *owner_, allies);
		// The cross and the codes from besideInColumn upwards go through the impact's filter;
		// other placings are returned as they are.
		return range == formation::cross || range >= formation::besideInColumn ? impact_.filter(placed, true) : placed;
	}
}

void PassiveOne::apply(ZKUnitBase& target)
{
	// Held strongly for the whole call, since the owner is only a weak reference and must outlast
	// what heal or damage sets off.
	const Ref<ZKUnitBase> owner = owner_.get();
	if (!owner)
		return;
	setVisible(true);
	if (impact_.kind == SkillParamKind::healing) {
		// Healing and damage are reckoned from the owner's values, while changeParametor reckons
		// from those of the target.
		target.heal(getImpactValueForRate(owner), true);
	} else if (impact_.kind != SkillParamKind::damage) {
		changeParametor(&target);
	} else if (!target.isDie()) {
		// It is the range code that counts, not how many are hit: allOpponents lowers the damage
		// in a castle even when one opponent is left, and allOpponentsAndMore does not.
		const bool hitsAll = ranges_[0] == allOpponents || ranges_[1] == allOpponents;
		target.damage(adjustDamage(getImpactValueForRate(owner), *owner, hitsAll), owner, impact_.getDamageKind(),
		              ZKUnitBase::noDamageType, true);
	}
}

void PassiveOne::log() const
{
	logUse(owner_, "passive_id", passiveID_);
}

// --- how it shows ----------------------------------------------------------------------------------------------------

bool PassiveOne::playCutin()
{
	effectCutin* const cutin = effectCutin::sharedInstance();
	if (!owner_ || cutin->playCutinStopped(owner_->getUnitDic(), effectCutin::Mode::passive))
		return false;
	cutin->setVisible(false);
	// Set at the start of the show, not at its end; otherwise a part checked every frame would
	// come due again while its cover still runs.
	isDone_ = true;
	return true;
}

void PassiveOne::stopCutin()
{
	isDone_ = true;
	effectCutin::sharedInstance()->stopCutin();
	effectCutin::sharedInstance()->resetIsStopped();
}

Ref<unitEffect_FieldCover> PassiveOne::createCover(const Units& targets) const
{
	// One number per target, in the order of the targets. playPassiveEffect has applied the part
	// by now, so the numbers are reckoned from the changed values.
	std::vector<int> changes;
	for (const ZKUnitBase* target : targets)
		changes.push_back(getImpactValueReverse(target));
	const Ref<unitEffect_FieldCover> cover = unitEffect_FieldCover::create(effectID_, int(targets.size()));
	cover->setChangeParamValue(std::move(changes));
	cover->setPositionStart(targets);
	cover->setViewVisible(true);
	return cover;
}

void PassiveOne::createSkillEffect(const Units& targets)
{
	log();
	const Ref<unitEffect_FieldCover> cover = targets.empty() ? nullptr : createCover(targets);
	if (!cover || cover->getPieceCount() == 0) {
		// Without a piece to show, no cover will report an end, so the end is reported here and
		// the battle can go on.
		skipOneSkill();
		return effectCutin::sharedInstance()->setCloseWindow();
	}

	covers_[0] = cover;
	if (cover->getNextEffectID() != 0)
		covers_[1] = createCover(targets);
	// Only the first cover gets the finish name; when it ends, skipOneSkill stops the second as
	// well.
	cover->setFinishName(effectEnd);
	// Must come before the first frameUpdate, or the notice of a cover that ends in that step
	// would be missed.
	notices::observe(effectEnd, {this, &PassiveOne::skipOneSkill});
	setVisible(true);
	// Before the first step, which ends a cover of no length.
	screenBattle::sharedInstance()->setPlaySkill(true);
	cover->frameUpdate();
	cover->viewUpdate();
}

void PassiveOne::skipOneSkill()
{
	// covers_ is emptied before the covers are stopped, so if stopping one leads back here,
	// nothing is stopped twice. The local copy keeps them alive meanwhile.
	for (const auto covers = std::exchange(covers_, {}); unitEffect_FieldCover * cover : covers)
		if (cover)
			cover->setViewStop();
	finishEffect();
}

void PassiveOne::finishEffect()
{
	// All parts share this notice name; a part that kept listening would end itself again with the
	// next part's cover.
	notices::ignore(this, effectEnd);
	isDone_ = true;
	screenBattle::sharedInstance()->actionEndPassiveSkill();
}

void PassiveOne::updateFrame(float)
{
	// A step that ends the show empties covers_ through skipOneSkill. The array keeps its size, so
	// the loop goes on and meets null entries.
	for (unitEffect_FieldCover* cover : covers_)
		if (cover)
			cover->frameUpdate();
}

void PassiveOne::updateView()
{
	for (unitEffect_FieldCover* cover : covers_)
		if (cover)
			cover->viewUpdate();
}
