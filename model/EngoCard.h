// A card that may serve in the rear guard.
#pragma once

#include "model/CardData.h"

class EngoCard {
public:
	explicit EngoCard(Ref<CardData> card);
	EngoCard(int cardIndex, int power, int cost);

	/// Null for a candidate that was made from numbers alone.
	CardData* getCard() const { return card_; }
	int getCardIndex() const { return cardIndex_; }
	int getPower() const { return power_; }
	int getCost() const { return cost_; }
	/// Power for each point of cost; infinite for a card that costs nothing.
	float getRatio() const { return ratio_; }

	/// Is `a` chosen before `b`? More power for the cost first, then the cheaper one, then the lower index.
	static bool compEngoCard(const EngoCard& a, const EngoCard& b);

private:
	Ref<CardData> card_;
	int cardIndex_, power_, cost_;
	float ratio_;
};
