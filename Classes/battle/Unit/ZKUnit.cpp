// A squad outside the fight: its soldiers, its marches, its bar. The fight: ZKUnitCombat.cpp.
#include "Classes/battle/Unit/ZKUnit.h"

#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/SpecialSkillOne.h"
#include "Classes/battle/Skill/UnitEffectRecord.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/Unit/SoldierImage.h"
#include "Classes/battle/Unit/UnitHPBar.h"
#include "Classes/battle/screenBattle.h"
#include "engine/base/Random.h"
#include "model/Records.h"

namespace {

/// By the size of the squad, from the unit's own position.
constexpr Point soldierOffsets[3][3] = {{{0, 0}}, {{-35, -25}, {30, 0}}, {{0, 12}, {-38, -14}, {38, -28}}};
// Indexed by the slot that getSetPosNum() hands out. The lowest free one goes first, so attackers
// fill the middle and then spread outwards, left before right.
constexpr Point attackerSlots[] = {{0, 0}, {-20, 0}, {20, 0}, {-40, 0}, {40, 0}};

/// Each squad enters a little to one side, and a little earlier or later.
constexpr Point entryScatter{24, 16};
// An opacity of 255 fades out in 29 frames at 9 a frame, well within the 50 of a march.
constexpr int marchFrames = 50, fadeAFrame = 9;
constexpr int wideSoldier = 307;

/// What the field has added to the card's record.
constexpr const char* battleKeys[] = {"helper_id",
                                      "clear_EXP",
                                      "indeckindex",
                                      "graphic_data",
                                      "passive_dat",
                                      "passive_levels",
                                      "special_dat",
                                      "active_level",
                                      "total_exp",
                                      "exp",
                                      "exp_to_next_level_after",
                                      "next_level_exp",
                                      "lvl_after",
                                      "lvl",
                                      "hp",
                                      "defense_power",
                                      "attack_power"};

// An even spread from -most to most: with 24, a fraction of 0.75 gives 12. It draws from
// Random::get() and not through drawFraction().
float scatter(float most)
{
	return most * float(2 * Random::get().nextFraction() - 1);
}

/// The whole points of one of the steps that are left.
Point getPace(Point way, int steps)
{
	// The steps must be above 0, which the callers check. What truncation loses is caught up
	// later, because they divide the way that is left anew each frame: 99 points in 50 steps give
	// 1, then 98 in 49 give 2.
	return {std::trunc(way.x / float(steps)), std::trunc(way.y / float(steps))};
}

} // namespace

Ref<ZKUnit> ZKUnit::create(Dictionary* unit, int number)
{
	return make<ZKUnit>(unit, number);
}

ZKUnit::ZKUnit() = default;

ZKUnit::~ZKUnit()
{
	// The dictionary came from outside and may live on, so the values added for the battle are
	// taken out again. It is null if init() has not run.
	if (unit_)
		for (const char* key : battleKeys)
			unit_->remove(key);
}

bool ZKUnit::init(Dictionary* unit, int number)
{
	readSoldier(unit, number);
	name_ = Records::getText(unit_, "name_battle");
	const int size = readInt("unit_number");
	// Any other size counts as 1, which keeps the index into soldierOffsets within its three rows.
	squadSize_ = size == 2 || size == 3 ? size : 1;
	isHelper_ = !Records::getText(unit_, "helper_id").empty();
	isLeader_ = readInt("leader_flag") != 0;
	cardIndex_ = readInt("card_index");
	haveCardID_ = readInt("have_card_id");
	// The bonus is added to 100, so a value of 20 is kept as 120 percent.
	boon_ = {readInt("extra_effect_type"), sum(100, readInt("extra_effect_value")),
	         readInt("extra_effect_new_flag") != 0, readInt("rarity")};
	if (const Dictionary* const graphic = unit_->get<Dictionary>("graphic_data"))
		for (const auto entry : *graphic)
			LOG_DEBUG("key = %s", entry.key.c_str());
	LOG_DEBUG("extraEffectValue = %d, newflg=%d", boon_.percent, boon_.isNew);
	// Starts from the HP that remain, which may be below the maximum; createHpBar() then shows the
	// bars at once.
	hp_ = readInt("hp_remain");
	routeIndex_ = 1;

	SoldierImage::observe({this, &ZKUnit::attackStart}, {this, &ZKUnit::attackEnd}, {this, &ZKUnit::dieEnd});
	return true;
}

void ZKUnit::loading()
{
	// Soldiers are made here and not in init(), and just once. Until then getActionType() answers
	// wait and changeAction() does nothing.
	if (!soldiers_.empty())
		return;
	BattleArmature::preloadUnit(unitID_, attribute_);
	if (graphic_.role == UnitGraphic::Role::healer)
		UnitEffectRecord(UnitEffectRecord::healing).preload();
	for (int i = 0; i < squadSize_; ++i) {
		Soldier& soldier = soldiers_.emplace_back();
		soldier.image = SoldierImage::create(unitID_, unit_, UnitDirection::up);
		soldier.offset = soldierOffsets[squadSize_ - 1][i];
		soldier.image->setPosition(soldier.offset);
		addChild(soldier.image);
	}
	// The front soldier stands for the squad: its image carries the unit, and its action is the
	// squad's action.
	soldiers_.front().image->setUnitData(this);
}

