/*
 * Judges passive skills in two independent ways. For a whole formation, setCard and setPos come
 * first, then check() tests the skill slots of the cards and keeps one bit for each, which
 * getSkillActive reads. For a dragged card, checkActiveArea gathers the cells its skills look at,
 * and getSkillActiveArea reads those. Both ways turn area codes into sets of cells through
 * fillArea. The results are snapshots, so a moved or changed card needs a new check.
 */
#include "Classes/WithFooterScene/Busyou/Formation/CheckPassiveArea.h"

#include "model/PassiveSkillData.h"

using namespace FormationAreaIndex;

namespace {

constexpr int conditionCount = 3;
/// Whom a condition counts; 1 to 4 are the unit types.
enum Provision { nobody = 0, lastUnitType = 4, men = 11, women = 12, itself = 99 };
enum Comparison { exactly = 1, moreThan = 2, fewerThan = 3 };

/// Fixed areas, of which rows and columns count on from the first; then those that lie around the card.
enum PassiveAreaCode {
	// Codes 1 to 3 are the rows from the front, 4 to 6 the columns from the left.
	firstRow = 1,
	firstColumn = 4,
	everywhere = 7,
	ownPlace = 99,
	// Counts on from 99, so bothSides is 100 and onRight 110; an entry put in between would shift
	// the meaning of the codes after it.
	bothSides,
	rowInFront,
	rowBehind,
	frontAndBack,
	columnOnRight,
	columnOnLeft,
	neighbours,
	inFront,
	behind,
	onLeft,
	onRight
};

/// Does the area of a fixed code hold a column and row?
bool isInFixedArea(int code, int x, int y)
{
	return code == firstRow + y || code == firstColumn + x || code == everywhere;
}

/// The same for the other codes, by the distance from the card.
bool isInAreaAround(int code, int dx, int dy)
{
	// Rows count from the front, so a negative dy lies ahead of the card. rowInFront and
	// columnOnRight take the whole line, inFront and onRight only the adjoining cell.
	switch (code) {
	case ownPlace:
		return dx == 0 && dy == 0;
	case bothSides:
		return std::abs(dx) == 1 && dy == 0;
	case rowInFront:
		return dy == -1;
	case rowBehind:
		return dy == 1;
	case frontAndBack:
		return dx == 0 && std::abs(dy) == 1;
	case columnOnRight:
		return dx == 1;
	case columnOnLeft:
		return dx == -1;
	case neighbours:
		return std::abs(dx) + std::abs(dy) == 1;
	case inFront:
		return dx == 0 && dy == -1;
	case behind:
		return dx == 0 && dy == 1;
	case onLeft:
		return dx == -1 && dy == 0;
	case onRight:
		return dx == 1 && dy == 0;
	default:
		return false;
	}
}

bool holds(const CheckPassiveArea::Cells& area, int cell)
{
	// The range test comes first because the bitset's index operator does not check: −1 and the
	// helper's cell 9 simply give false.
	return isInGrid(cell) && area[std::size_t(cell)];
}

bool isCounted(const CardData& card, int provision)
{
	if (provision == men || provision == women)
		return card.getGender() == provision - men;
	return provision > nobody && provision <= lastUnitType && card.getAttribute() == provision;
}

bool checkType(int comparison, int count, int value)
{
	// A count of 0 fulfils nothing, not even fewerThan: with a value of 3, counts of 1 and 2 hold,
	// but 0 does not.
	return count > 0 && ((comparison == exactly && count == value) || (comparison == moreThan && count > value) ||
	                     (comparison == fewerThan && count < value));
}

/// Without a record for an empty or open slot.
Ref<PassiveSkillData> getSkill(const CardData& card, int slot)
{
	return PassiveSkillData::create(card.getPassiveID(slot) > 1 ? card.getPassiveSkillData(slot) : nullptr);
}

} // namespace

