// A unit's values, its places, whom it reaches, and the beat of its attacks. Damage and healing: ZKUnitBaseDamage.cpp.
#include "Classes/battle/Unit/ZKUnitBase.h"

#include "Classes/battle/CurrentBattle.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/SpecialSkillOne.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/UnitHPBar.h"
#include "Classes/battle/Unit/ZKDamageEffect.h"
#include "Classes/battle/fieldImage.h"
#include "util/comController.h"

#include <numbers>

namespace {

// The place in this list is the slot in the give and take tables, and getDamageRate looks slots up
// by attribute number. Infantry must therefore stay at 1, cavalry at 2, archer at 3 and unique at
// 4.
constexpr std::array attributeNames{"all", "infantry", "cavalry", "archer", "unique"};

/// In a castle battle everybody sees half a screen farther.
constexpr Point castleSight{320, 480};

// Scales both distances by the half-axes, so the border counts as inside. A half-axis of 0
// contains nothing, not even the centre, because the division then gives infinity or NaN and the
// comparison fails.
bool isInEllipse(Point point, Point centre, float halfWidth, float halfHeight)
{
	const float x = (point.x - centre.x) / halfWidth, y = (point.y - centre.y) / halfHeight;
	return x * x + y * y <= 1;
}

Rect getSquare(Point centre, float side)
{
	return {centre.x - side / 2, centre.y - side / 2, side, side};
}

// The table holds hundredths of a second, so 45 means 0.45. A 0 counts as not set and gives the
// fallback, so a time of 0 can't be tuned.
float getTunedSeconds(int index, float otherwise)
{
	const int hundredths = getBattleModel().getTuningParamaterData(index);
	return hundredths == 0 ? otherwise : float(hundredths) / 100;
}

// Runs from 0 at time 0 to exactly 1 at time 1, but passes 1 on the way: time 0.5 already gives
// about 1.09. What it moves goes too far and settles back.
float easeBackOut(float time)
{
	constexpr float overshoot = 1.70158f;
	const float t = time - 1;
	return t * t * ((overshoot + 1) * t + overshoot) + 1;
}

} // namespace

ZKUnitBase::ZKUnitBase() = default;

ZKUnitBase::~ZKUnitBase()
{
	if (hpBar_)
		hpBar_->removeFromParent();
}

bool ZKUnitBase::init(Dictionary* unit, int number)
{
	// An empty dictionary stands in for a null one, since the reads below use unit_ without
	// testing it.
	unit_ = unit ? Ref(unit) : Dictionary::create();
	number_ = number;
	graphic_ = UnitGraphic(unit_->get<Dictionary>("graphic_data"));
	unitID_ = readInt("unit_id");
	name_ = format("UNIT_%04d", unitID_);
	attribute_ = readInt("attribute");

	hp_ = parameters_.maxHP.base = readInt("hp");
	parameters_.attack.base = readInt("attack_power");
	parameters_.defense.base = readInt("defense_power");
	parameters_.attackInterval.base = float(readInt("attack_speed"));
	// The record counts hundredths of a point per frame: 150 becomes 1.5.
	parameters_.moveSpeed.base = float(readInt("move_speed")) / 100;
	for (std::size_t i = 0; i < attributeNames.size(); ++i) {
		parameters_.give.base[i] = readInt(format("give_%s", attributeNames[i]).c_str());
		parameters_.take.base[i] = readInt(format("take_%s", attributeNames[i]).c_str());
	}
	reach_ = {float(readInt("attack_range_s")), float(readInt("attack_range_f")), float(readInt("attack_range_b"))};
	seek_ = {float(readInt("seek_range_s")), float(readInt("seek_range_f")), float(readInt("seek_range_b"))};
	return true;
}

void ZKUnitBase::readSoldier(Dictionary* unit, int number)
{
	ZKUnitBase::init(unit, number);
	gender_ = readInt("gender");
	face_ = readInt("face_gra_id");
	portrait_ = readInt("event_gra_id");
	catchPhrase_ = comController::getDictParamString(unit_, "catch_phrase");
	seekRangeType_ = readInt("seek_range_type");
	areaKind_ = readInt("attack_area");
	damageTypeRates_ = {readRate("damage_rate_type1"), readRate("damage_rate_type2"), readRate("damage_rate_type3")};

	if (unit_->has("active_level"))
		activeLevel_ = readInt("active_level");
	// Slots without an entry keep level 1, and entries beyond the third are ignored.
	if (const Array* const levels = unit_->get<Array>("passive_levels"))
		for (int slot = 0; slot < std::min(passiveSlots, levels->size()); ++slot)
			passiveLevels_[std::size_t(slot)] = intOf(levels->get(slot));
}

