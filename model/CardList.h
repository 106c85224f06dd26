// Filters and sorts the player's cards, or all kinds of card, for the lists on the screen.
//
//     CardList list;
//     list.setBaseCard(base); // the card whose materials are wanted
//     const Ref<Array> indices = list.createCardList(CardList::allAttributes, CardList::kyoukaMaterial,
//                                                    CardList::allRarities, CardList::powerDown, CardList::ownCards);
#pragma once

#include "model/CardData.h"

class CardList : public Object {
public:
	/// 1 to 4 for one unit type (see CardData::getAttribute).
	enum FILTER_TYPE { allAttributes = 0 };
	/// What the card may be used for.
	enum FILTER_TYPE2 {
		allPurposes,
		kyoukaBase,
		shinkaBase,
		hidenBase,
		kyoukaMaterial,
		shinkaMaterial,
		hidenMaterial,
		sale,
		pictureBook,
		formation,
		present
	};
	/// 1 to 5 for one rarity.
	enum FILTER_TYPE3 { allRarities = 0 };
	/// "Up" begins with the lowest. Equal cards go by power, the strongest first, then by card id.
	enum SORT_TYPE {
		invalidSort,
		zukanNoUp,
		dateDown,
		dateUp,
		rarityDown,
		rarityUp,
		levelDown,
		levelUp,
		attackDown,
		attackUp,
		costDown,
		costUp,
		powerDown,
		powerUp,
		materialOrder, // fodder first, warlords last
		favoriteFirst,
		zukanNoUpAgain,
		defenseDown,
		defenseUp,
		hpDown,
		hpUp,
		seekRangeDown,
		seekRangeUp,
		attackSpeedDown,
		attackSpeedUp,
		boon1Down, // boons in force now
		boon2Down,
		boon4Down,
		sortTypeCount
	};
	enum CARD_TYPE { ownCards, cardKinds };

	/// A card on its way into the list.
	struct Item {
		int number = 0;
		int key1 = 0, key2 = 0, key3 = 0;
	};

	/// The card that materials are judged against; none at the start.
	void setBaseCard(int cardIndex) { baseCard_.setID(cardIndex, true); }

	/// The card indices, or the ids of the kinds, as Integers. Choices come from stored settings, so any number is
	/// allowed; an unknown sort leaves the table's order.
	Ref<Array> createCardList(int attribute, int purpose, int rarity, int sort, int cardType) const;

	bool isDispCard(const CardData& card, int attribute, int purpose, int rarity) const;
	static void setSortParam(Item& item, const CardData& card, int number, int sort);

private:
	bool isFor(const CardData& card, int purpose, CardData::KiraCards& kiraCards) const;
	bool isDispCard(const CardData& card, int attribute, int purpose, int rarity, CardData::KiraCards& kiraCards) const;

	CardData baseCard_;
};
