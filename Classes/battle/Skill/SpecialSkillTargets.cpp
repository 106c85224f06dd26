// Whom a special skill reaches, and where the HUD draws that.
#include "Classes/battle/Models/FormationCells.h"
#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/Skill/SpecialSkillOne.h"
#include "util/comController.h"

namespace {

// Codes 21 to 23 and 24 to 27 are spans that getCardCells counts through from their first value,
// and a code above 1000 carries a formation shape in its remainder, so a new code must stay clear
// of them.
enum SkillImpactRange {
	allOpponents = 0,
	nearby = 1,
	ahead = 2,
	aroundFirstInLane = 3,
	nearbyToo = 4,
	across = 5,
	allOpponentsUnlimited = 10,
	userAlone = 11,
	aroundUser = 12,
	mostWoundedAlly = 13,
	lastCardColumn = 21, // and the two before it
	firstCardBlock = 24, // of four blocks of two by two
	userAndNeighbours = 40,
	weakestOpponent = 41,
	strongestOpponent = 42,
	lowestOpponent = 43,
	highestOpponent = 44,
	allyOfLowestRate = 45,
	allyOfHighestRate = 46,
	aroundLowest = 47,
	aroundHighest = 48,
	closeAroundLowest = 49,
	closeAroundHighest = 50,
	formationCodes = 1000,
};

/// The edge of a map that doesn't scroll, and a little.
constexpr float screenTop = 964;
constexpr float laneHalfWidth = 80;

Units below(Units units, float y)
{
	std::erase_if(units, [&](const ZKUnitBase* unit) { return !(unit->getPositionY() < y); });
	return units;
}

// Goes by the lowest HP left and not by the share lost: of 300 out of 1000 and 250 out of 260 it
// takes the second. The dead and the unhurt are dropped first, so callers need a fallback for when
// nobody is wounded.
ZKUnitBase* findMostWounded(Units side)
{
	std::erase_if(side, [](const ZKUnitBase* unit) { return unit->isDie() || unit->getHP() == unit->getMaxHPBase(); });
	return findLowest(side, 99'999, &ZKUnitBase::getHP);
}

/// A boss's attacks on the card units' formation; none for other ranges.
formation::Cells getCardCells(int range)
{
	constexpr std::pair<int, int> blockCorners[] = {{0, 1}, {1, 1}, {0, 0}, {1, 0}};
	// The columns count down: 21 gives column 2, 22 column 1 and 23 column 0, over three rows.
	if (range >= lastCardColumn && range < firstCardBlock)
		return formation::Cells::block(0, 2 - (range - lastCardColumn), 3, 1);
	// The upper bound is the array's size, so a corner added to blockCorners widens the span by
	// itself.
	if (range >= firstCardBlock && range < firstCardBlock + int(std::size(blockCorners))) {
		const auto [row, column] = blockCorners[range - firstCardBlock];
		return formation::Cells::block(row, column, 2, 2);
	}
	return {};
}

} // namespace

SpecialSkillOne::Range SpecialSkillOne::getDefaultRange(int impactRange)
{
	switch (impactRange) {
	case allOpponents:
	case allOpponentsUnlimited:
		return {400, 320, 0};
	case nearby:
	case aroundFirstInLane:
	case nearbyToo:
	case aroundUser:
	case aroundLowest:
	case aroundHighest:
		return {136, 150, 0};
	case ahead:
		return {600, 80, 300};
	case across:
		return {80, 300, 100};
	case userAlone:
	case mostWoundedAlly:
	case allyOfLowestRate:
	case allyOfHighestRate:
		return {20, 20, 0};
	case weakestOpponent:
	case strongestOpponent:
	case lowestOpponent:
	case highestOpponent:
		return {10, 10, 0};
	case closeAroundLowest:
	case closeAroundHighest:
		return {68, 75, 0};
	default:
		return {};
	}
}

bool SpecialSkillOne::checkActiveEnemy(const ZKUnitBase* unit, int slot) const
{
	return getSlot(slot).admits(*unit);
}

bool SpecialSkillOne::isUnitLimit(const ZKUnitBase* unit, int slot) const
{
	return getSlot(slot).excludesEnemy(*unit);
}

// An ellipse with the half axes side and front, its edge included. With front 600 and back 300, a
// card unit at y 200 has the middle at y 500 and reaches straight ahead to 1100 and back to -100.
// A half axis of zero lets nobody in.
bool SpecialSkillOne::isHitSkill(const ZKUnitBase* centre, const ZKUnitBase* unit) const
{
	const auto side = float(range_.side), front = float(range_.front), back = float(range_.back);
	// The shift follows the side of the centre, not of the user: up for a card unit, down for an
	// enemy, also where a picked opponent is the centre.
	const Point way = unit->getPosition() - (centre->getPosition() + Point{0, centre->isEnemy() ? -back : back});
	return way.x * way.x / (side * side) + way.y * way.y / (front * front) <= 1;
}

Units SpecialSkillOne::getEllipse(const ZKUnitBase* centre, const Units& opponents, int slot) const
{
	Units inside = getSlot(slot).filter(opponents, false);
	std::erase_if(inside, [&](const ZKUnitBase* unit) { return !isHitSkill(centre, unit); });
	return inside;
}

// The lane is the user's, and the dead are left out. Outside castle battles it comes from the grid
// number, three to a lane: 4, 5 and 6 give lane 1. In a castle battle the distance in x decides,
// and exactly 80 is already outside.
Units SpecialSkillOne::getTargetFromLine(const Units& units, const ZKUnitBase* user)
{
	const bool goesByPlace = battleDataController::sharedInstance()->isCastleBattle();
	const auto getLane = [](const ZKUnitBase* unit) { return sum(unit->getGridNumber(), -1) / 3; };
	Units inLane = getLiving(units);
	std::erase_if(inLane, [&](const ZKUnitBase* unit) {
		return goesByPlace ? !(std::abs(unit->getPositionX() - user->getPositionX()) < laneHalfWidth)
		                   : getLane(unit) != getLane(user);
	});
	return inLane;
}

// Narrows the side to the living, then to those the slot takes, then to those below the top edge,
// which moves with the map: a shift of 200 puts it at 1164. With nobody left the result is null.
ZKUnitBase* SpecialSkillOne::pickOpponent(const Units& opponents, int slot) const
{
	const float top = screenTop + battleDataController::sharedInstance()->getMapShift();
	const Units seen = below(getSlot(slot).filter(getLiving(opponents), true), top);
	switch (impactRange_) {
	case weakestOpponent:
		return findLowest(seen, 99'999'999, &ZKUnitBase::getHP);
	case strongestOpponent:
		return findHighest(seen, &ZKUnitBase::getHP);
	case lowestOpponent:
	case aroundLowest:
	case closeAroundLowest:
		return findLowest(seen, top, &Node::getPositionY);
	default:
		return findHighest(seen, &Node::getPositionY);
	}
}

// Serves the ranges that reach opponents. A code without a case is tried as a boss's card cells
// and then on the user's own side.
Units SpecialSkillOne::checkSkillImpactUnit(ZKUnitBase* user, int slot) const
{
	const Units opponents = getSide(!user->isEnemy());
	Units found;
	switch (impactRange_) {
	case allOpponents:
		return getSlot(slot).filter(opponents, false);
	case allOpponentsUnlimited:
		return opponents;
	case nearby:
	case ahead:
	case nearbyToo:
	case across:
	case aroundUser:
		return getEllipse(user, opponents, slot);
	case aroundFirstInLane: {
		const Units lane = getTargetFromLine(opponents, user);
		const ZKUnitBase* const first = findLowest(lane, screenTop, &Node::getPositionY);
		// An empty lane hits nobody. With units in it but no result from findLowest, the ellipse
		// lies round the user. It draws on the whole side, not on the lane alone.
		return lane.empty() ? found : getEllipse(first ? first : user, opponents, slot);
	}
	case weakestOpponent:
	case strongestOpponent:
	case lowestOpponent:
	case highestOpponent:
		addOnce(found, pickOpponent(opponents, slot));
		return found;
	case aroundLowest:
	case aroundHighest:
	case closeAroundLowest:
	case closeAroundHighest:
		addOnce(found, pickOpponent(opponents, slot));
		if (!found.empty())
			addOnce(found, getEllipse(found.front(), opponents, slot));
		return found;
	default:
		// Cells are looked up among the card units, whichever side the user is on. A card code
		// with nobody in its cells goes on to selectOwnSide, which has no case for it and finds
		// nobody.
		found = getCardCells(impactRange_).select(getSide(false));
		return found.empty() ? selectOwnSide(*user) : found;
	}
}

Units SpecialSkillOne::selectOwnSide(ZKUnitBase& user) const
{
	const Units side = getSide(user.isEnemy());
	ZKUnitBase* const itself = contains(side, &user) ? &user : nullptr; // the castle is on no side
	Units found;
	switch (impactRange_) {
	case userAlone:
		addOnce(found, itself);
		break;
	case mostWoundedAlly: {
		ZKUnitBase* const wounded = findMostWounded(side);
		addOnce(found, wounded ? wounded : itself);
		break;
	}
	case userAndNeighbours:
		return formation::select(formation::cross, user, side);
	case allyOfLowestRate:
		addOnce(found, findLowest(getLiving(side), 999.f, &ZKUnitBase::getHpRate));
		break;
	case allyOfHighestRate:
		addOnce(found, findHighest(getLiving(side), &ZKUnitBase::getHpRate));
		break;
	// This and the next two cases come before the default's reading of the number: itself takes
	// besideInRow, neighbours joins the column and the row, and cross finds nobody.
	case formationCodes + int(formation::itself):
		return formation::select(formation::besideInRow, user, side);
	case formationCodes + int(formation::neighbours):
		found = formation::select(formation::besideInColumn, user, side);
		addOnce(found, formation::select(formation::besideInRow, user, side));
		break;
	case formationCodes + int(formation::cross):
		break;
	default:
		// The remainder is the shape, so 1007 asks for shape 7 unless a case above took it. Other
		// codes leave the list empty.
		if (impactRange_ > formationCodes)
			return formation::select(impactRange_ - formationCodes, user, side);
	}
	return found;
}

// Reckons as for a card unit: getSide(true) are the opponents and the shift is upwards. No slot is
// asked, as one position stands for the whole skill.
Point SpecialSkillOne::getSkillRangeViewPos(const ZKUnitBase* user) const
{
	const Point ahead{0, float(range_.back)}, beforeUser = user->getPosition() + ahead;
	const auto at = [](const ZKUnitBase* unit, Point shift, Point otherwise) {
		return unit ? unit->getPosition() + shift : otherwise;
	};
	const Units enemies = getLiving(getSide(true)), cardUnits = getSide(false);
	const Point firstCardUnit = cardUnits.empty() ? Point() : cardUnits.front()->getPosition();

	switch (impactRange_) {
	case allOpponents:
	case allOpponentsUnlimited: {
		const Size half = comController::getUsableScreenSize() * 0.5f;
		return {half.width, half.height + battleDataController::sharedInstance()->getMapShift()};
	}
	case mostWoundedAlly:
		return at(findMostWounded(cardUnits), {}, beforeUser);
	case aroundFirstInLane: {
		const Units lane = getTargetFromLine(enemies, user);
		// An empty lane leaves the mark on the user's own spot, without the shift by back that the
		// other outcomes get.
		return lane.empty() ? user->getPosition()
		                    : at(findLowest(lane, screenTop, &Node::getPositionY), ahead, beforeUser);
	}
	case weakestOpponent:
		return at(findLowest(enemies, std::numeric_limits<int>::max(), &ZKUnitBase::getHP), {}, user->getPosition());
	case strongestOpponent:
		return at(findHighest(enemies, &ZKUnitBase::getHP), {}, user->getPosition());
	case lowestOpponent:
	case aroundLowest:
	case closeAroundLowest:
		return at(findLowest(enemies, screenTop, &Node::getPositionY), ahead, beforeUser);
	case highestOpponent:
	case aroundHighest:
	case closeAroundHighest:
		return at(findHighest(below(enemies, screenTop), &Node::getPositionY), ahead, beforeUser);
	case allyOfLowestRate:
		return at(findLowest(getLiving(cardUnits), 1.f, &ZKUnitBase::getHpRate), {}, firstCardUnit);
	case allyOfHighestRate:
		return at(findHighest(getLiving(cardUnits), &ZKUnitBase::getHpRate), {}, firstCardUnit);
	default:
		return beforeUser;
	}
}