void ZKUnit::setGridPosition(int line)
{
	ZKUnitBase::setGridPosition(line);
	if (route_.empty()) {
		startPosition_ = battleDataController::sharedInstance()->toFieldPoint({});
		return;
	}
	// The second point of the route is where the march in ends; a route of one point uses that
	// one.
	startPosition_ = route_[std::min<std::size_t>(1, route_.size() - 1)];
	// The entry is scattered but not startPosition_, so squads come in unevenly and still end on
	// their exact points.
	setPosition(getPosition() + Point{scatter(entryScatter.x), scatter(entryScatter.y)});
}

// --- its bar ---------------------------------------------------------------------------------------------------------

Sprite* ZKUnit::createHpBar()
{
	if (!hpBar_) {
		hpBar_ = UnitHPBar::create(UnitHPBar::Style::cardUnit, attribute_, getFaceGraID());
		isDamaged_ = hp_ != getMaxHPBase();
		hpBar_->showBars(isDamaged_);
		// The trail starts at full length, so a squad that enters hurt shows its earlier loss
		// running down.
		hpBar_->showHit(getHpRate());
	}
	return hpBar_;
}

Point ZKUnit::getNowHPBar() const
{
	// The second soldier of three stands farthest left, so the bar moves closer in once he is
	// dead. A squad of two keeps the wide distance whoever falls.
	const bool isWide =
	    squadSize_ == 3 ? soldiers_.size() > 1 && !soldiers_[1].isDead() : squadSize_ == 2 || unitID_ == wideSoldier;
	return getPosition() + (isWide ? Point{-69, 20} : Point{-40, 30});
}

void ZKUnit::updateHPBarDamage()
{
	ZKUnitBase::updateHPBarDamage();
	if (!hpBar_)
		return;
	const screenBattle* const battle = screenBattle::sharedInstance();
	const SpecialSkillOne* const skill = battle->getActiveSkillOne(this);
	hpBar_->showRing(skill && skill->isPlaySkill() &&
	                 battle->getSkillNum() / screenBattle::skillPointUnit >= skill->getUseGauge());
}

// --- actions ---------------------------------------------------------------------------------------------------------

UnitAction ZKUnit::Soldier::getAction() const
{
	return image->getUnitAction();
}

UnitAction ZKUnit::getActionType() const
{
	return soldiers_.empty() ? UnitAction::wait : soldiers_.front().getAction();
}

void ZKUnit::changeAction(UnitAction action)
{
	// Moves the front soldier alone. The others get fresh delays, and just when act() reports
	// true, so repeating an action need not set them back.
	if (!soldiers_.empty() && soldiers_.front().image->act(action))
		restartFollowDelays();
}

void ZKUnit::changeActionAll(UnitAction action)
{
	for (const Soldier& soldier : soldiers_) {
		// One soldier already in the action ends the call, so it can be made each frame without
		// starting the motion over.
		if (soldier.getAction() == action)
			return;
		if (soldier.image->act(action))
			soldier.image->step();
	}
	restartFollowDelays();
}

void ZKUnit::restartFollowDelays()
{
	// The second soldier gets 2 and the third 3, so they do not move in step.
	for (std::size_t i = 1; i < soldiers_.size(); ++i)
		soldiers_[i].followDelay = int(i) + 1;
}

void ZKUnit::updateView()
{
	for (const Soldier& soldier : soldiers_)
		if (soldier.image->isVisible())
			soldier.image->viewUpdate();
	viewHealEffect();
}

// --- marches ---------------------------------------------------------------------------------------------------------

void ZKUnit::updateFrameMove()
{
	// Counted once a frame, outside the loop over the soldiers: a delay of 2 holds the squad for
	// two frames, in which the soldiers still animate on the spot.
	const bool isDelayed = marchDelay_ > 0 && marchDelay_--;
	for (Soldier& soldier : soldiers_) {
		faceUpAndStep(soldier);
		if (isDelayed)
			continue;
		if (hasMarchedIn()) {
			changeAction(UnitAction::wait);
			advanceRoute();
			soldier.image->act(UnitAction::wait);
		} else if (&soldier == &soldiers_.front()) {
			changeAction(UnitAction::walk);
			// The front soldier's turn moves the whole squad and counts the march frame; the
			// others then just close up to their offsets within it.
			moveTargetPointForMoveFrame(startPosition_, UnitAction::wait);
		} else {
			moveSoldierForMoveFrame(soldier);
		}
	}
}