CheckPassiveArea::Cells CheckPassiveArea::fillArea(int code, int ownCell)
{
	Cells cells;
	for (int cell = 0; cell < gridCells; ++cell) {
		const int x = cell % side, y = cell / side;
		// Column and row are compared apart, so areas do not wrap at the edge: for a card in cell
		// 2, cell 3 is not on its right. With code 101 and a card in cell 4, cells 0, 1 and 2 are
		// set.
		cells[std::size_t(cell)] = isInFixedArea(code, x, y) ||
		                           (isInGrid(ownCell) && isInAreaAround(code, x - ownCell % side, y - ownCell / side));
	}
	return cells;
}

CheckPassiveArea::Cells CheckPassiveArea::getArea(const PassiveSkillData& skill, int condition, int ownCell)
{
	return fillArea(skill.getCheckPos1(condition), ownCell) | fillArea(skill.getCheckPos2(condition), ownCell);
}

// --- a whole formation -----------------------------------------------------------------------------------------------

void CheckPassiveArea::check()
{
	// Cards without a given cell get none, which keeps cells_ as long as cards_; such cards lie in
	// no area.
	cells_.resize(cards_.size(), none);
	active_.assign(cards_.size(), {});
	for (std::size_t card = 0; card < cards_.size(); ++card)
		for (int slot = 0; slot < CardData::passiveSlots; ++slot) {
			const Ref<PassiveSkillData> skill = getSkill(*cards_[card], slot);
			active_[card][std::size_t(slot)] = checkSkill(card, *skill);
		}
}

bool CheckPassiveArea::checkSkill(std::size_t card, const PassiveSkillData& skill) const
{
	// What "checkActive" marks is judged in battle.
	for (int i = 0; i < conditionCount; ++i)
		if (skill.getImpactValue(i) != 0 && skill.getCheckActive(i) == 0 && checkCondition(card, skill, i))
			return true;
	return false;
}

bool CheckPassiveArea::checkCondition(std::size_t card, const PassiveSkillData& skill, int condition) const
{
	const int provision = skill.getCheckProvision(condition);
	// No first area and nobody to count means no condition at all: it holds wherever the card
	// stands.
	if (skill.getCheckPos1(condition) == 0 && provision == nobody)
		return true;
	const Cells area = getArea(skill, condition, cells_[card]);
	// Only the card's own place matters here; the comparison and its value are not read.
	if (provision == itself)
		return holds(area, cells_[card]);

	return checkType(skill.getCheckType(condition), checkLocateCards(area, provision), skill.getCheckValue(condition));
}

int CheckPassiveArea::checkLocateCards(const Cells& area, int provision) const
{
	int count = 0;
	// The card that owns the skill counts too, if it stands in the area and is of the wanted sort.
	for (std::size_t card = 0; card < cards_.size(); ++card)
		count += holds(area, cells_[card]) && isCounted(*cards_[card], provision);
	return count;
}

bool CheckPassiveArea::getSkillActive(int card, int slot) const
{
	// An empty cell's slot of −1 gives false, but the skill slot must be in range, or test()
	// throws.
	return card >= 0 && card < int(active_.size()) && active_[std::size_t(card)].test(std::size_t(slot));
}

// --- a card that is being dragged ------------------------------------------------------------------------------------

void CheckPassiveArea::checkActiveArea(const CardData& card, int targetCell)
{
	reach_ = {};
	for (int slot = 0; slot < CardData::passiveSlots; ++slot) {
		const Ref<PassiveSkillData> skill = getSkill(card, slot);
		// Joins the areas of the three conditions without counting anyone, so a set cell means
		// that the skill looks there, not that it works.
		for (int i = 0; i < conditionCount; ++i)
			reach_[std::size_t(slot)] |= getArea(*skill, i, targetCell);
	}
}

bool CheckPassiveArea::getSkillActiveArea(int cell, int slot) const
{
	return holds(reach_.at(std::size_t(slot)), cell);
}
