// One way to draw cards: its price, its period, its banner.
#pragma once

#include "model/DataModelBase.h"

// Gives typed access to the record of one draw, with the record's keys as method names. Nothing is
// cached or combined: a getter looks up its own key and returns the raw value, so deciding whether
// a draw is open, affordable or sold out is left to the caller.
class GachaData : public DataModelBase {
public:
	static Ref<GachaData> create(Dictionary* record) { return createModel<GachaData>(record); }

	int ID() const { return getInt("ID"); }
	std::string name() const { return getString("name"); }
	int type() const { return getInt("type"); }
	int tab_num() const { return getInt("tab_num"); }
	int priority() const { return getInt("priority"); }
	// Read with getInt, like the flags below, which takes Integers and Doubles but gives 0 for a
	// Boolean; the record has to hold these flags as numbers.
	int enable_fg() const { return getInt("enable_fg"); }
	int is_box() const { return getInt("is_box"); }
	int is_fuku() const { return getInt("is_fuku"); }
	int sold_out_flag() const { return getInt("sold_out_flag"); }

	// --- the draw
	int num() const { return getInt("num"); }
	int play_num() const { return getInt("play_num"); }
	int gacha_play_num() const { return getInt("gacha_play_num"); }
	int limit_num() const { return getInt("limit_num"); }
	// A bare pointer, null when the key is missing or holds another kind. getArrayInt accepts that
	// null, but reads only Doubles from the array.
	Array* gacha_table_id() const { return getArray("gacha_table_id"); }
	// One number, where gacha_table_id is a list; getInt on a list gives 0 and getArray on a
	// number null, so the two getters can't be swapped.
	int refer_gacha_table_id() const { return getInt("refer_gacha_table_id"); }
	int item_table_id() const { return getInt("item_table_id"); }
	int link_data_id() const { return getInt("link_data_id"); }

	// --- the price, and what the player has
	int cost_type() const { return getInt("cost_type"); }
	int point() const { return getInt("point"); }
	int money() const { return getInt("money"); }
	int friendship_point() const { return getInt("friendship_point"); }
	int ticket_item_id() const { return getInt("ticket_item_id"); }
	int ticket_use_num() const { return getInt("ticket_use_num"); }
	std::string ticket_item_name() const { return getString("ticket_item_name"); }
	std::string ticket_item_count_name() const { return getString("ticket_item_count_name"); }
	int item_id() const { return getInt("item_id"); }
	int have_item_num() const { return getInt("have_item_num"); }

	// --- the period
	std::int64_t begin() const { return getTime("begin"); }
	// 64 bits wide like begin; keep that width when comparing.
	std::int64_t end() const { return getTime("end"); }
	// Unlike begin and end, this and the next two go through getInt, so they have an int's range
	// and lose fractions.
	int open_time() const { return getInt("open_time"); }
	int close_time() const { return getInt("close_time"); }
	int gacha_timer() const { return getInt("gacha_timer"); }
	Array* week_flag() const { return getArray("week_flag"); }

	// --- steps and stamps
	int step_up_fg() const { return getInt("step_up_fg"); }
	// May be null even when step_up_fg is set, since the two keys are read independently.
	Array* step_rar_num() const { return getArray("step_rar_num"); }
	int relation_id() const { return getInt("relation_id"); }
	int sheet_relation_id() const { return getInt("sheet_relation_id"); }
	// May be null; getDicInt and getDicString take it as it is.
	Dictionary* stamp_info() const { return getDictionary("stamp_info"); }

	// --- the banner
	int gra_id() const { return getInt("gra_id"); }
	int disp_pos() const { return getInt("disp_pos"); }
	int twin_banner() const { return getInt("twin_banner"); }
	int banner_under_info() const { return getInt("banner_under_info"); }
	std::string balloon_message() const { return getString("balloon_message"); }
	int sp_page_id() const { return getInt("sp_page_id"); }
};
