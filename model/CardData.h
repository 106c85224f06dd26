// One card that the player owns: this copy's level, strength and skills, the texts and pictures of its kind, and the
// rules of what may be done with it.
//
//     const Ref<CardData> card = CardData::create(1042);
//     if (card->canSell())
//         price += card->calcSellPrice();
//
// It joins two records of the server, the player's own and the master record of the kind, and keeps both from first use
// on; `clearCache` looks them up again. What a record lacks reads as 0 or "".
//
// Derived views take the records from elsewhere (CardDataZukan, CardDataBattle, CardDataOtherPC). Every rule asks
// through the getters, so it holds for them too.
#pragma once

#include "model/ModelDataBase.h"

#include <array>
#include <unordered_map>

class CardData : public ModelDataBase {
public:
	static constexpr int passiveSlots = 3;
	/// All but warlords are materials: two types for evolution, the others for strengthening.
	enum CardType { warlord = 0, shinkaItem = 3, rareShinkaItem = 4, lastCardType = 5 };

	/// By the card's index among the player's cards, or over an owned-card record, which may be null.
	static Ref<CardData> create(int cardIndex) { return new CardData(cardIndex); }
	static Ref<CardData> create(Dictionary* record) { return new CardData(record); }

	// A view for a moment may also stand on the stack.
	CardData() = default;
	explicit CardData(int cardIndex) : cardIndex_(cardIndex) {}
	explicit CardData(Dictionary* record);

	/// With `clear` the records are looked up anew.
	virtual void setID(int cardIndex, bool clear = true);
	virtual bool isValid() const { return pcCard_ || cardIndex_ > 0; }
	virtual void clearCache();
	virtual void log() const;

	// --- the records; null for none
	virtual Dictionary* getPcCard() const;
	virtual Dictionary* getStCardData() const;
	void setPcCard(Dictionary* record) { pcCard_ = record; }
	void setStCardData(Dictionary* record) { stCardData_ = record; }

	// --- which card
	/// Its index among the player's cards.
	virtual int getID() const { return own("id"); }
	/// Its kind.
	virtual int getCardID() const { return own("card_id"); }
	virtual int getCardType() const { return own("card_type"); }
	virtual int getCardTypeSub() const { return master("card_type_sub"); }
	/// When the player got it, in Unix seconds.
	int getDate() const { return own("date"); }
	virtual int getFavorite() const { return own("favorite"); }
	int getZukanNo() const { return master("zukan_no"); }
	int getNewFlag() const { return master("new_flag"); }

	// --- names and texts
	virtual std::string getName() const { return getString(getPcCard(), "name"); }
	virtual std::string getNameClose() const { return masterText("name_close"); }
	virtual std::string getCardTrueName() const { return masterText("true_name"); }
	std::string getNameBattle() const { return masterText("name_battle"); }
	std::string getNameFurigana() const { return masterText("furigana"); }
	std::string getNamePresent() const { return masterText("present_name"); }
	virtual std::string getCardCatchPhrase() const { return masterText("catch_phrase"); }
	virtual std::string getCardSerif() const { return masterText("serif"); }
	virtual std::string getCardDescription() const { return masterText("description"); }

	// --- level and strength; the power is CardRules::calculatePower
	virtual int getLvl() const { return own("lvl"); }
	virtual int getLevelMax() const { return own("level_max"); }
	virtual int getExp() const { return own("exp"); }
	virtual int getTotalExp() const { return own("total_exp"); }
	virtual int getNextLevelExp() const { return own("next_level_exp"); }
	virtual int getHp() const { return own("hp"); }
	virtual int getAtk() const { return own("atk"); }
	virtual int getDef() const { return own("def"); }
	/// Only kinds know these, see CardDataZukan; 0 here.
	virtual int getMaxHp() const { return 0; }
	virtual int getMaxDefense() const { return 0; }
	virtual int getMaxAttack() const { return 0; }
	virtual int getCost() const { return own("cost"); }
	/// 1 to 5 for N, R, SR, SSR and LE.
	virtual int getRarity() const { return own("rarity"); }
	virtual int getRank() const { return own("rank"); }
	/// Worth a warning before it is spent?
	bool isWarningRarity() const { return getRarity() > 2; }
	bool isWarningRank() const { return getRank() > 1; }

