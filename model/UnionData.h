// One guild in the guild war: its league, its results and its bonuses. A bonus is an item's id, type and number.
#pragma once

#include "model/DataModelBase.h"

// Reads one guild's record by key, without deriving or caching anything. The getters belong
// together in groups, such as the three parts of a bonus, and it is up to the caller to read a
// group from the same object. The static win counts stand apart: they take their values from the
// data pool, so they need no object. Some bonus getters use keys that differ from their names, so
// check the key before renaming either.
class UnionData : public DataModelBase {
public:
	static Ref<UnionData> create(Dictionary* record) { return createModel<UnionData>(record); }

	std::string id() const { return getString("id"); }
	// Independent of `union_name`: neither getter falls back on the other when its value is empty.
	std::string name() const { return getString("name"); }
	std::string union_name() const { return getString("union_name"); }
	// Text, so compare it with other IDs as text.
	std::string leader_id() const { return getString("leader_id"); }
	int member_num() const { return getInt("member_num"); }
	int recruite_type() const { return getInt("recruite_type"); }
	int tutorial_flag() const { return getInt("tutorial_flag"); }
	int bbs_count() const { return getInt("bbs_count"); }
	int message_count() const { return getInt("message_count"); }
	// An int here, as are the other times of this class.
	int update_time() const { return getInt("update_time"); }
	int last_active_time() const { return getInt("last_active_time"); }
	int active_time_main() const { return getInt("active_time_main"); }
	int active_time_sub() const { return getInt("active_time_sub"); }

	// --- battles
	int is_unionbattle() const { return getInt("is_unionbattle"); }
	// The battle's ID is text, which fits `UnionBattleData::id`, while the schedule IDs below are
	// numbers.
	std::string last_battle_id() const { return getString("last_battle_id"); }
	int battle_num() const { return getInt("battle_num"); }
	// Taken from this guild's record, unlike the static daily, league and period counts.
	int win() const { return getInt("win"); }
	int lose() const { return getInt("lose"); }
	int score() const { return getInt("score"); }
	int point() const { return getInt("point"); }

	// --- the league
	int rank() const { return getInt("rank"); }
	// A key of its own beside `rank`, so a change to one does not show in the other.
	int union_rank() const { return getInt("union_rank"); }
	int rank_point() const { return getInt("rank_point"); }
	// Sent as a value of its own; it is not worked out here from `rank_point` and
	// `rank_point_before`.
	int rank_point_add() const { return getInt("rank_point_add"); }
	int rank_point_before() const { return getInt("rank_point_before"); }
	int rank_point_next() const { return getInt("rank_point_next"); }
	int rankup() const { return getInt("rankup"); }
	// The method and the key share this prefix, whereas `prev_level` has the shorter one.
	int preve_rankup() const { return getInt("preve_rankup"); }
	int rankup_probability() const { return getInt("rankup_probability"); }
	std::string level_display_name() const { return getString("level_display_name"); }
	int prev_level() const { return getInt("prev_level"); }
	int league_level() const { return getInt("league_level"); }
	// The two index values are read separately, and nothing here combines them with
	// `league_level`.
	int league_index1() const { return getInt("league_index1"); }
	int league_index2() const { return getInt("league_index2"); }
	int next_league() const { return getInt("next_league"); }

	// --- the season
	int schedule_id() const { return getInt("schedule_id"); }
	// One of three schedule IDs in this group. Each has its own key, and none replaces another
	// that is missing.
	int unify_schedule_id() const { return getInt("unify_schedule_id"); }
	int sokko_schedule_id() const { return getInt("sokko_schedule_id"); }
	int next_schedule_begin() const { return getInt("next_schedule_begin"); }
	Array* schedule() const { return getArray("schedule"); }
	// Unparsed JSON text, so the caller has to parse it, whereas `schedule` is an array already.
	std::string tenka_summary_json() const { return getString("tenka_summary_json"); }
	int sokko_summary_id() const { return getInt("sokko_summary_id"); }
	// Also JSON text that still needs parsing; its ID is a separate value.
	std::string sokko_summary_json() const { return getString("sokko_summary_json"); }
	int reward_available() const { return getInt("reward_available"); }
	// The guild's rank and the player's are separate values, so choose by whose result is meant.
	int finish_season_rank_union() const { return getInt("finish_season_rank_union"); }
	int finish_season_rank_player() const { return getInt("finish_season_rank_player"); }

	// --- bonuses for wins: the next one, and those just won
	int next_win_bonus_num() const { return getInt("next_win_bonus_num"); }
	// The ID alone doesn't say what the bonus is; it has to be read together with the type and the
	// number that follow.
	int next_win_bonus_item_id() const { return getInt("next_win_bonus_item_id"); }
	int next_win_bonus_item_type() const { return getInt("next_win_bonus_item_type"); }
	int next_win_bonus_item_num() const { return getInt("next_win_bonus_item_num"); }
	// The keys of the nine getters for bonuses just won say `wins` and leave out `item`, unlike
	// the keys of the next bonus above.
	int just_daily_win_bonus_item_id() const { return getInt("just_daily_wins_bonus_id"); }
	int just_daily_win_bonus_item_type() const { return getInt("just_daily_wins_bonus_type"); }
	int just_daily_win_bonus_item_num() const { return getInt("just_daily_wins_bonus_num"); }
	// Daily, league and period wins each have three keys of their own, so a bonus of one kind
	// tells nothing about the others.
	int just_league_win_bonus_item_id() const { return getInt("just_league_wins_bonus_id"); }
	int just_league_win_bonus_item_type() const { return getInt("just_league_wins_bonus_type"); }
	int just_league_win_bonus_item_num() const { return getInt("just_league_wins_bonus_num"); }
	int just_period_win_bonus_item_id() const { return getInt("just_period_wins_bonus_id"); }
	int just_period_win_bonus_item_type() const { return getInt("just_period_wins_bonus_type"); }
	int just_period_win_bonus_item_num() const { return getInt("just_period_wins_bonus_num"); }

	// --- bonuses for taking part
	/// −1 for none.
	int current_join_count() const { return getInt("current_join_count"); }
	// A list that can hold several bonuses, where each kind of win has just one set of three
	// values.
	Array* just_joins_bonus() const { return getArray("just_joins_bonus"); }
	// The keys of this group say `joins`. This one lacks `item` and is not the number of items,
	// which is `next_join_bonus_item_num`.
	int next_join_bonus_num() const { return getInt("next_joins_bonus_num"); }
	// Likewise not the type of the item, which has its own getter below.
	int next_join_bonus_type() const { return getInt("next_joins_bonus_type"); }
	int next_join_bonus_item_id() const { return getInt("next_joins_bonus_item_id"); }
	int next_join_bonus_item_type() const { return getInt("next_joins_bonus_item_type"); }
	int next_join_bonus_item_num() const { return getInt("next_joins_bonus_item_num"); }

	// --- the player's own wins; they don't depend on the record
	static int dailyWins();
	static int leagueWins();
	static int periodWins();
	/// Those that the server wants shown; 0 when it names none.
	static int displayWins();
};
