// How a draw begins: which door stands there, and which blossoms promise a good card.
#pragma once

#include "util/Game.h"

#include <optional>

struct GachaDoor {
	enum Metal { gold, silver, bronze };

	/// `offerType` is none for an offer without a master record, `tutorialPageID` 0 outside the tutorial.
	static GachaDoor choose(std::optional<int> offerType, int cardCount, int bestRarity, int tutorialPageID);

	bool operator==(const GachaDoor&) const = default;

	Metal metal = gold;
	int cherry = 0; // the number of the blossoms' movement; 0 for none
};
