// A player as a reply shows one: a guild member, a rival, a row of a ranking.
#pragma once

#include "model/DataModelBase.h"
#include "model/ModelDataBase.h"
#include "net/QVDataPool.h"

class CardData;

class GuildUserData : public DataModelBase {
public:
	static Ref<GuildUserData> create(Dictionary* record) { return createModel<GuildUserData>(record); }
	static Ref<Array> getUserList(const Array* records) { return createModels<GuildUserData>(records); }
	/// The player's own record, asked with the keys of a profile. MyUserData knows its real ones.
	static Ref<GuildUserData> getMyData();

	// --- who it is
	virtual std::string playerID() const { return getString("player_user_id"); }
	virtual std::string playerName() const { return getString("player_name"); }
	virtual int playerLevel() const { return getInt("player_level"); }
	virtual int rookie() const { return getInt("rookie"); }
	virtual std::string tagName() const { return getString("chat_tag_name"); }
	virtual std::string freeMessage() const { return getString("free_message"); }
	virtual bool isEqual(const GuildUserData& other) const { return playerID() == other.playerID(); }
	virtual bool isFriend() const;
	virtual std::int64_t lastUpdateTime() const { return getTime("last_update_time"); }
	/// "5分前", "2日前"; "" when the time isn't known.
	virtual std::string lastUpdateTimeText() const;

	// --- in the guild
	enum Role { member = 0, subLeader = 1, leader = 2 };
	virtual int role() const { return getInt("role"); }
	bool isLeader() const { return role() == leader; }
	bool isSubLeader() const { return role() == subLeader; }
	virtual std::string roleName() const;
	virtual std::string guildID() const { return getString("guild_id"); }
	virtual std::string guildName() const { return getString("guild_name"); }
	virtual bool isScouting() const { return getInt("is_scouting") == 1; }
	virtual bool isVanguard() const { return getInt("is_vanguard") == 1; }
	virtual int tradeLeftNum() const { return getInt("trade_left_num"); }

	// --- strength
	virtual int playerHP() const { return ModelDataBase::getInt(getDictionary("card"), "hp"); }
	virtual int playerAttack() const { return getInt("card_atk"); }
	virtual int playerDefense() const { return getInt("card_def"); }
	virtual int mainTotalPower() const { return getInt("deck_total_power"); }
	virtual int leaderPower() const { return 0; }
	/// What the deck's boons add in the guild war; whole percent.
	virtual float totalExtraValue() const { return float(getInt("deck_gvg_extra_effect")); }

	// --- the card that stands for the player
	virtual int cardID() const { return getInt("card_id"); }
	/// The unit type; 1 when it isn't known.
	virtual int cardAttribute() const;
	virtual int graID() const { return getDicInt(getDictionary("card"), "gra_id"); }
	virtual int faceGraiD() const;
	virtual std::string currentCardName() const { return getDicString(getDictionary("card"), "name"); }
	virtual int currentCardLevel() const { return getDicInt(getDictionary("card"), "lvl"); }

	// --- decks
	virtual Array* deckNames() const { return getArray("deck_name"); }
	virtual Array* decks() const { return getArray("deck"); }
	virtual int deckCount() const { return getInt("deck_num_max"); }
	virtual int maxCost() const { return getInt("deck_cost_max"); }
	/// The cards of a deck as CardData, in order, without its empty places.
	virtual Ref<Array> deckAtIndex(int deck) const;
	/// A card of the player whose profile was fetched last.
	virtual Ref<CardData> getCard(int deck, int position) const;

	// --- points
	virtual int seasonUnionPoint() const { return getInt("season_union_point"); }
	virtual int prevTenkaUnionPointMember() const { return getInt("season_union_point"); }
	virtual int endlessMaxRank() const { return getInt("endless_max_rank"); }
	virtual int endlessMaxDefeat() const { return getInt("endless_max_defeat"); }
	virtual int endlessBeforeDefeat() const { return getInt("endless_quest_score"); }
	virtual int atozonaePoint() const { return getInt("atozonae_point"); }
	virtual int mapPoint() const { return getInt("map_point"); }

	// --- guild-war results of the player whose profile was fetched last, whichever this one is
	virtual int prevRank() const { return dataPool().getInt("stats.player.sokko.prev_ranking_in_all"); }
	virtual int prevBattle() const { return dataPool().getInt("stats.player.sokko.prev_battle_count"); }
	virtual int prevWin() const { return dataPool().getInt("stats.player.sokko.prev_wins"); }
	virtual int prevUnionPoint() const { return dataPool().getInt("stats.player.sokko.prev_score"); }
	virtual int prevTotalBattle() const { return dataPool().getInt("stats.player.total_battle_count"); }
	virtual int prevTotalWin() const { return dataPool().getInt("stats.player.total_wins"); }
	virtual int bestRanking() const { return dataPool().getInt("stats.player.best_ranking"); }
	virtual int prevTenkaRank() const { return dataPool().getInt("stats.player.tenka.prev_ranking_in_all"); }
	virtual int prevTenkaBattle() const { return dataPool().getInt("stats.player.tenka.prev_battle_count"); }
	virtual int prevTenkaWin() const { return dataPool().getInt("stats.player.tenka.prev_wins"); }
	virtual int prevTenkaUnionPoint() const { return dataPool().getInt("stats.player.tenka.prev_score"); }

	// --- the guild that this player looks for, likewise: see GuildData for moods and battle times
	virtual int requestGuildMood() const { return dataPool().getInt("guild_cond.wish_mood"); }
	virtual int requestGuildTime1() const;
	virtual int requestGuildTime2() const;
	virtual int requestGuildConditions() const { return dataPool().getInt("guild_cond.is_and"); }
};
