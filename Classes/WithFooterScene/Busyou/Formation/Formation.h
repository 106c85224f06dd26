// A deck while it is being arranged: its units in order, each with its cell. The first one leads; a helper is the last.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationAreaIndex.h"
#include "model/CardRules.h"
#include "model/UnitData.h"

class Formation {
public:
	static constexpr int mostOwnUnits = 5;

	/// The placed cards of a stored deck.
	static Formation load(int deck);

	const std::vector<UnitData>& getUnits() const { return units_; }
	const std::vector<int>& getAreas() const { return areas_; }
	int getCount() const { return int(units_.size()); }
	bool isFull() const;
	const UnitData& getUnit(int slot) const { return units_.at(std::size_t(slot)); }
	int getArea(int slot) const { return areas_.at(std::size_t(slot)); }
	/// The slot of whoever stands in a cell, or −1.
	int getUnitIndex(int cell) const;
	/// Null for an empty cell.
	const UnitData* getUnitIn(int cell) const;

	/// All units must have a card.
	void addCard(UnitData unit, int cell);
	void changeCard(int slot, UnitData unit);
	void delCard(int slot);
	/// Whoever stands there takes the unit's old cell.
	void changeArea(int slot, int cell);
	/// One cell for each unit.
	void setAreas(const std::vector<int>& areas);
	/// The unit and the leader change slots; both keep their cells.
	void setLeaderCard(int slot);

	PowerTotals getPower(bool livingOnly = false) const;
	/// What the boons of a type add, in percent. With `addsBuun`, tenun counts together with buun.
	int getExtraEffectPercent(int type, bool addsBuun) const;

	/// What the server keeps of it: five card indices and five cells, without the helper.
	struct Stored {
		std::vector<int> cards, cells;
		bool operator==(const Stored&) const = default;
	};
	Stored getStored() const;
	/// For the start of a battle: the five cells and the helper's, as Texts.
	Ref<Array> createDeckPos() const;

private:
	bool hasHelper() const { return !units_.empty() && units_.back().isHelper(); }

	std::vector<UnitData> units_;
	std::vector<int> areas_;
};