int ZKUnitBase::readInt(const char* key) const
{
	return comController::getDictParamInt(unit_, key);
}

// Rates are stored in ten-thousandths, so 12500 gives 1.25. A missing rate must not wipe out the
// damage, so 0 reads as 1.
float ZKUnitBase::readRate(const char* key) const
{
	const int rate = readInt(key);
	return rate == 0 ? 1 : float(rate) / 10000;
}

Ref<Dictionary> ZKUnitBase::getGraphicData_BattleUnitOne(int graphicID)
{
	Dictionary* const record =
	    comController::getDictParamDict(getBattleModel().getGraphic_unitDataEx(), std::to_string(graphicID));
	return record ? Ref(record) : Dictionary::create();
}

void ZKUnitBase::damageEffectPreLoading(int graphicID, int attribute)
{
	const Ref<Dictionary> graphic = getGraphicData_BattleUnitOne(graphicID);
	BattleArmature::hit(comController::getDictParamInt(graphic, "attackhiteffect_id"), attribute)->preload();
}

// --- its values ------------------------------------------------------------------------------------------------------

void ZKUnitBase::shiftHP(int amount, int most)
{
	// Only damage kills: at 0 without its death, a unit would walk on and could never be hit.
	if (!isDie())
		hp_ = std::max(1, std::min(sum(hp_, amount), most));
}

float ZKUnitBase::getHpRate() const
{
	return getMaxHP() == 0 ? 0 : float(hp_) / float(getMaxHP());
}

float ZKUnitBase::getAttackSpeedMaxRate()
{
	// The tuned value is an offset in ten-thousandths, so a limit below the base needs a negative
	// one: −5000 gives a share of 0.5.
	return 1 + float(getBattleModel().getTuningParamaterData(TuningParameter::attackSpeedLimit)) / 10000;
}

float ZKUnitBase::getAttackInterval() const
{
	const Layered<float>& interval = parameters_.attackInterval;
	// With a base of 90 and a share of 0.5, skills that press the interval down to 30 still leave
	// 45.
	return std::max(float(toInt(interval.get())), interval.base * getAttackSpeedMaxRate());
}

int ZKUnitBase::getAttackPerInterval() const
{
	const float interval = getAttackInterval();
	// An attack of 300 every 90 frames makes 200 per 60 frames. An interval of 0 answers 0 instead
	// of dividing by it.
	return interval == 0 ? 0 : toInt(float(getAttack()) * 60 / interval);
}

// --- its skills ------------------------------------------------------------------------------------------------------

Dictionary* ZKUnitBase::getActiveDic() const
{
	return comController::getDictParamDict(unit_, "special_dat");
}

Array* ZKUnitBase::getPassiveDics() const
{
	return comController::getDictParamArray(unit_, "passive_dat");
}

int ZKUnitBase::getPassiveLevel(int slot) const
{
	return slot >= 0 && slot < passiveSlots ? passiveLevels_[std::size_t(slot)] : 1;
}

int ZKUnitBase::getPassiveID(int slot) const
{
	return slot >= 0 && slot < passiveSlots ? passiveIDs_[std::size_t(slot)] : -1;
}

void ZKUnitBase::setPassiveID(int slot, int id)
{
	// An index outside the three slots is dropped silently, and getPassiveID answers −1 for it.
	if (slot >= 0 && slot < passiveSlots)
		passiveIDs_[std::size_t(slot)] = id;
}

bool ZKUnitBase::createSkill(int targets)
{
	SpecialSkillOne* const skill = screenBattle::sharedInstance()->getActiveSkillOne(this);
	if (skill)
		skill->createSkillEffect(targets);
	return skill != nullptr;
}

// --- its card's experience -------------------------------------------------------------------------------------------

int ZKUnitBase::getNowLevel() const
{
	return readInt("lvl");
}

int ZKUnitBase::getNextLevel() const
{
	return readInt("lvl_after");
}

