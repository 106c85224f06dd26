/*
 * Turns a reply's number into the text of a packed JSON file, by way of a table of file names in
 * which the position is the number.
 */
#include "Classes/Debug/DummyResponseData.h"

#include "engine/storage/Files.h"

using namespace engine;

/// By id.
static constexpr const char* names[] = {
    "guild_top",
    "guild_submit_request",
    "login",
    "guild_member",
    "guild_leave",
    "guild_setting",
    "show_guild",
    "remove_all_request",
    "guild_list_request",
    "guild_scout_list",
    "guild_remove_request",
    "guild_change_role",
    "guild_remove_member",
    "guild_request_join",
    "guild_submit_scout",
    "guild_union_log",
    "union_battle",
    "union_battleconfirm",
    "union_battleExec",
    "union_battleResult",
    "union_rule",
    "present_getPresentList",
    "present_getPresent",
    "present_getAllPresent",
    "present_getPresentLog",
    "friend_getFriendList",
    "friend_getFriendProfile",
    "friend_getRecommend",
    "search_pc",
    "friend_add",
    "friend_delete",
    "invite_getVisitersNum",
    "helper_getHelperProfile",
    "helper_getHelperList",
    "busyou_setdeck",
    "busyou_setdeckname",
    "busyou_delcard",
    "busyou_set_favorite",
    "card_mixcard_normal",
    "card_mixcard_normal_plan",
    "card_mixcard_kakusei",
    "card_mixcard_kakusei_plan",
    "card_mixcard_evolution",
    "card_mixcard_evolution_plan",
    "card_mixcard_passive",
    "card_mixcard_passive_plan",
    "card_buy_card_limit",
    "card_buy_deck_limit",
    "shop_use_item_passive_id_release",
    "create_user",
    "create_pc",
};
// Catches a name that was added or dropped, but not two that changed places. Since ids are
// positions, a name put in the middle would shift the ids of those after it.
static_assert(std::size(names) == 51);

std::string DummyResponseData::dummyResponse(int id)
{
	// Id 2 reads "dummy_json/login.json", while -1 and 51 give an empty text before the table is
	// touched.
	if (id < 0 || id >= int(std::size(names)))
		return {};
	// A file that can't be read also gives an empty text, so the caller can't tell it from an id
	// out of range.
	return files::read(files::getFullPath("dummy_json/" + std::string(names[id]) + ".json")).value_or("");
}
