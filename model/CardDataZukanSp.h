// A kind of card at its best, as special pages advertise it: highest level, and every skill mastered.
#pragma once

#include "model/CardDataZukan.h"

class CardDataZukanSp : public CardDataZukan {
public:
	static Ref<CardDataZukanSp> create(int card) { return new CardDataZukanSp(card); }
	using CardDataZukan::CardDataZukan;

	int getLvl() const override { return getLevelMax(); }
	int getAtk() const override { return getMaxAttack(); }
	int getDef() const override { return getMaxDefense(); }
	int getHp() const override { return getMaxHp(); }

	int getActiveID() const override;
	int getActiveIDLvl() const override { return getActiveIDLvlMax(); }
	int getPassiveID(int slot) const override;
	int getPassiveIDLvl(int slot) const override { return getPassiveIDMaxLvl(slot); }
	bool isPassiveKiwami(int slot) const override { return getKiwamiID(slot) > 0; }

	/// The mastered form of the slot's skill; 0 when it has none.
	int getKiwamiID(int slot) const;
};
