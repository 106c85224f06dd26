/*
 * Keeps the one opponent of a siege as a shared instance, which is either the castle in the map's
 * picture or a raid boss drawn from several parts. It is filled by setParam, then init, then
 * createAtkEffect for each attack, in that order, because init empties the attack lists. From then
 * on updateFrame steps the parts, while startAttack moves a prepared skill into the running list
 * that updateFrameAttack works through. Damage goes into a single HP value, and skill changes are
 * copied between this unit and its silent units in both directions. The parts and balloons hang on
 * the field and the battle screen rather than on this node, so they have to be taken down one by
 * one.
 */
#include "Classes/battle/Unit/castleUnit.h"

#include "Classes/battle/BattleFiles.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/SpecialSkillOne.h"
#include "Classes/battle/Sprite/BattleEffect.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "engine/scene/Label.h"
#include "model/DataController.h"
#include "model/Records.h"
#include "util/comController.h"

namespace {

Ref<castleUnit> instance;

// Indexed by Motion, so the names must stay in the order of that enum.
constexpr std::array motionNames{"wait", "atk1", "atk2", "atk3", "down"};
constexpr int partsZ = 2000, silentUnitZ = 6060, balloonZ = 4500;
// walkFrames is shared out among all points of a route, not spent on each of them.
constexpr int walkFrames = 50, fadeAFrame = 6;

const Dictionary* readBattle(std::string_view key)
{
	return comController::getDictParamDict(battleDataController::sharedInstance()->getBattleData(), key);
}

fieldImage* getField()
{
	return screenBattle::sharedInstance()->getFieldImage();
}

/// Copies all that skills may have done to HP, attack, defence, regeneration and damage taken. False when nothing
/// differed.
bool copySkillChanges(const UnitParameters& from, UnitParameters& to)
{
	// Has to be compared before the next line overwrites it.
	bool differed = from.take.skill != to.take.skill;
	to.take.skill = from.take.skill;
	for (const auto value :
	     {&UnitParameters::maxHP, &UnitParameters::attack, &UnitParameters::defense, &UnitParameters::regeneration}) {
		// The receiver keeps its own base value and takes over only the layers above it, so two
		// units with different base HP can share a skill's effect.
		Layered<int> copied = from.*value;
		copied.base = (to.*value).base;
		differed |= std::exchange(to.*value, copied) != copied;
	}
	return differed;
}

/// By the impact range: at a column, at a block of the formation, or at anything else.
castleUnit::Motion getAttackMotion(int impactRange)
{
	// For example 22 gives attack3, 25 gives attack2, and 20 or 28 gives attack1.
	if (impactRange >= 21 && impactRange <= 23)
		return castleUnit::Motion::attack3;
	return impactRange >= 24 && impactRange <= 27 ? castleUnit::Motion::attack2 : castleUnit::Motion::attack1;
}

Ref<Sprite> createBalloon(std::string_view textKey)
{
	const Ref<Sprite> balloon = createBattleSprite("balloon_boss.png", {});
	balloon->setAnchorPoint(0, 0.5f);
	// The anchor is at half the height, so the upper edge always lies at 600: a picture 100 high
	// is centred at 550.
	balloon->setPosition(10, 600 - balloon->getContentSize().height / 2);
	balloon->setVisible(false);
	screenBattle::sharedInstance()->addChild(balloon, balloonZ);

	const Ref<Label> label = Label::create(Records::getText(readBattle("raidboss_data"), textKey), battleFont, 36);
	label->setAnchorPoint(0, 0.5f);
	label->setPosition(40, 50);
	balloon->addChild(label);
	return balloon;
}

} // namespace

castleUnit* castleUnit::sharedInstance()
{
	// Creates the unit on first use. Callers that must not bring one into being use findInstance.
	if (!instance)
		instance = new castleUnit;
	return instance;
}

castleUnit* castleUnit::findInstance()
{
	return instance;
}

void castleUnit::releaseInstance()
{
	// The shared pointer is emptied first, so findInstance gives null during the teardown, and the
	// local Ref keeps the unit alive until the block ends.
	if (const Ref<castleUnit> castle = std::exchange(instance, nullptr)) {
		castle->releaseRaidBoss();
		castle->clearLists();
		castle->removeFromParent();
	}
}