int ZKUnitBase::getBeforeZero() const
{
	// "exp" is what it has gathered within its level: a total of 1250 with 250 of them in this
	// level puts the start at 1000.
	return sum(getBeforeNow(), negate(readInt("exp")));
}

int ZKUnitBase::getBeforeMax() const
{
	return readInt("next_level_exp");
}

int ZKUnitBase::getBeforeNow() const
{
	return readInt("total_exp");
}

int ZKUnitBase::getBeforeAdd() const
{
	return sum(getBeforeNow(), readInt("clear_EXP"));
}

int ZKUnitBase::getAfterMax() const
{
	return sum(getBeforeAdd(), readInt("exp_to_next_level_after"));
}

// --- where it stands -------------------------------------------------------------------------------------------------

void ZKUnitBase::setGridPosition(int line)
{
	using RouteType = battleDataController::RouteType;
	line_ = line;
	// The side picks the kind of route, so isEnemy_ must be set before this call.
	route_ = getBattleModel().findRoute(isEnemy_ ? RouteType::enemy : RouteType::ownUnit, line);
	setPosition(route_.empty() ? Point() : route_.front());
	// A new unit aims at the very point on which it has just been put. The first followRoute finds
	// that point reached and moves on to the next.
	setTargetPoint();
}

void ZKUnitBase::setBasePosition(int index)
{
	// Needs the route that setGridPosition has found. An index beyond the end takes the last
	// point: 9 on a route of four points gives point 3.
	basePoint_ = route_.empty() ? getBattleModel().toFieldPoint({-1, -1})
	                            : route_[std::size_t(std::clamp(index, 0, int(route_.size()) - 1))];
}

Point ZKUnitBase::getBasePos() const
{
	return basePoint_.x > 0 && basePoint_.y > 0 ? basePoint_ : getPosition();
}

void ZKUnitBase::setTargetPoint()
{
	if (route_.empty())
		return;
	// advanceRoute may count past the end. Pulling the index back here keeps the unit aiming at
	// the last point.
	routeIndex_ = std::min(routeIndex_, int(route_.size()) - 1);
	setTargetPoint(route_[std::size_t(routeIndex_)]);
}

void ZKUnitBase::followRoute()
{
	// This route leads down the field, so a y at or below the target's means that the point is
	// reached or passed. The x isn't looked at.
	if (getPositionY() <= targetPoint_.y)
		advanceRoute();
}

void ZKUnitBase::advanceRoute()
{
	++routeIndex_;
	setTargetPoint();
}

Point ZKUnitBase::getStepTowards(Point point) const
{
	const Point way = point - getPosition();
	// From 1 point away on, this is the unit vector times the speed: (30, 40) away at speed 2
	// gives (1.2, 1.6). Nearer, the step shrinks with the distance, and on the point itself it is
	// zero, as the minimum discards the infinite quotient. The step isn't cut to what remains, so
	// it can pass the point.
	return way * std::min(1.f, 1 / point.getDistance(getPosition())) * getMoveSpeed();
}

float ZKUnitBase::getAngleTo(Point point) const
{
	const float distance = point.getDistance(getPosition());
	if (!(distance > 0))
		return 90;
	// Rounding can push the quotient slightly beyond 1 or −1, where acos gives NaN; the clamp
	// prevents that.
	return float(std::acos(std::clamp(double((point.x - getPositionX()) / distance), -1.0, 1.0)) * 180 /
	             std::numbers::pi);
}

void ZKUnitBase::turnTo(Point point, bool isAbove)
{
	using enum UnitDirection;
	// The angle is the same for points above and below, so the caller has to say which it is. At
	// 45 degrees the unit faces upRight or downRight; at 90, which is also the answer for its own
	// place, up or down.
	const float angle = getAngleTo(point);
	if (angle > 0 && angle <= 22.5f)
		direction_ = right;
	else if (angle > 22.5f && angle < 67.5f)
		direction_ = isAbove ? upRight : downRight;
	else if (angle > 112.5f && angle <= 157.5f)
		direction_ = isAbove ? upLeft : downLeft;
	else if (angle > 157.5f)
		direction_ = left;
	else
		direction_ = isAbove ? up : down;
}

