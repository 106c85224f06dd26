// The player.
#pragma once

#include "model/GuildUserData.h"

// Gives the player's own record the interface of GuildUserData, so code written for other players
// can show this one too. The overrides exist because this record uses other keys for id, name and
// level, and because guild and decks come from other models. Getters that aren't overridden still
// read the base class's keys. Amounts of any type are asked through haveItemNum(), which picks the
// matching getter.
class MyUserData : public GuildUserData {
public:
	static Ref<MyUserData> create(Dictionary* record) { return createModel<MyUserData>(record); }
	// Hides the base's function of the same name, which wraps the same "pc" record but reads it
	// with the keys of a profile.
	static Ref<MyUserData> getMyData();

	std::string playerID() const override { return getString("id"); }
	std::string playerName() const override { return getString("name"); }
	int playerLevel() const override { return getInt("level"); }
	int playerExp() const { return getInt("exp"); }
	/// "" without a guild.
	std::string guildName() const override;
	// Takes the cards from the player's own decks, while the base version goes through getCard()
	// and the profile that was fetched last.
	Ref<Array> deckAtIndex(int deck) const override;

	// --- action points, battle points
	/// In which one action point comes back.
	static constexpr int secondsForPoint = 180;
	// Counts the points regained since apTime(), at most apMax(). It doesn't add apNow(), the
	// number stored in the record.
	int calcApNow() const;
	int apNow() const { return getInt("ap"); }
	int apMax() const { return getInt("ap_max"); }
	std::int64_t apTime() const { return getTime("ap_time"); }
	int bpNow() const { return getInt("bp"); }
	int bpMax() const { return getInt("bp_max"); }

	// --- what the player owns
	int money() const { return getInt("real_money_point"); }
	int realMoneyPointCost() const { return getInt("real_money_point_cost"); }
	int recover_real_money_price() const { return getInt("recover_real_money_price"); }
	int coin() const { return getInt("coin"); }
	int friendship_point() const { return getInt("friendship_point"); }
	int shop_point() const { return getInt("shop_point"); }
	/// Numbers by item id.
	Array* item() const { return getArray("item"); }
	/// How much of it the player has. Type 1 is coins, 2 items by id, 6 friendship points, 7 premium currency.
	int haveItemNum(int item, int type) const;
	/// Guild-war medals.
	int sokko_ooban() const { return haveItemNum(2, 2); }

	// --- the guild war
	int rank() const { return getInt("rank"); }
	int best_ranking() const { return getInt("best_ranking"); }
	// Same key as the inherited seasonUnionPoint(), so the two agree.
	int season_union_point() const { return getInt("season_union_point"); }
	int current_union_point() const { return getInt("current_union_point"); }
	int current_union_point_for_guild() const { return getInt("current_union_point_for_guild"); }
	int match_wins() const { return getInt("match_wins"); }
	int match_battle_count() const { return getInt("match_battle_count"); }
	int match_ranking_in_guild() const { return getInt("match_ranking_in_guild"); }
	int league_wins() const { return getInt("league_wins"); }
	int daily_mission_flag() const { return getInt("daily_mission_flag"); }
	int league_mission_flag() const { return getInt("league_mission_flag"); }
	int period_mission_flag() const { return getInt("period_mission_flag"); }

	// Any number but 0 counts as set.
	bool appeal_flag() const { return getInt("appeal_flag") != 0; }
	std::string inviter_pcid() const { return getString("inviter_pcid"); }
};