castleUnit::castleUnit() = default;
castleUnit::~castleUnit() = default;

void castleUnit::setParam(Dictionary* unit, int number)
{
	ZKUnitBase::init(unit, number);
}

bool castleUnit::init()
{
	clearLists();
	const Dictionary* const unit = readBattle("raidboss_unit");
	// startHP_ keeps the value from the beginning of this battle, from which
	// getCastleDamageNowBattle takes the damage done. It may be lower than the maximum.
	hp_ = startHP_ = comController::getDictParamInt(unit, "nowhp");
	parameters_.maxHP.base = comController::getDictParamInt(unit, "hp");
	attribute_ = comController::getDictParamInt(unit, "attribute");
	LOG_DEBUG("_battleStartHP = %d _hpmax = %d", startHP_, getMaxHPBase());

	const Dictionary* const boss = readBattle("raidboss_data");
	name_ = Records::getText(boss, "name");
	level_ = comController::getDictParamInt(boss, "level");
	isEnemy_ = true;
	setPosition(320, 2000);
	// A graphic ID of 0 leaves parts_ empty, and isRaid then tells a plain castle from a raid
	// boss.
	createRaidBoss(comController::getDictParamInt(boss, "raid_gra_id"));
	return true;
}

void castleUnit::clearLists()
{
	silentUnits_.clear();
	preparedAttacks_.clear();
	runningAttacks_.clear();
}

float castleUnit::getHPRate() const
{
	// A maximum of 0 counts as full HP. This avoids a division by zero and keeps updateFrame from
	// starting the weak effect.
	return getMaxHPBase() == 0 ? 1 : float(hp_) / float(getMaxHPBase());
}

void castleUnit::damage(int amount)
{
	// Hits after the fall are ignored, so the down motion isn't started again and the end is
	// requested from here once.
	if (isDie())
		return;
	// 30 HP hit for 50 leaves 0, not -20.
	hp_ = std::max(0, sum(hp_, negate(amount)));
	getField()->updateCastleHpBar();
	if (isDie()) {
		changeRaidBossMotion(Motion::down);
		screenBattle::sharedInstance()->requestEnd();
	}
}

// --- its silent units ------------------------------------------------------------------------------------------------

void castleUnit::addSilentUnits(ZKUnitBase* unit)
{
	silentUnits_.push_back(unit);
	// The lower a unit stands, the further in front it is drawn: y 800 gives 5260, y 500 gives
	// 5560. Needs the parts to exist already, since isRaid looks at them.
	if (isRaid())
		unit->setZOrder(toInt(silentUnitZ - unit->getPositionY()));
	updateParameterToMainUnit();
}

void castleUnit::updateParameterToMainUnit()
{
	// Stops at the first unit that differs. Going on to another would overwrite what has just been
	// taken over.
	for (const ZKUnitBase* unit : silentUnits_)
		if (copySkillChanges(unit->getParameters(), parameters_))
			return;
}

void castleUnit::updateParameterToSilentUnit()
{
	for (ZKUnitBase* unit : silentUnits_)
		copySkillChanges(parameters_, unit->getParameters());
}

// --- its attacks -----------------------------------------------------------------------------------------------------

void castleUnit::createAtkEffect(Dictionary* record)
{
	const int id = comController::getDictParamInt(record, "ID");
	// Several wave entries may name the same attack. The first one wins: with levels 2 and 3 for
	// one ID, level 2 stays.
	if (record && !isDie() && !preparedAttacks_.contains(id))
		preparedAttacks_[id] =
		    SpecialSkillOne::create(record, comController::getDictParamInt(record, "active_skill_level"));
}