void ZKUnitBase::setPushUpAction()
{
	constexpr float landingY = 960 - 270;
	// The throw ends at y 690 plus the map's shift: from y 400 without a shift it covers 290
	// points. A unit already beyond that gets a distance of 0 and isn't pulled down. Pushes are
	// queued side by side, so several can run at once.
	pushUps_.push_back({getTunedSeconds(TuningParameter::pushUpDelay, 0.3f),
	                    getTunedSeconds(TuningParameter::pushUpDuration, 0.5f),
	                    std::max(0.f, landingY - getPositionY() + getBattleModel().getMapShift())});
}

void ZKUnitBase::updatePushUpAction()
{
	for (auto push = pushUps_.begin(); push != pushUps_.end();) {
		// Thirty ticks make a second. With the fallback times the push starts to move at tick 10
		// and ends at tick 24.
		const float seconds = float(++push->ticks) / 30 - push->delay;
		const bool isOver = seconds >= push->duration;
		if (isOver || seconds > 0) {
			// This is the whole way since the start, not the step of this tick. The last tick
			// takes the full distance, so the overshoot leaves no remainder.
			const float moved = push->distance * (isOver ? 1 : easeBackOut(seconds / push->duration));
			// Adds only the difference from the tick before, so that the unit's own steps and
			// other pushes in between are kept.
			setPositionY(getPositionY() + moved - std::exchange(push->moved, moved));
		}
		// Erasing invalidates the iterator, so the loop goes on from what erase returns. The
		// finished push is already off the list when finishPushUpAction runs.
		push = isOver ? pushUps_.erase(push) : push + 1;
		if (isOver)
			finishPushUpAction();
	}
}

bool ZKUnitBase::isHeldByPushUp()
{
	// Each call uses up one frame: a hold of 2 answers true, true, then false. Ask once per frame,
	// or the hold ends early.
	return pushUpHold_ > 0 && pushUpHold_--;
}

// --- whom it sees and reaches ----------------------------------------------------------------------------------------

Rect ZKUnitBase::getActionRect() const
{
	// The dead have no size, so in isHitAttack only the attacker's own reach counts against them.
	return isDie() ? Rect() : getSquare(getPosition(), 50);
}

Rect ZKUnitBase::getNotCross() const
{
	return getSquare(getPosition(), 48);
}

Rect ZKUnitBase::getSeekRange() const
{
	return {0, 0, getSeekSize().width, getSeekSize().height};
}

Rect ZKUnitBase::getAttackRange() const
{
	return {getPositionX(), getPositionY(), getAttackSize().width, getAttackSize().height};
}

Point ZKUnitBase::getCentre(Point from, float ahead) const
{
	// Card units face up and enemies down: 30 ahead of y 200 is 230 for a card unit and 170 for an
	// enemy.
	return {from.x, isEnemy_ ? from.y - ahead : from.y + ahead};
}

bool ZKUnitBase::isHitSearch(const ZKUnitBase* other) const
{
	// The initial (−1, −1) means no base. With one, the unit looks out from there, so chasing a
	// target doesn't carry its sight along.
	const bool hasBase = basePoint_.x >= 0 || basePoint_.y >= 0;
	const float bySkill = float(parameters_.seekRange.skill / 2), bySpecial = float(parameters_.seekRange.special / 2);
	const Rect body = other->getHitRect();
	// Half the other's body widens the ellipse, so large units are seen earlier. A side of 100, a
	// skill bonus of 40 and a body 50 wide give 100 + 20 + 25 = 145.
	Point axes{bySkill + seek_.side + bySpecial + body.width / 2, bySkill + seek_.front + bySpecial + body.height / 2};
	// Only a castle part looking for a card unit goes without the extra sight.
	if (getBattleModel().isCastleBattle() && (other->isEnemy() || !isSilentCastleUnit()))
		axes += castleSight;
	return isInEllipse(other->getPosition(), getCentre(hasBase ? basePoint_ : getPosition(), seek_.back), axes.x,
	                   axes.y);
}

bool ZKUnitBase::isHitAttack(const ZKUnitBase* other) const
{
	const Rect body = other->getActionRect();
	return isInEllipse(other->getPosition(), getCentre(getPosition(), reach_.back), reach_.side + body.width / 2,
	                   reach_.front + body.height / 2);
}

Units ZKUnitBase::isHitRangeAttack(const ZKUnitBase* exclude, const Units& units, Point centre) const
{
	const Point shift = isSilentCastleUnit() ? castleSight : Point();
	Units inside;
	for (ZKUnitBase* unit : units)
		if (unit != exclude && !unit->isDie() &&
		    isInEllipse(unit->getPosition() + shift, getCentre(centre, float(graphic_.areaBack)),
		                float(graphic_.areaSide), float(graphic_.areaFront)))
			inside.push_back(unit);
	return inside;
}