void ZKUnit::updateFrameMoveForWin()
{
	// The march in has used up marchFrame_, so the first call starts the count again for the walk
	// off the field.
	if (!std::exchange(isWalkingOff_, true))
		marchFrame_ = 0;
	// Straight up from where the squad stands, since its own x is kept.
	const Point goal{getPositionX(), screenBattle::sharedInstance()->getUnitInvasionY()};
	for (Soldier& soldier : soldiers_) {
		if (soldier.isDead() || !soldier.image->isVisible())
			continue;
		faceUpAndStep(soldier);
		soldier.image->setOpacity(std::max(0, soldier.image->getOpacity() - fadeAFrame));

		const bool isFirst = &soldier == &soldiers_.front();
		if (getPositionY() >= goal.y) {
			changeAction(UnitAction::victory);
			advanceRoute();
			soldier.image->act(UnitAction::victory);
		} else {
			changeActionAll(UnitAction::walk);
			if (isFirst)
				moveTargetPointForMoveFrame(goal, UnitAction::victory);
		}
		if (!isFirst)
			moveSoldierForMoveFrame(soldier);
	}
}

void ZKUnit::updateFrameWin()
{
	// A second attack may play to its end before the squad cheers.
	if (isDie() || getActionType() == UnitAction::secondAttack)
		return;
	for (const Soldier& soldier : soldiers_) {
		if (soldier.isDead())
			continue;
		soldier.image->act(UnitAction::victory);
		soldier.image->setLoopFlag(true);
		soldier.image->step();
	}
}

void ZKUnit::faceUpAndStep(Soldier& soldier)
{
	soldier.image->face(UnitDirection::up);
	soldier.image->setLoopFlag(true);
	soldier.image->step();
}

void ZKUnit::moveTargetPointForMoveFrame(Point point, UnitAction onArrival)
{
	const Point way = point - getPosition();
	// The arriving step below sets wait; onArrival follows in the next call, when no way is left.
	if (way == Point())
		return changeAction(onArrival);

	// The way left is shared among the frames left: 100 points with 50 to go make a step of 2.
	// When the frames are used up, the squad is put on the point.
	const int stepsLeft = marchFrames - marchFrame_++;
	const Point next = stepsLeft > 0 ? getPosition() + getPace(way, stepsLeft) : point;
	const bool arrives = next.y > getPositionY() ? next.y >= point.y : next.y <= point.y;
	setPosition(arrives ? point : next);
	if (arrives)
		changeAction(UnitAction::wait);
}

void ZKUnit::moveSoldierForMoveFrame(Soldier& soldier)
{
	const Point from = soldier.image->getPosition();
	// Reads the count without moving it on; the front soldier has done that in the same frame.
	const int stepsLeft = marchFrames - marchFrame_;
	if (from == soldier.offset) {
		soldier.image->act(getActionType());
	} else if (stepsLeft <= 0) {
		// Out of frames, so he is put in his place however far away he still is.
		soldier.image->setPosition(soldier.offset);
	} else {
		const Point way = soldier.offset - from, pace = getPace(way, stepsLeft);
		// The two points differ here, so the distance is not 0. Each part of the pace is weighted
		// by the direction: a way of (30, 40) in 10 steps has pace (3, 4) and direction (0.6, 0.8)
		// and moves him by (1.8, 3.2). That is slower than an even share, and the jump above makes
		// up the rest.
		const Point unit = way * (1 / from.getDistance(soldier.offset));
		soldier.follow(from + Point{std::abs(pace.x) * unit.x, std::abs(pace.y) * unit.y});
	}
}

void ZKUnit::Soldier::follow(Point to)
{
	const Point from = image->getPosition();
	// He has arrived when x has reached or passed the offset and y is at or above it; an axis that
	// already matches is not asked. From (-10, -30) to (-36, -24) passes an offset of (-35, -25),
	// so he is set exactly on it and does not overshoot.
	const bool passesX = from.x < offset.x ? to.x >= offset.x : to.x <= offset.x;
	const bool arrives = from.y == offset.y ? passesX : to.y >= offset.y && (from.x == offset.x || passesX);
	image->setPosition(arrives ? offset : to);
}

// --- where enemies stand to attack it --------------------------------------------------------------------------------

int ZKUnit::getSetPosNum()
{
	// The place found is marked as taken until setIsPosNum() frees it. With none left the enemy
	// gets -1 and can still attack.
	const auto slot = std::ranges::find(slotsTaken_, false);
	if (slot == slotsTaken_.end())
		return -1;
	*slot = true;
	return int(slot - slotsTaken_.begin());
}

void ZKUnit::setIsPosNum(int slot, bool isTaken)
{
	// The cast turns -1 into a huge number, so an enemy without a place changes nothing.
	if (std::size_t(slot) < slotsTaken_.size())
		slotsTaken_[std::size_t(slot)] = isTaken;
}

Point ZKUnit::getSetPos(int slot)
{
	// A slot outside the table, such as -1, means the squad's own position.
	return std::size_t(slot) < std::size(attackerSlots) ? attackerSlots[slot] : Point();
}
