/*
 * Keeps units and cells in two parallel lists, where one index, the slot, stands for the same unit
 * in both. Slot 0 leads and a helper stays last, so code that adds, deletes or reorders has to
 * treat both lists alike. load fills them from a stored deck, the editor changes them, and
 * getStored gives them back in a padded form of fixed length.
 */
#include "Classes/WithFooterScene/Busyou/Formation/Formation.h"

#include "model/DeckData.h"

Formation Formation::load(int deck)
{
	const DeckData stored(deck);
	Formation formation;
	// Entries without a usable card or a cell in the grid are passed over and the rest move up: if
	// entry 0 drops out, entry 1 becomes the leader.
	for (int i = 0; i < stored.getCardMax() && !formation.isFull(); ++i) {
		UnitData unit;
		if (unit.setCard(stored.getCardID(i)) && unit.getCardData()->getPcCard() &&
		    FormationAreaIndex::isInGrid(stored.getCardPos(i)))
			formation.addCard(std::move(unit), stored.getCardPos(i));
	}
	return formation;
}

bool Formation::isFull() const
{
	// The helper takes none of the five places: five units with him among them still leave room
	// for one.
	return getCount() - (hasHelper() ? 1 : 0) >= mostOwnUnits;
}

int Formation::getUnitIndex(int cell) const
{
	const auto found = std::ranges::find(areas_, cell);
	return found == areas_.end() ? -1 : int(found - areas_.begin());
}

const UnitData* Formation::getUnitIn(int cell) const
{
	const int slot = getUnitIndex(cell);
	return slot < 0 ? nullptr : &getUnit(slot);
}

// --- changes ---------------------------------------------------------------------------------------------------------

void Formation::addCard(UnitData unit, int cell)
{
	// Taken once, before either insert. If the new unit is itself the helper, hasHelper() would
	// turn true after the first insert and his cell would land one place too early.
	const int behind = hasHelper() ? 1 : 0;
	units_.insert(units_.end() - behind, std::move(unit));
	areas_.insert(areas_.end() - behind, cell);
}

void Formation::changeCard(int slot, UnitData unit)
{
	units_.at(std::size_t(slot)) = std::move(unit);
}

void Formation::delCard(int slot)
{
	// The slot must exist, as erase does not check it. Later slots move down by one, and deleting
	// slot 0 makes the next unit the leader.
	units_.erase(units_.begin() + slot);
	areas_.erase(areas_.begin() + slot);
}

void Formation::changeArea(int slot, int cell)
{
	// The old cell is passed on before it is overwritten. With slot 0 in cell 4 and slot 2 in cell
	// 7, changeArea(0, 7) leaves slot 2 in cell 4.
	if (const int other = getUnitIndex(cell); other >= 0)
		areas_[std::size_t(other)] = getArea(slot);
	areas_.at(std::size_t(slot)) = cell;
}

void Formation::setAreas(const std::vector<int>& areas)
{
	// A list of another length is ignored, since it would break the pairing with units_.
	if (areas.size() == areas_.size())
		areas_ = areas;
}

void Formation::setLeaderCard(int slot)
{
	std::swap(units_.front(), units_.at(std::size_t(slot)));
	std::swap(areas_.front(), areas_.at(std::size_t(slot)));
}

// --- what it is worth ------------------------------------------------------------------------------------------------

PowerTotals Formation::getPower(bool livingOnly) const
{
	const Ref<Array> cards = Array::create();
	for (const UnitData& unit : units_)
		if (!livingOnly || unit.getNowHP() > 0)
			cards->append(unit.getCardData());
	return CardRules::calculateTotalPower(cards);
}

int Formation::getExtraEffectPercent(int type, bool addsBuun) const
{
	const auto percents = CardRules::calcExtraPercent(units_);
	if (type < 0 || type >= int(percents.size()))
		return 0;
	// With 20 percent from tenun and 10 from buun, the sum is 30.
	return percents[std::size_t(type)] + (addsBuun && type == CardData::tenun ? percents[CardData::buun] : 0);
}

// --- for the server --------------------------------------------------------------------------------------------------

Formation::Stored Formation::getStored() const
{
	Stored stored;
	for (int slot = 0; slot < getCount(); ++slot)
		if (!getUnit(slot).isHelper()) {
			stored.cards.push_back(getUnit(slot).getCardIndex());
			stored.cells.push_back(getArea(slot));
		}
	// Three units give three indices and two zeros, and their cells end in two −1, so two stored
	// decks can be compared entry by entry.
	stored.cards.resize(mostOwnUnits, 0);
	stored.cells.resize(mostOwnUnits, FormationAreaIndex::none);
	return stored;
}

Ref<Array> Formation::createDeckPos() const
{
	std::vector<int> cells = getStored().cells;
	// The sixth entry belongs to the helper, −1 without one; areas_.back() is his cell only
	// because he is kept last.
	cells.push_back(hasHelper() ? areas_.back() : FormationAreaIndex::none);
	Ref<Array> texts = Array::create();
	for (const int cell : cells)
		texts->append(Text::create(std::to_string(cell)));
	return texts;
}