void ZKUnitBase::setInciteUnit(ZKUnitBase* unit)
{
	if (unit && !unit->isDie())
		inciter_ = unit;
	// The target is dropped even when the unit is null or dead, while an earlier inciter then
	// stays in force.
	target_ = nullptr;
}

ZKUnitBase* ZKUnitBase::getInciteUnit()
{
	if (inciter_ && inciter_->isDie())
		inciter_ = nullptr;
	return inciter_;
}

// --- the beat of its attacks -----------------------------------------------------------------------------------------

void ZKUnitBase::coolDown()
{
	// The interval is already shortened by the skills. Counting extra steps as well would apply
	// the same speed-up twice.
	if (extraSteps_ == 0)
		cooldown_ = sum(cooldown_, -1);
}

UnitAction ZKUnitBase::chooseAttack()
{
	// A pose or a push may have broken the last attack off before its end.
	hasLaunched_ = hasHit_ = false;
	// The interval is read afresh for each attack, so a change by a skill takes effect with the
	// next one, not in the cooldown under way.
	cooldown_ = toInt(getAttackInterval());
	return drawBelow(100) >= 51 ? UnitAction::attack : UnitAction::secondAttack;
}

void ZKUnitBase::resetAttack()
{
	hasLaunched_ = hasHit_ = false;
	extraStepShare_ = 0;
}

bool ZKUnitBase::takeExtraStep()
{
	const Layered<float>& interval = parameters_.attackInterval;
	// The floor of 1 keeps the division below from meeting 0.
	const float shortened = std::max({interval.get(), interval.base * getAttackSpeedMaxRate(), 1.f});
	// A base of 90 shortened to 60 gives speed 1.5. The first frame saves up 0.5 and gets no extra
	// step; the second reaches 1 and gets one. Subtracting the steps already taken ends the
	// repeated calls within a frame, which requires extraSteps_ to start each frame at 0.
	const float speed = interval.base / shortened - float(extraSteps_);
	if (speed <= 1)
		return false;
	extraStepShare_ += speed - 1;
	if (extraStepShare_ < 1)
		return false;
	extraStepShare_ -= 1;
	++extraSteps_;
	return true;
}

// --- what it shows ---------------------------------------------------------------------------------------------------

Sprite* ZKUnitBase::getHpBar() const
{
	return hpBar_;
}

void ZKUnitBase::setViewHPBar(bool shown)
{
	if (hpBar_)
		hpBar_->showBars(shown);
	// The icon follows the setting of the whole battle, not the argument.
	setViewAttributeIcon(screenBattle::sharedInstance()->isViewAttributeIcon());
}

void ZKUnitBase::setViewAttributeIcon(bool shown)
{
	if (hpBar_)
		hpBar_->showAttributeIcon(shown);
}

void ZKUnitBase::updateHPBarDamage()
{
	if (!hpBar_)
		return;
	// Once isDamaged_ is set, the bar stays even when healing has brought the HP back to the
	// maximum.
	hpBar_->showBars(!isDie() && (isDamaged_ || hp_ != getMaxHP()));
	hpBar_->follow(getHpRate());
}

void ZKUnitBase::showHitEffect(Point where) const
{
	if (graphic_.hitEffect == 0)
		return;
	const Ref<ZKDamageEffect> effect = ZKDamageEffect::create();
	effect->setHitName(graphic_.hitEffect, 1, 2, graphic_.hitEffectFrames, attribute_);
	screenBattle::sharedInstance()->getFieldImage()->addDamageEffect(effect, where);
}

Ref<BattleEffect> ZKUnitBase::createSwing(UnitAction motion) const
{
	if (graphic_.attackEffect == 0)
		return nullptr;
	const Ref<BattleEffect> swing =
	    BattleEffect::create(BattleArmature::swing(graphic_.attackEffect, motion == UnitAction::secondAttack), 0, 0);
	// The direction is passed as its enum number, so reordering UnitDirection would change which
	// strip is asked for.
	swing->setStrip(int(direction_), graphic_.swingFrames, graphic_.swingFrames);
	return swing;
}
