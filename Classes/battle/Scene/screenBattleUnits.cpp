// What the units ask of the controller: whom to fight, and what their deaths leave behind.
#include "Classes/battle/Hud/battleUI_Image.h"
#include "Classes/battle/Scene/Depths.h"
#include "Classes/battle/Shows/PointPanels.h"
#include "Classes/battle/Skill/SpecialManager.h"
#include "Classes/battle/Unit/ZKEnemy.h"
#include "Classes/battle/Unit/ZKUnit.h"
#include "Classes/battle/Unit/attackObject.h"
#include "Classes/battle/fieldImage.h"
#include "Classes/battle/screenBattle.h"
#include "util/comController.h"

namespace {

/// Logic frames from an enemy's leaving until its drop shows.
constexpr int dropDelay = 5;

/// Of the living that pass the test and are closer than `reach`; of two that are equally near, the later one.
template <class Unit, class Test>
Unit* findNearest(const std::vector<Ref<Unit>>& units, Point from, float reach, Test test)
{
	Unit* nearest = nullptr;
	// The walk runs from the back and the comparison is strict, so an equally near unit met
	// afterwards can't displace the one already held. With distances 50, 30 and 30 the third unit
	// wins.
	for (auto next = units.rbegin(); next != units.rend(); ++next) {
		Unit* const unit = *next;
		// The distance is compared first and `reach` shrinks with each find, so the caller's test
		// runs just for living units that would improve the result.
		if (const float distance = from.getDistance(unit->getPosition());
		    distance < reach && !unit->isDie() && test(unit)) {
			nearest = unit;
			reach = distance;
		}
	}
	return nearest;
}

/// 1 for the front row of the formation, to 3 for the rear.
int getRow(const ZKUnit& unit)
{
	static constexpr int rowsByLine[] = {0, 2, 1, 3, 2, 1, 3, 3, 1, 2};
	const int line = unit.getGridNumber();
	// A number outside the grid gives 0, which matches none of the rows 1 to 3 that
	// checkEnemyRange asks for.
	return line >= 1 && line <= 9 ? rowsByLine[line] : 0;
}

} // namespace

// --- targets and lines -----------------------------------------------------------------------------------------------

ZKEnemy* screenBattle::checkUnitRange(ZKUnit* unit) const
{
	// An enemy at exactly this distance or beyond isn't found, as findNearest compares strictly.
	constexpr float reach = 1000;
	const fieldImage::Enemies& enemies = field_->getEnemyUnits();
	const auto isSeen = [unit](const ZKEnemy* enemy) { return unit->isHitSearch(enemy); };
	const auto isSeenDefender = [&](const ZKEnemy* enemy) { return !enemy->isSilentCastleUnit() && isSeen(enemy); };

	// In a castle battle a visible defender goes before the castle, however near the walls are:
	// with the castle at 100 and a defender at 600, the defender is the target.
	if (type_ == BattleType::castle)
		if (ZKEnemy* const defender = findNearest(enemies, unit->getPosition(), reach, isSeenDefender))
			return defender;
	// In a castle battle this second search can turn up nothing but silent castle units, for the
	// first one covered the rest within the same reach.
	ZKEnemy* const nearest = findNearest(enemies, unit->getPosition(), reach, isSeen);
	if (!nearest || !nearest->isSilentCastleUnit())
		return nearest;

	// A squad storms the castle straight ahead, and only from its own place.
	const auto ahead = std::ranges::find(enemies, unit->getGridNumber(), &ZKEnemy::getGridNumber);
	// Without an enemy of the same grid number, the nearest part of the castle has to do.
	if (ahead == enemies.end())
		return nearest;
	// The positions must be exactly equal. A squad that is away from its place gets null, and so
	// no target, until it stands there again.
	return unit->getPosition() == unit->getBasePos() ? ahead->get() : nullptr;
}

ZKUnit* screenBattle::checkEnemyRange(ZKEnemy* enemy) const
{
	constexpr float reach = 9999;
	// The order of the tests is the order of rank: the enemy's own permission to search, a taunt,
	// the preferred row, and last the nearest unit.
	if (!enemy->isCheckSearchLine())
		return nullptr;
	// The cast gives null when nobody taunts, and the search goes on.
	if (ZKUnit* const taunter = as<ZKUnit>(enemy->getInciteUnit()))
		return taunter;

	// The search in the row asks for life and nearness but not for isHitSearch. If the row has no
	// living unit, or the priority is outside 1 to 3, the general search below decides.
	if (const int row = enemy->getTargetPriority(); row >= 1 && row <= 3) {
		const auto isInRow = [row](const ZKUnit* unit) { return getRow(*unit) == row; };
		if (ZKUnit* const preferred = findNearest(field_->getUnits(), enemy->getPosition(), reach, isInRow))
			return preferred;
	}
	return findNearest(field_->getUnits(), enemy->getPosition(), reach,
	                   [enemy](const ZKUnit* unit) { return enemy->isHitSearch(unit); });
}

