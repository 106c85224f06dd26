// One thing that the server promises or has paid: a card or an item, and how many. Names and pictures come from the
// master tables.
#pragma once

#include "util/Game.h"

struct Reward {
	static constexpr int cardKind = 21;
	/// A card's name as the picture book has it, or as presents do, with its rarity.
	enum CardName { plainName, presentName };

	int id = 0, amount = 0, kind = 0;

	/// From a record with the parallel arrays "item", "item_num" and "item_type"; none for null.
	static std::vector<Reward> listOf(const Dictionary* record);

	bool isCard() const { return kind == cardKind; }
	std::string getName(CardName form = presentName) const;
	/// "枚" for a card.
	std::string getCounterWord() const;
	/// "1,200枚"
	std::string getAmountText() const;

	/// The item's picture id, or the card's rarity.
	int getGraID() const;
	/// The item's picture, or the sign of the card's rarity.
	std::string getIcon() const;
	/// The item's picture, or the card's face; and the flag that KiraIcon takes for it.
	std::string getFace() const;
	int getKira() const;

	/// As the rows of reward pages take it: "name", "num_countname", "gra_id", and "card_id" for a card.
	Ref<Dictionary> describe(CardName form) const;
	static Ref<Array> describe(const std::vector<Reward>& rewards, CardName form);
};
