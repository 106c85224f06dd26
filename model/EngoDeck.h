// The rear guard: warlords beside the player's deck that add points to a battle. It is filled automatically, with the
// cards that bring the most power for their cost, up to ten times the cost that the deck leaves free.
#pragma once

#include "model/EngoCard.h"

#include <set>

class UnitData;

class EngoDeck {
public:
	EngoDeck() = default;
	/// For a deck, −1 for the one in use.
	explicit EngoDeck(int deck) { makeEngoDeck(deck); }
	virtual ~EngoDeck() = default;

	/// Players above level 12 have one.
	static bool canEngoDeck();

	// --- filling it
	void makeEngoDeck(int deck);
	/// For a deck of these cards.
	void makeEngoDeck(const std::set<int>& usedCards);
	/// For a formation that is being edited.
	void makeEngoDeck(const std::vector<UnitData>& units);
	void makeEngoDeck(std::vector<EngoCard> candidates, int freeCost);
	/// All warlords of the player but these.
	static std::vector<EngoCard> getCardAllWithoutUseCards(const std::set<int>& usedCards);

	// --- what came out
	/// The cards in the order in which they were chosen.
	const std::vector<EngoCard>& getEngoDeck() const { return items_; }
	int getEngoCardNum() const { return int(items_.size()); }
	bool isEngoCard(int cardIndex) const;
	int getEngoPower() const;
	int getEngoCost() const;
	int getEngoCostMax() const { return costMax_; }
	/// What the rear guard adds to a battle.
	int getEngoPoint() const;
	/// The card indices as Texts, for the server.
	Ref<Array> createArrayEngoCards() const;

private:
	/// Empties it; false when the player has no rear guard yet.
	bool start();

	std::vector<EngoCard> items_;
	int costMax_ = 0;
};