	// --- pictures
	virtual int getGraID() const { return own("gra_id"); }
	virtual int getFaceGraID() const { return master("face_gra_id"); }
	virtual int getEventGraID() const { return master("event_gra_id"); }
	virtual int getUnitID() const { return master("unit_id"); }
	/// Above 0 for a sparkling card.
	virtual int getKiraCard() const { return master("kira_card"); }
	int getGender() const { return master("gender"); }

	// --- in battle
	/// The unit type: 1 infantry, 2 cavalry, 3 archers, 4 special.
	virtual int getAttribute() const { return own("attribute"); }
	std::string getAttributeString() const;
	virtual int getMoveSpeed() const { return master("move_speed"); }
	/// 0 hits one enemy, anything else an area.
	virtual int getAttackArea() const { return master("attack_area"); }
	int getSpeedType() const { return master("speed_type"); }
	/// 0 to 3: near, middle, far, very far.
	int getSeekRangeType() const { return master("seek_range_type"); }
	std::string getSeekRangeTypeName() const;
	int getSeekRangeS() const { return master("seek_range_s"); }
	int getSeekRangeF() const { return master("seek_range_f"); }
	int getSeekRangeB() const { return master("seek_range_b"); }
	int getAttackRangeS() const { return master("attack_range_s"); }
	int getAttackRangeF() const { return master("attack_range_f"); }
	int getAttackRangeB() const { return master("attack_range_b"); }
	int getAttackSpeed() const { return master("attack_speed"); }
	/// 0 to 3: slow, normal, fast, very fast.
	int getAttackSpeedType() const { return master("attack_speed_type"); }
	std::string getAttackSpeedTypeName() const;

	// --- the active skill
	virtual int getActiveID() const { return firstOf("active_id"); }
	virtual int getActiveIDLvl() const { return firstOf("active_id_lvl"); }
	virtual int getActiveIDLvlMax() const { return getInt(getActiveSkillData(), "mortal_max_lvl"); }
	virtual int getActiveIDUseGauge() const { return getActiveSkillUseGauge(); }
	virtual std::string getActiveSkillName() const { return getString(getActiveSkillData(), "name"); }
	/// With its numbers for the card's skill level.
	virtual std::string getActiveSkillDescription() const;
	virtual int getActiveSkillUseGauge() const { return getInt(getActiveSkillData(), "use_gauge"); }
	virtual int getActiveSkillPower() const { return getInt(getActiveSkillData(), "power"); }
	virtual int getActiveSkillAssessment() const { return getInt(getActiveSkillData(), "assessment"); }

	// --- the passive skills, by slot 0 to 2; an id of 0 or 1 is none
	virtual int getPassiveID(int slot) const { return getInt(getArray(getPcCard(), "passive_id"), slot); }
	virtual int getPassiveIDLvl(int slot) const { return getInt(getArray(getPcCard(), "passive_id_lvl"), slot); }
	virtual int getPassiveType(int slot) const { return getInt(getArray(getPcCard(), "passive_type"), slot); }
	int getPassiveIDMix(int slot) const { return getInt(getArray(getPcCard(), "passive_id_mix"), slot); }
	int getPassiveIDUpRate(int slot) const { return getInt(getArray(getStCardData(), "passive_id_up_rate"), slot); }
	int getPassiveMixFlag(int slot) const { return getInt(getArray(getStCardData(), "passive_mix_flag"), slot); }
	/// The skill's master record; null for none.
	Dictionary* getPassiveSkillData(int slot) const;
	virtual int getPassiveIDMaxLvl(int slot) const { return getInt(getPassiveSkillData(slot), "mortal_max_lvl"); }
	/// Is the skill mastered?
	virtual bool isPassiveKiwami(int slot) const;
	virtual std::string getPassiveSkillName(int slot) const { return getString(getPassiveSkillData(slot), "name"); }
	/// With its numbers for the card's skill level.
	virtual std::string getPassiveSkillDescription(int slot) const;
	/// The short one, with the numbers of level 1.
	std::string getPassiveSkillDescription2(int slot) const;
	virtual int getPassiveSkillPower(int slot) const { return getInt(getPassiveSkillData(slot), "power"); }
	virtual int getPassiveSkillAssessment(int slot) const { return getInt(getPassiveSkillData(slot), "assessment"); }
	/// The slot that can take over a skill, −1 for none; and the slot whose skill another card can take over.
	int getPassiveEmptySlotIndex() const;
	int getHidenMaterialIndex() const;