float screenBattle::getUnitInvasionY() const
{
	// The field's shift belongs to the second branch alone: with a shift of 40 the line is at 790,
	// but in a castle battle it stays at 730.
	return type_ == BattleType::castle ? 730 : 750 + field_->getShift();
}

float screenBattle::getBreakThroughLine() const
{
	return 80 + field_->getShift();
}

// --- deaths ----------------------------------------------------------------------------------------------------------

void screenBattle::dieUnit(ZKUnit* unit)
{
	const Ref<ColorLayer> shade = ColorLayer::create({0, 0, 0}, 196, {88, 88});
	// Panels count from 1 and stand 105 apart, so the shade for panel 3 lies at x = 13 + 210 =
	// 223.
	shade->setPosition(float(13 + 105 * (SkillStage::getPanelNumber(*unit) - 1)), 20);
	hud_->addChild(shade, depth::hud);
	// A skill that is playing is seen to its end, which clears the selection.
	if (unit == getSkillUseUnit() && !field_->getActiveManager()->getIsPlayFlag())
		skills_->dropSelection();
}

int screenBattle::getDeadUnitNum() const
{
	return int(std::ranges::count_if(field_->getUnits(), &ZKUnit::isDie));
}

// Without a marked leader the first unit stands in for it. The result is null when the field has
// no units, so callers must test it.
const ZKUnit* screenBattle::getLeader() const
{
	const fieldImage::Units& units = field_->getUnits();
	const auto leader = std::ranges::find_if(units, &ZKUnit::getIsLeader);
	return leader != units.end() ? leader->get() : units.empty() ? nullptr : units.front().get();
}

void screenBattle::removeEnemy(ZKEnemy* enemy)
{
	// Nothing here lowers enemyCount_. It must already be without this enemy at the call, for both
	// the win test and the count shown at the end read it.
	if (checkWin())
		requestEnd();

	deadEnemies_.push_back(enemy);
	// Squads and projectiles let go of the enemy before it leaves its parent, so none of those in
	// the field's lists goes on aiming at it.
	for (ZKUnit* const unit : field_->getUnits())
		if (unit->getTargetUnit() == enemy)
			unit->setTargetUnit(nullptr);
	for (attackObject* const projectile : field_->getAttackObjects())
		if (projectile->getTarget() == enemy)
			projectile->forgetTarget();

	// An id of 0 means no drop. The position is read while the enemy still hangs in its parent.
	if (const ZKEnemy::Drop& drop = enemy->getDrop(); drop.id != 0)
		hud_->setSPHealDropItem(drop.type, drop.volume, enemy->getPosition(), dropDelay);
	enemy->removeFromParent();
	skills_->updateSkillNum();
	updateEnemyNum();
}

bool screenBattle::checkWin() const
{
	// An endless battle isn't won by an empty field.
	return enemyCount_ == 0 && !isEndless_;
}

void screenBattle::SPItemFinish(const Dictionary* drop)
{
	skills_->addSkillNum(comController::getDictParamInt(drop, "get_item_vol"));
}

void screenBattle::dropItemFinish(const Dictionary*)
{
	// The drop's contents don't matter here: each call counts as one chest, and the count is
	// raised before it is shown.
	hud_->updateChestNum(++chestCount_);
}

// --- counters --------------------------------------------------------------------------------------------------------

void screenBattle::updateEnemyNum()
{
	hud_->updateEnemyNum(enemyCount_);
}

int screenBattle::getReachWaveNum() const
{
	return hud_->getWaveCount();
}

int screenBattle::getWaveMax() const
{
	return field_->getWaveMax();
}

void screenBattle::createAddPointPanel(ZKUnitBase* unit, int points)
{
	if (!pointPanels_)
		return;
	// 0 asks for a measurement. That also moves the baseline, so a second call straight after it
	// finds no change.
	if (points == 0)
		points = pointPanels_->getChangedPoint();
	// This test follows the measurement, so a change that was measured for a unit without a face
	// is used up and won't appear on a later panel.
	if (points == 0 || !unit || unit->getFaceGraID() <= 0)
		return;
	LOG_DEBUG("changepoint = %d", points);
	pointPanels_->createAddPointPanel(unit->getFaceGraID(), points);
}
