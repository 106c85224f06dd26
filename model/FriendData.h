// One row of the list of comrades.
#pragma once

#include "model/DataModelBase.h"

class FriendData : public DataModelBase {
public:
	static Ref<FriendData> create(Dictionary* record) { return createModel<FriendData>(record); }
	static Ref<Array> getUserList(const Array* records) { return createModels<FriendData>(records); }

	std::string playerID() const { return getString("player_user_id"); }
	std::string playerName() const { return getString("player_name"); }
	int playerLevel() const { return getInt("player_level"); }
	int rookie() const { return getInt("rookie"); }
	int playerAttack() const { return getInt("card_atk"); }
	int playerDefense() const { return getInt("card_def"); }
	std::string guildID() const { return getString("guild_id"); }
	std::string guildName() const { return getString("guild_name"); }
	std::int64_t last_update_time() const { return getTime("last_update_time"); }
	/// "5分前", "2日前"; "" when the time isn't known.
	std::string getlastPlayTime() const;

	// --- the card that stands for the player
	int cardID() const { return getInt("card_id"); }
	int cardAttribute() const { return getInt("card_attr"); }
	/// May be null.
	Dictionary* getCardDic() const { return getDictionary("card"); }
};
