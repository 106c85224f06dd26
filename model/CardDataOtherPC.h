// A card in a deck of another player, of the one whose profile was fetched last.
#pragma once

#include "model/CardData.h"

class CardDataOtherPC : public CardData {
public:
	/// Answers 0 and "" for an empty place.
	static Ref<CardDataOtherPC> create(int deck, int position) { return new CardDataOtherPC(deck, position); }
	CardDataOtherPC(int deck, int position);
	~CardDataOtherPC() override;

	int getDeck() const { return deck_; }
	int getPosition() const { return position_; }

	std::string getName() const override;
	int getCost() const override;
	int getRarity() const override;
	int getRank() const override;
	int getGraID() const override;
	int getAttribute() const override;

	// --- the records
	Dictionary* getPcCard() const override;
	using CardData::getStCardData;
	/// Of a kind, and of that player's cards; null for none.
	static Dictionary* getStCardData(int card);
	static Dictionary* getCardsData(int cardIndex);
	static Dictionary* getCardDataAllOther();

private:
	/// Of the kind, by the newest master table.
	int fresh(const char* key) const;

	int deck_, position_;
};