void castleUnit::startAttack(int skillID)
{
	const auto prepared = preparedAttacks_.find(skillID);
	// An ID that was never prepared is passed over without a motion.
	if (prepared == preparedAttacks_.end())
		return;
	const Ref<SpecialSkillOne> skill = prepared->second;
	// The prepared skill object is used again at each start. Without this removal a second start
	// during the first would list it twice, and it would be stepped twice a frame.
	removeBossAttack(skill);
	runningAttacks_.push_back(skill);

	Units targets = getLiving(skill->checkSkillImpactUnit(this));
	std::ranges::reverse(targets);
	skill->setUseSkillUnit(this);
	skill->createSkillEffect(int(targets.size()));
	skill->activeSkill(targets, true);
	// A fallen boss must keep its down motion, since the end of that motion leads to
	// startDeadEffect.
	if (!isDie())
		changeRaidBossMotion(getAttackMotion(skill->getImpactRange()));
}

void castleUnit::updateFrameAttack()
{
	if (runningAttacks_.empty())
		return;
	// An attack that ends leaves the list.
	for (const auto attacks = runningAttacks_; SpecialSkillOne * attack : attacks) {
		// The loop runs over a copy because removeBossAttack may erase from the real list
		// meanwhile. The copied Refs also keep an attack alive until its view step is done.
		attack->updateFrame(screenBattle::frameSeconds);
		attack->updateView();
	}
}

void castleUnit::removeBossAttack(SpecialSkillOne* skill)
{
	std::erase_if(runningAttacks_, [&](const SpecialSkillOne* attack) { return attack == skill; });
}

// --- the raid boss ---------------------------------------------------------------------------------------------------

void castleUnit::createRaidBoss(int graphicID)
{
	// init may run again on the same instance, and the former parts would otherwise stay on the
	// field.
	releaseRaidBoss();
	if (graphicID == 0)
		return;
	battleDataController* const data = battleDataController::sharedInstance();
	if (!data->getRouteData())
		LOG_ERROR("レイドボスにて不正なルートデータが指定されました");
	wayIn_ = data->findRoute("100");
	wayOut_ = data->findRoute("101");
	// Comes before the parts are made, because they are placed at the target point. With waypoint_
	// at 0 that is the start of the way in.
	setTargetPoint(true);

	const Ref<Dictionary> graphic = getGraphicData_BattleUnitOne(graphicID);
	// The entries follow the order of Motion: the first is the length of wait, the last that of
	// down.
	for (std::size_t i = 0; i < motionFrames_.size(); ++i)
		motionFrames_[i] = comController::getArrayParamInt(graphic->get<Array>("animation_frame_count"), int(i));

	const Dictionary* const list = data->getCastleBossAtkEffect(graphicID);
	// Keys count up from "1" and the first gap ends the list: with "1", "2" and "4" there are two
	// parts. Without a list there are none.
	for (int number = 1; list && list->has(std::to_string(number)); ++number) {
		const Ref<Dictionary> record =
		    DataController::convartPICOJSONSTR2CCDICTIONARY(textOf(list->get(std::to_string(number))));
		const auto read = [&](const char* key) { return comController::getDictParamInt(record, key); };
		// gra_id 7 with parts_id 2 gives "raid_0007_02".
		const Ref<BattleEffect> part = BattleEffect::create(
		    data->getArmature("ViewerData/unit/", format("raid_%04d_%02d", read("gra_id"), read("parts_id"))), 0, 0,
		    motionNames.front());
		part->setPosition(getTargetPoint());
		part->setVisible(false);
		getField()->addChild(part, sum(read("zorder"), partsZ));
		parts_.push_back(part);
	}
	// Works on parts_ and motionFrames_, so both must be filled by now.
	changeRaidBossMotion(Motion::wait);
	createRaidSerif();
}

void castleUnit::createRaidSerif()
{
	enterBalloon_ = createBalloon("enter_serif");
	exitBalloon_ = createBalloon("exit_serif");
}

void castleUnit::releaseRaidBoss()
{
	// The list is emptied before the parts go, and the local copy holds them until the loop is
	// over.
	for (const auto parts = std::exchange(parts_, {}); Node * part : parts)
		part->removeFromParent();
	for (Ref<Sprite>* balloon : {&enterBalloon_, &exitBalloon_})
		if (*balloon)
			std::exchange(*balloon, nullptr)->removeFromParent();
}

void castleUnit::viewSerif(bool shown, bool enter)
{
	// A plain castle has no balloons. One test is enough for both, as they are created and
	// released together.
	if (!enterBalloon_)
		return;
	enterBalloon_->setVisible(shown && enter);
	exitBalloon_->setVisible(shown && !enter);
}

