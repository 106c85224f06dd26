// A kind of card at level 1, as the picture book, the draws and the shops show it. Its index is the card id.
#pragma once

#include "model/CardData.h"

class CardDataZukan : public CardData {
public:
	/// By card id, or over a master record, which may be null.
	static Ref<CardDataZukan> create(int card) { return new CardDataZukan(card); }
	static Ref<CardDataZukan> create(Dictionary* master) { return new CardDataZukan(master); }

	explicit CardDataZukan(int card);
	explicit CardDataZukan(Dictionary* master) { setStCardData(master); }

	void setID(int card, bool clear = true) override;

	int getID() const override { return master("ID"); }
	/// Answers 0 for a view that was made over a record; lists sort such views with it.
	int getCardID() const override;
	int getCardType() const override { return master("card_type"); }
	int getFavorite() const override { return 0; }
	int getFlagID() const { return master("flag_id"); }
	std::string getName() const override { return masterText("name"); }
	/// "赤嶺焔政(SR)"
	virtual std::string getNameAndRarity() const;

	int getLvl() const override { return 1; }
	int getLevelMax() const override { return master("level_max"); }
	int getExp() const override { return master("exp"); }
	int getTotalExp() const override { return master("total_exp"); }
	int getNextLevelExp() const override { return 0; }
	int getCardExp() const override { return master("card_exp"); }
	int getHp() const override { return atLevelOne("hp_base_value", "hp_level_value"); }
	int getAtk() const override { return atLevelOne("attack_power_base_value", "attack_power_level_value"); }
	int getDef() const override { return atLevelOne("defense_power_base_value", "defense_power_level_value"); }
	int getMaxHp() const override { return master("max_hp"); }
	int getMaxDefense() const override { return master("max_defense"); }
	int getMaxAttack() const override { return master("max_attack"); }
	int getCost() const override { return master("cost"); }
	int getRarity() const override { return master("rarity"); }
	int getRank() const override { return master("rank"); }
	int getAttribute() const override { return master("attribute"); }
	int getGraID() const override { return master("gra_id"); }
	int getActiveID() const override { return master("active_id"); }
	int getActiveIDLvl() const override { return 1; }
	int getPassiveID(int slot) const override { return getInt(getArray(getStCardData(), "passive_id"), slot); }
	int getPassiveIDLvl(int) const override { return 1; }
	int getPassiveType(int slot) const override { return getInt(getArray(getStCardData(), "passive_type"), slot); }

	// --- the picture book
	/// The master records by card id; may be null.
	static Dictionary* getZukanDataAll();
	/// How many kinds the player has collected; `total` becomes the number of all.
	static int getZukanNum(int& total);
	static int getZukanRank();
	static int getZukanFlagCount();
	static int getZukanNextCount();

private:
	int atLevelOne(const char* base, const char* each) const { return toInt(double(master(base)) + master(each)); }
};
