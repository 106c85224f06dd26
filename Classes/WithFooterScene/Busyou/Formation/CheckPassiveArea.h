// Which passive skills work where their cards stand. A skill has up to three conditions, of which one must hold; each
// names some cells, fixed or around its card, and whom to count there.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationAreaIndex.h"
#include "model/CardData.h"

#include <bitset>

class PassiveSkillData;

class CheckPassiveArea {
public:
	using Cells = std::bitset<FormationAreaIndex::gridCells>;

	/// The cells that an area code names for a card in a cell. Outside the grid only the fixed areas have any.
	static Cells fillArea(int code, int ownCell);

	// --- a whole formation -------------------------------------------------------------------------------------------

	void setCard(std::vector<Ref<CardData>> cards) { cards_ = std::move(cards); }
	/// One cell for each card.
	void setPos(std::vector<int> cells) { cells_ = std::move(cells); }
	void check();
	/// By the card's place in the list.
	bool getSkillActive(int card, int slot) const;

	// --- a card that is being dragged --------------------------------------------------------------------------------

	void checkActiveArea(const CardData& card, int targetCell);
	/// Would the skill in that slot look at the cell?
	bool getSkillActiveArea(int cell, int slot) const;

private:
	static Cells getArea(const PassiveSkillData& skill, int condition, int ownCell);
	bool checkSkill(std::size_t card, const PassiveSkillData& skill) const;
	bool checkCondition(std::size_t card, const PassiveSkillData& skill, int condition) const;
	/// How many of the cards in the area are of the wanted sort.
	int checkLocateCards(const Cells& area, int provision) const;

	std::vector<Ref<CardData>> cards_;
	std::vector<int> cells_;
	std::vector<std::bitset<CardData::passiveSlots>> active_;
	std::array<Cells, CardData::passiveSlots> reach_;
};