void castleUnit::updateFrame()
{
	moveVector_ = {};
	updateRaidBoss();
	// Exactly half is not yet weak: of 1000 HP, 499 starts the effect and 500 doesn't. It is asked
	// for in each frame below that, and the field ignores the repeats.
	if (getHPRate() < 0.5f)
		getField()->castleWeakEffectColorChange();
}

void castleUnit::changeRaidBossMotion(Motion motion)
{
	motion_ = motion;
	for (BattleEffect* part : parts_) {
		part->changeActionName(motionNames[std::size_t(motion)]);
		part->setFrames(0, motionFrames_[std::size_t(motion)]);
		// Only wait repeats. The other motions run out, which stepParts reports and updateRaidBoss
		// answers.
		part->setLoopFlag(motion == Motion::wait);
		part->setNotErase(motion == Motion::down);
	}
}

bool castleUnit::stepParts()
{
	bool hasEnded = false;
	for (BattleEffect* part : parts_) {
		part->frameUpdate();
		part->viewUpdate();
		// Every part is stepped even after one has ended, or the rest would fall a frame behind.
		hasEnded |= part->isChangedAnimation();
	}
	return hasEnded;
}

void castleUnit::updateRaidBoss()
{
	if (!stepParts())
		return;
	if (motion_ == Motion::down)
		return startDeadEffect();
	changeRaidBossMotion(Motion::wait);
	// Steps once more, so that this frame already shows wait and not the end of the motion before.
	stepParts();
}

void castleUnit::startDeadEffect()
{
	screenBattle::sharedInstance()->setRaidReturnForWin();
}

void castleUnit::opacityRaidUnit()
{
	for (BattleEffect* part : parts_) {
		const int opacity = part->getOpacity() - fadeAFrame;
		part->setCascadeOpacity(true);
		// What would fall below one step becomes 0 at once. From 255 it takes 42 calls: the 41st
		// leaves 9, and the next would leave 3.
		part->setOpacity(opacity < fadeAFrame ? 0 : opacity);
		LOG_DEBUG("opanum = %d", part->getOpacity());
	}
}

void castleUnit::setTargetPoint(bool wayIn)
{
	const std::vector<Point>& route = getRoute(wayIn);
	// The two ways may differ in length: index 4 on a route of three points becomes 2. An empty
	// route first gives -1, which the outer max lifts to 0.
	waypoint_ = std::max(0, std::min(waypoint_, int(route.size()) - 1));
	setTargetPoint(route.empty() ? Point() : route[std::size_t(waypoint_)]);
}

bool castleUnit::moveRaidBoss(bool wayIn)
{
	setTargetPoint(wayIn);
	const Point goal = getTargetPoint();
	const int waypoints = std::max(1, int(getRoute(wayIn).size()));
	// With 4 points each stretch has 50 / 4 = 12 frames, less those already walked.
	const auto framesLeft = float(walkFrames / waypoints - framesOnSegment_);
	for (Node* part : parts_) {
		const Point from = part->getPosition(), way = goal - from;
		// The parts start at one place and share each goal, so the first to stand on it speaks for
		// all. Wrapping round to 0 means that the last point has been reached.
		if (way == Point()) {
			framesOnSegment_ = 0;
			waypoint_ = (waypoint_ + 1) % waypoints;
			if (waypoint_ == 0)
				LOG_DEBUG("_part (%f,%f)", from.x, from.y);
			return waypoint_ == 0;
		}
		// Moves by whole units: 100 to go in 12 frames gives a step of 8, then 92 in 11 gives 8
		// again. Once no frames are left it jumps to the goal, which makes up for what was cut
		// off.
		const Point next =
		    framesLeft > 0 ? from + Point{std::trunc(way.x / framesLeft), std::trunc(way.y / framesLeft)} : goal;
		part->setPosition((next.y > from.y ? next.y > goal.y : next.y < goal.y) ? goal : next);
	}
	++framesOnSegment_;
	// Without parts there is nothing to walk, so the way counts as finished at once.
	return parts_.empty();
}
