// An amount of an item, or of a kind of card, as draws, shops and bonuses name it: by type, id and number.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "model/CardDataZukan.h"
#include "model/ItemData.h"
#include "util/comController.h"

struct Goods {
	static constexpr int cardType = 21;

	Goods(int type, int id, int number);

	std::string getName() const { return card ? card->getName() : item->name(); }
	/// "織田信長(SR)"; an item has its name only.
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
	/// Shows `getPicture`, sparkling if the card does.
	void showPicture(WidgetTree tree, std::string_view name) const;

	int number;
	// One of the two.
	Ref<CardDataZukan> card;
	Ref<ItemData> item;
};
