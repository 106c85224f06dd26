// A card as a battle's data describe it.
#pragma once

#include "model/CardData.h"

// Overrides just the getters whose key or source differs in a battle record; others, such as
// `getHp` and `getLvl`, still read the base's keys from it.
class CardDataBattle : public CardData {
public:
	// Hides both `create` functions of the base, so a card index is not accepted here.
	static Ref<CardDataBattle> create(Dictionary* record) { return new CardDataBattle(record); }
	explicit CardDataBattle(Dictionary* record) : CardData(record) {}

	int getCardID() const override;
	int getAtk() const override;
	int getDef() const override;
	int getFaceGraID() const override;
	int getUnitID() const override;
	std::string getCardTrueName() const override;
	std::string getCardCatchPhrase() const override;
	std::string getCardSerif() const override;
	std::string getCardDescription() const override;
	int getActiveID() const override;
	int getActiveIDLvl() const override;
	int getPassiveID(int slot) const override;
	int getPassiveIDLvl(int slot) const override;
};
