// The last question before a sale: the cards, what they bring, and warnings. Yes, no and the cross are the base popup's
// buttons 1 to 3.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class BusyouSellConfirmationLayer : public kamostudioBasePopup {
public:
	using Cards = std::vector<int>;
	static constexpr int mostCards = 12;

	static Ref<BusyouSellConfirmationLayer> create(const Cards& cardIndices);

	/// Coins, and medals.
	static int getAmount(const Cards& cardIndices);
	static int getAmountOoban(const Cards& cardIndices);

private:
	void updateLayer(const Cards& cardIndices);
};
