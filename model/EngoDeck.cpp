/*
 * Fills the rear guard in one greedy pass: the player's warlords outside the deck are collected,
 * sorted by EngoCard's order and taken while their cost fits the budget. The variants for a deck,
 * a set of cards and a formation differ in where the used cards and the free cost come from, and
 * pass through start() first. The result stays in items_, from which the totals, the points and
 * the server's list are made.
 */
#include "model/EngoDeck.h"

#include "model/DeckData.h"
#include "model/MyUserData.h"
#include "model/UnitData.h"
#include "util/comController.h"

bool EngoDeck::canEngoDeck()
{
	constexpr int lastLevelWithout = 12;
	return MyUserData::getMyData()->playerLevel() > lastLevelWithout;
}

bool EngoDeck::start()
{
	// Emptied before the level is tested, so a player without a rear guard doesn't keep an earlier
	// result.
	items_.clear();
	costMax_ = 0;
	return canEngoDeck();
}

void EngoDeck::makeEngoDeck(int deck)
{
	if (start())
		makeEngoDeck(getCardAllWithoutUseCards(DeckData::getUseCards(deck)), DeckData::getLeftCost(deck));
}

void EngoDeck::makeEngoDeck(const std::set<int>& usedCards)
{
	if (!start())
		return;
	// This falls below 0 when the used cards cost more than the maximum; then no card with a cost
	// of 0 or more fits.
	double freeCost = DeckData::getDeckCostMax();
	for (const int cardIndex : usedCards)
		if (const CardData card(cardIndex); card.isValid())
			freeCost -= card.getCost();
	makeEngoDeck(getCardAllWithoutUseCards(usedCards), toInt(freeCost));
}

void EngoDeck::makeEngoDeck(const std::vector<UnitData>& units)
{
	if (start())
		makeEngoDeck(getCardAllWithoutUseCards(UnitData::getUseCards(units)), UnitData::getLeftCost(units));
}

void EngoDeck::makeEngoDeck(std::vector<EngoCard> candidates, int freeCost)
{
	items_.clear();
	costMax_ = toInt(10. * freeCost);
	std::ranges::sort(candidates, EngoCard::compEngoCard);
	int budget = costMax_;
	// A card that is too dear is passed over without ending the search: with 10 left, a cost of 12
	// is skipped, a following 8 is taken, and 2 remain.
	for (EngoCard& candidate : candidates)
		if (candidate.getCost() <= budget) {
			budget -= candidate.getCost();
			items_.push_back(std::move(candidate));
		}
}

std::vector<EngoCard> EngoDeck::getCardAllWithoutUseCards(const std::set<int>& usedCards)
{
	std::vector<EngoCard> candidates;
	if (const Dictionary* cards = CardData::getCardDataAll()) {
		candidates.reserve(std::size_t(cards->size()));
		for (auto entry : *cards)
			if (auto* record = as<Dictionary>(entry.value)) {
				Ref<CardData> card = CardData::create(record);
				if (card->getCardType() == CardData::warlord && !usedCards.contains(card->getID()))
					candidates.emplace_back(std::move(card));
			}
	}
	return candidates;
}

bool EngoDeck::isEngoCard(int cardIndex) const
{
	return std::ranges::any_of(items_, [&](const EngoCard& item) { return item.getCardIndex() == cardIndex; });
}

int EngoDeck::getEngoPower() const
{
	double power = 0;
	for (const EngoCard& item : items_)
		power += item.getPower();
	return toInt(power);
}

int EngoDeck::getEngoCost() const
{
	double cost = 0;
	for (const EngoCard& item : items_)
		cost += item.getCost();
	return toInt(cost);
}

int EngoDeck::getEngoPoint() const
{
	const int factor = comController::getDictParamInt(dataPool().getPoolDictionary(), "atozonae_factor");
	// A power of 25000 with a factor of 3 makes 2.5 × 3 = 7.5, cut to 7.
	return toInt(float(getEngoPower()) / 10000.f * float(factor));
}

Ref<Array> EngoDeck::createArrayEngoCards() const
{
	const Ref<Array> indices = Array::create();
	for (const EngoCard& item : items_)
		indices->append(Text::create(std::to_string(item.getCardIndex())));
	return indices;
}
