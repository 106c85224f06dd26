/*
 * Holds one place of a deck, filled either with an own card by its index or with a card from a
 * dictionary, such as a helper's. Each `setCard` clears the source that the other one sets, and
 * `card_` is null when the card isn't valid. The static functions go over several units and pass
 * over helpers and empty places.
 */
#include "model/UnitData.h"

#include "model/DeckData.h"
#include "model/HelperData.h"
#include "net/QVDataPool.h"

namespace {
constexpr int guildMember = 2; // HelperData::socialStatus
}

// Builds a new card from the source of the other unit, index or dictionary, so the two units don't
// share one CardData.
UnitData::UnitData(const UnitData& other) : helperDictionary_(other.helperDictionary_)
{
	if (other.setDictionary_)
		setCard(other.setDictionary_, other.isHelper_);
	else
		setCard(other.cardIndex_);
	// The index overload leaves this flag alone, so it is copied here for both cases.
	isHelper_ = other.isHelper_;
}

// The argument is already a copy, so its parts can be moved out, and assigning a unit to itself
// works too.
UnitData& UnitData::operator=(UnitData other) noexcept
{
	cardIndex_ = other.cardIndex_;
	isHelper_ = other.isHelper_;
	card_ = std::move(other.card_);
	setDictionary_ = std::move(other.setDictionary_);
	helperDictionary_ = std::move(other.helperDictionary_);
	return *this;
}

bool UnitData::setCard(int cardIndex)
{
	setDictionary_ = nullptr;
	card_ = CardData::create(cardIndex);
	if (!card_->isValid())
		card_ = nullptr;
	// −1 stands for no own card, so an index that gave no valid card is not kept.
	cardIndex_ = card_ ? cardIndex : -1;
	return card_;
}

bool UnitData::setCard(Dictionary* card, bool isHelper)
{
	// Kept even when the card proves invalid, so a copy of this unit goes by the dictionary again.
	setDictionary_ = card;
	cardIndex_ = -1;
	isHelper_ = isHelper;
	card_ = CardData::create(card);
	if (!card_->isValid())
		card_ = nullptr;
	return card_;
}

bool UnitData::isGuildMember() const
{
	// An own card passes at once, and the helper's record is read only for helpers.
	return !isHelper_ || HelperData::create(helperDictionary_)->socialStatus() == guildMember;
}

int UnitData::getNowHP() const
{
	// For an own card the remaining HP in the pool comes first. Without an entry for its index the
	// card's own HP counts, and an empty place gives 0.
	if (!isHelper_)
		if (const Dictionary* remains = dataPool().getDictionary("deck_hp_remain"))
			if (const auto* remain = remains->get<Dictionary>(std::to_string(cardIndex_)))
				return ModelDataBase::getInt(remain, "hp_remain");
	return card_ ? card_->getHp() : 0;
}

int UnitData::getCost(const std::vector<UnitData>& units)
{
	// Summed as a double and narrowed once at the end, so the additions can't overflow an int.
	double cost = 0;
	for (const UnitData& unit : units)
		if (!unit.isHelper_ && unit.card_)
			cost += unit.card_->getCost();
	return toInt(cost);
}

int UnitData::getLeftCost(const std::vector<UnitData>& units)
{
	// Falls below 0 when the units cost too much: a limit of 50 and a cost of 60 give −10.
	return toInt(double(DeckData::getDeckCostMax()) - getCost(units));
}

std::set<int> UnitData::getUseCards(const std::vector<UnitData>& units)
{
	// A set, so an index used twice appears once: 4, 4 and 9 give {4, 9}.
	std::set<int> cards;
	for (const UnitData& unit : units)
		if (!unit.isHelper_ && unit.card_)
			cards.insert(unit.cardIndex_);
	return cards;
}
