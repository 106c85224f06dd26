// One of the player's decks: up to five cards, each with its place in the formation.
#pragma once

#include "model/ModelDataBase.h"

#include <set>

class DeckData : public ModelDataBase {
public:
	/// −1 is the deck in use.
	static Ref<DeckData> create(int deck) { return new DeckData(deck); }
	explicit DeckData(int deck);

	/// With `clear` the deck is looked up anew.
	virtual void setDeckIndex(int deck, bool clear = true);
	int getDeckIndex() const { return deckIndex_; }
	virtual bool isValid() const { return true; }
	virtual void clearCache();

	std::string getName() const;
	/// Card indices by position, 0 for an empty one; and the cells that the cards stand in. Null without the deck.
	Array* getDeckData() const;
	Array* getDeckPosData() const;
	/// The number of positions.
	int getCardMax() const;
	int getCardID(int position) const { return getInt(getDeckData(), position); }
	int getCardPos(int position) const { return getInt(getDeckPosData(), position); }
	/// Borrowed cards are never part of a stored deck.
	virtual bool isSuketto(int /*position*/) const { return false; }

	virtual int getTotalCost() const;
	/// Attack and defence of all cards.
	virtual int getTotalPower() const;
	int getLeftCost() const { return toInt(double(getDeckCostMax()) - getTotalCost()); }

	// --- all decks
	/// The most that a player can have.
	static int getDeckMax() { return 5; }
	static int getDeckCount();
	static bool isDeckMax() { return getDeckCount() >= getDeckMax(); }
	static int getUseDeckIndex();
	static int getDeckCostMax();
	static int getLeftCost(int deck) { return DeckData(deck).getLeftCost(); }

	/// Does the card stand in any deck, or in the one in use?
	static bool isUseCard(int cardIndex, bool inAllDecks);
	/// The indices of the cards in all decks, or in one.
	static std::set<int> getUseCards(bool inAllDecks);
	static std::set<int> getUseCards(int deck);

private:
	int deckIndex_ = -1;
	mutable Weak<Array> cards_, positions_; // the pool's; a reply may replace them
};
