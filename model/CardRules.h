// What a card, a deck and a formation are worth, and which boons count now.
#pragma once

#include "model/CardData.h"

#include <array>
#include <set>

class UnitData;

/// Combat power: of all cards, and of each unit type.
struct PowerTotals {
	int total = 0, infantry = 0, cavalry = 0, archers = 0, special = 0;

	bool operator==(const PowerTotals&) const = default;
};

class CardRules {
public:
	// --- power
	/// The combat power that lists show and sort by. 0 for a card without master data.
	static int calculatePower(const CardData& card);
	/// Of an array of CardData.
	static PowerTotals calculateTotalPower(const Array* cards);
	/// What the server has worked out for the deck's living cards: kind 0 the power, 1 the corrected power, 2 the
	/// difference.
	static PowerTotals calculateTotalPowerOnlyLiving(int kind);

	// --- boons, see CardData::ExtraEffect
	/// The percentages of a formation, by boon type. A helper from outside the guild brings half.
	static std::array<int, 5> calcExtraPercent(const std::vector<UnitData>& units);
	/// Which boons the event of these days boosts: 1 type 1, 2 type 2, 3 types 1 and 3, 4 type 4, 0 none.
	static int getExtraType();
	/// The same as bits, bit 0 for type 1.
	static int getExtraTypeBit();
	static bool canExtraType(int type);

	/// Both ends belong to the period; an end of 0 means that there is none.
	static bool isEventPeriod(std::int64_t now, std::int64_t begin, std::int64_t end);
	static bool isEventPeriod(std::int64_t now, const Dictionary* record, std::string_view beginKey,
	                          std::string_view endKey);

	// --- records and pictures
	/// The owned-card record; null for none.
	static Dictionary* getPcCard(int cardIndex);
	/// The indices of all cards that stand in a deck.
	static std::set<int> getUseCards();
	static int getCardFaceGraID(int card);
	/// Above 0 for a sparkling card.
	static int getCardKiraCard(int card);
};