	/// Number 1 to 3 of a skill's description, at a level; "" when the skill has no such number.
	static std::string getActiveSkillDispParam(int skill, int number, int level);
	static std::string getPassiveSkillDispParam(int skill, int number, int level);

	// --- the boon, a bonus of the kind during events
	enum BoonType { noBoon, buun, chiun, tenun, saiun };
	struct ExtraEffect {
		int type = noBoon;
		int value = 0; // percent
		std::string text;
	};
	/// The boon in force at a time (Unix seconds), or now by the server's clock. Tenun is always in force.
	std::optional<ExtraEffect> getExtraEffect(std::int64_t time) const;
	std::optional<ExtraEffect> getExtraEffect() const;
	int getStExtraEffectType() const;
	int getStExtraEffectValue() const;
	int getStExtraEffectBegin() const;
	int getStExtraEffectEnd() const;
	std::string getStExtraEffectText() const;
	/// "武運", "知運", "天運", "祭運"; "" for any other type.
	static std::string getStExtraEffectName(int type);
	/// 0xFFRRGGBB, as Color::fromHex takes it; −1 for any other type.
	static int getStExtraEffectColor(int type);

	// --- what may be done with it
	bool canFormation() const { return getCardType() == warlord; }
	/// Not in any deck and not a favourite.
	bool canSell() const;
	bool canPresent() const;
	/// Strengthening. A material is judged against its base; null never has materials.
	bool canKyoukaBase() const { return getCardType() == warlord; }
	bool canKyoukaMaterial(const CardData* base) const;
	/// Evolution.
	bool canShinkaBase() const;
	bool canShinkaMaterial(const CardData* base) const;
	/// Handing on a secret technique.
	bool canHidenBase() const;
	bool canHidenMaterial(const CardData* base) const;
	/// Is it in the picture book, and has the player seen its face there?
	bool isDispZukan() const;
	bool isDispZukanWithFace() const;

	/// The sparkling cards that the player owns, by evolution id. Whoever asks `canShinkaBase` of many cards makes one
	/// and hands it on.
	class KiraCards {
	public:
		/// Is there one beside this card?
		bool hasOther(int evolutionID, int cardIndex);

	private:
		std::optional<std::unordered_multimap<int, int>> indices_; // made when first asked for
	};
	bool canShinkaBase(KiraCards& kiraCards) const;

	int getEvolutionID() const { return own("evolution_id"); }
	int getIgnoreEvolution() const { return master("ignore_evolution"); }
	/// The kind that it evolves into.
	int getAfterID() const { return master("after_id"); }
	int getMixOnlyFlag() const { return own("mix_only_flag"); }

	// --- what it is worth
	/// The experience that it gives as material; more to a base of its own unit type.
	int calcExp(const CardData* base) const;
	virtual int getCardExp() const { return own("card_exp"); }
	/// In coins.
	int calcSellPrice() const;
	int getSellPrice() const { return own("sell_price"); }
	int getOobanSell() const { return master("ooban_sell"); }
	int getOobanMix() const { return master("ooban_mix"); }

	// --- all cards of the player
	/// The owned-card records by card index; may be null.
	static Dictionary* getCardDataAll();
	/// Only warlords count.
	static int getCardDataCount();
	static int getCardDataCountMax();

protected:
	static Array* getArray(const Dictionary* record, std::string_view key)
	{
		return record ? record->get<Array>(key) : nullptr;
	}
	/// A record of a table in the pool, by id; null when there is none.
	static Dictionary* findRecord(const char* table, int id);

	int own(std::string_view key) const { return getInt(getPcCard(), key); }
	int master(std::string_view key) const { return getInt(getStCardData(), key); }
	std::string masterText(std::string_view key) const { return getString(getStCardData(), key); }

	int cardIndex_ = 0;
	mutable Ref<Dictionary> pcCard_, stCardData_;

private:
	/// Number, or first element of an array.
	int firstOf(std::string_view key) const;
	Dictionary* getActiveSkillData() const;
	/// Neither in a deck nor a favourite, and not the base itself.
	bool canSpendFor(const CardData* base) const;
};
