// One card in a formation: the player's own, or a borrowed one, the helper. A plain value.
#pragma once

#include "model/CardData.h"

#include <set>

class UnitData {
public:
	UnitData() = default;
	/// The card is looked up anew, so the two don't share one.
	UnitData(const UnitData& other);
	UnitData(UnitData&&) noexcept = default;
	UnitData& operator=(UnitData other) noexcept;

	/// An own card by its index, or a card by its record. False, and no card, for an index below 1 or no record.
	bool setCard(int cardIndex);
	bool setCard(Dictionary* card, bool isHelper);
	void setHelper(bool isHelper) { isHelper_ = isHelper; }
	/// The profile of the player who lends the card.
	void setHelperDictionary(Dictionary* profile) { helperDictionary_ = profile; }

	/// Null for none.
	CardData* getCardData() const { return card_; }
	/// −1 for a helper, or for no card.
	int getCardIndex() const { return cardIndex_; }
	bool isHelper() const { return isHelper_; }
	Dictionary* getHelperDictionary() const { return helperDictionary_; }
	/// The record that the card was made from; null for an own card.
	Dictionary* getSetDictionary() const { return setDictionary_; }

	/// True for own cards, and for helpers from the player's guild.
	bool isGuildMember() const;
	/// What earlier battles have left of the hit points.
	int getNowHP() const;

	// --- a formation; helpers cost nothing
	static int getCost(const std::vector<UnitData>& units);
	static int getLeftCost(const std::vector<UnitData>& units);
	static std::set<int> getUseCards(const std::vector<UnitData>& units);

private:
	int cardIndex_ = -1;
	bool isHelper_ = false;
	Ref<CardData> card_;
	Ref<Dictionary> setDictionary_, helperDictionary_;
};
