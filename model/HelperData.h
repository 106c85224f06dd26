// One player whose card may be borrowed for a battle.
#pragma once

#include "model/DataModelBase.h"

// Gives typed access to one helper's record and holds no state of its own. create() wraps a single
// record, getHelperList() a whole array of them, and each getter looks up one fixed key, so the
// key strings must match those of the reply.
class HelperData : public DataModelBase {
public:
	static Ref<HelperData> create(Dictionary* record) { return createModel<HelperData>(record); }
	static Ref<Array> getHelperList(const Array* records) { return createModels<HelperData>(records); }

	std::string playerID() const { return getString("player_user_id"); }
	std::string playerName() const { return getString("player_name"); }
	int playerLevel() const { return getInt("player_level"); }
	// Reads the same key as cardAtk(), so both give the same number; playerDefense() and cardDef()
	// share theirs likewise.
	int playerAttack() const { return getInt("card_atk"); }
	int playerDefense() const { return getInt("card_def"); }
	std::int64_t lastUpdateTime() const { return getTime("last_update_time"); }
	/// 2 for a member of the player's guild, 1 for a comrade.
	int socialStatus() const { return getInt("social_status"); }
	int used() const { return getInt("used"); }
	int limitTime() const { return getInt("limit_time"); }

	// --- the card
	int cardID() const { return getInt("card_id"); }
	int cardAttr() const { return getInt("card_attr"); }
	int cardRank() const { return getInt("card_rank"); }
	int cardAtk() const { return getInt("card_atk"); }
	int cardDef() const { return getInt("card_def"); }
	int cardLevel() const { return getInt("card_lvl"); }
	int cardRarity() const { return getInt("card_rarity"); }
};
