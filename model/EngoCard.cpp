/*
 * Ranks candidates by power per point of cost, computed once so that sorting only compares stored
 * values.
 */
#include "model/EngoCard.h"

#include "model/CardRules.h"

#include <limits>
#include <tuple>

EngoCard::EngoCard(Ref<CardData> card) : EngoCard(card->getID(), CardRules::calculatePower(*card), card->getCost())
{
	card_ = std::move(card);
}

EngoCard::EngoCard(int cardIndex, int power, int cost)
    : cardIndex_(cardIndex), power_(power), cost_(cost),
      ratio_(cost == 0 ? std::numeric_limits<float>::infinity() : float(power) / float(cost))
{}

bool EngoCard::compEngoCard(const EngoCard& a, const EngoCard& b)
{
	// The ratio is negated to put the higher one first: 300 power for 10 goes before 200 for 10.
	return std::tuple(-a.ratio_, a.cost_, a.cardIndex_) < std::tuple(-b.ratio_, b.cost_, b.cardIndex_);
}
