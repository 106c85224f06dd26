// An amount of an item, or of a kind of card, as draws, shops, bonuses and rewards name it: by type, id and number.
// Names and pictures come from the master tables.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "model/CardDataZukan.h"
#include "model/ItemData.h"
#include "util/comController.h"

struct Goods {
	static constexpr int cardType = 21;
	/// A card's name as the picture book has it, or as presents do.
	enum CardName { plainName, presentName };

	Goods(int type, int id, int number);
	/// From a record's "<key>_type", "<key>_id" and "<key>_num".
	static Goods read(const Dictionary* record, const std::string& key);
	/// From a record with the parallel arrays "item", "item_num" and "item_type"; none for null.
	static std::vector<Goods> listOf(const Dictionary* record);

	bool isCard() const { return type == cardType; }
	std::string getName(CardName form = plainName) const;
	/// "赤嶺焔政(LE)"; an item has its name only.
	std::string getNameAndRarity() const { return card ? card->getNameAndRarity() : item->name(); }
	/// The counter word.
	std::string getUnit() const { return card ? "枚" : item->count_name(); }
	/// "1,000枚"
	std::string getAmount() const { return comController::addComma(number) + getUnit(); }
	/// The card's face, or the item's icon.
	std::string getPicture() const;
	int getPictureID() const { return card ? card->getFaceGraID() : item->gra_id(); }
	/// The same, with the sign of its rarity for a card.
	std::string getItemIcon() const;
	/// The flag that KiraIcon takes.
	int getKira() const { return card ? card->getKiraCard() : 0; }
	/// Shows `getPicture`, sparkling if the card does.
	void showPicture(WidgetTree tree, std::string_view name) const;

	/// As the rows of reward pages take it: "name", "num_countname", "gra_id" (of a card its rarity), and a card's
	/// "card_id".
	Ref<Dictionary> describe(CardName form) const;
	static Ref<Array> describe(const std::vector<Goods>& list, CardName form);

	int type, id, number;
	// One of the two.
	Ref<CardDataZukan> card;
	Ref<ItemData> item;
};
