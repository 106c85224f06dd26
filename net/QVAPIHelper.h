// Everything that can be asked of the game server, one call an endpoint:
//
//     QVAPIHelper::callTransfer(code, password, {this, &TakeOverCodeScene::onHttpSuccess},
//                               {this, &TakeOverCodeScene::onHttpError}, -1);
//
// The reply is merged into the data pool before `onSuccess` runs. The last argument is the request's tag, which the
// callbacks find in ZKNetConnection::requestTag.
//
// Most calls are rows of a table: path, and keys in the order of the arguments and of the request. Endpoint.h tells how
// to read them. Calls with a rule of their own are functions.
#pragma once

#include "net/Endpoint.h"

// Turns calls from the game's screens into requests to its server through static members, so a
// caller needs no instance. Most members are constexpr Endpoint rows: the types in angle brackets
// are the values a caller passes, and the braces give the path, the keys, the conditions under
// which a number is sent, and options for the dialogs. The rest are static functions with argument
// lists of their own. The two callbacks are how a caller learns the outcome. The instance fields
// serve callDummyAndSetPage, which has to remember a page while it waits for its reply.
class FooterSceneMainLayerBase;

// A bare number beside a key is the position, from 1, of the argument it takes, while the order of
// the keys is that of the request. So callSaveOption(1, 0, 0, 1, 0, 1, 1, ...) sends
// can_dorvel_notification 1, can_catle_notification 1, can_scout_notification 0,
// can_guild_notification 1 and can_member_notification 1. The two using-enum lines let rows write
// ifPositive or hideBoth unqualified. They also make each enumerator a name of this class, so a
// member can't bear the same name.
class QVAPIHelper : public Object {
	using enum SendNumber;
	using enum EndpointOptions;

public:
	// --- the way in --------------------------------------------------------------------------------------------------

	static constexpr Endpoint<std::string, std::string, std::string> callCreateUser{
	    "login/createUser", {"key1", "name", "invite_code"}, noErrorDialog};
	// Empty angle brackets mean that there is nothing to send but the path, so the call is
	// callCreatePcData(onSuccess, onError, tag).
	static constexpr Endpoint<> callCreatePcData{"login/createPcData"};
	static constexpr Endpoint<OptionalText> callCreateSession{"login/createSession", {"uuid"}};
	// Names the session's user by "name", where callCreateSession sends a "uuid". Both take one
	// OptionalText, so the compiler won't notice when one is called with the other's value.
	static constexpr Endpoint<OptionalText> callCreateSessionForDebug{"login/createSessionForDebug", {"name"}};
	static constexpr Endpoint<> callDatapool{"dataPool/all"};
	/// Tells what the device is.
	static void callLogin(Callback<> onSuccess, Callback<> onError, int tag);
	static constexpr Endpoint<> callCheckInfo{"top/checkInfo"};

	// Without positions the first key takes the first argument and the second key the second. Both
	// are strings, so swapped arguments compile and send the password as the code.
	static constexpr Endpoint<std::string, std::string> callTransfer{"login/transfer", {"code", "password"}};
	static constexpr Endpoint<> callTransferIndex{"Transfer/index"};
	static constexpr Endpoint<OptionalText> callSetPassword{"Transfer/setPassword", {"password"}};

	// --- tutorial ----------------------------------------------------------------------------------------------------

	static constexpr Endpoint<> callStartTutorial{"login/startTutorial"};
	// Area 0 or below is left out: (3, 2) sends tutorial_id 3 and area_id 2, while (3, 0) sends
	// tutorial_id 3 alone, the same request as callTutorialProgress(3). Three rows share this
	// path, and the keys that are present are what tells them apart.
	static constexpr Endpoint<int, int> callTutorialProgressWithAreaID{"tutorial/progress",
	                                                                   {"tutorial_id", {"area_id", ifPositive}}};
	// The id has no condition, so 0 is sent as well. To send no id at all, use
	// callTutorialProgressCurrent.
	static constexpr Endpoint<int> callTutorialProgress{"tutorial/progress", {"tutorial_id"}};
	/// Asks where the player stands.
	static constexpr Endpoint<> callTutorialProgressCurrent{"tutorial/progress"};
	static constexpr Endpoint<int> callTutorialQuest{"tutorial/quest", {"tutorial_id"}};
	static constexpr Endpoint<> callTutorialFinishCastle{"tutorial/finishCastleTutorial"};
	static constexpr Endpoint<> callTutorialFinishDorvel{"tutorial/finishDorvelTutorial"};
	// With no keys to list, the options follow the path directly. Since hideBoth keeps the usual
	// displays away, onError is where the caller learns of a failure.
	static constexpr Endpoint<> callFinishDirectTutorial{"tutorial/finishDirectTutorial", hideBoth};

	// --- settings, messages, the player's own skills -----------------------------------------------------------------

	static constexpr Endpoint<> callOption{"option/index"};
	/// Five switches, 0 or 1; the second and third argument are 0.
	static constexpr Endpoint<int, int, int, int, int, int, int> callSaveOption{"option/setOptions",
	                                                                            {{"can_dorvel_notification", 1},
	                                                                             {"can_catle_notification", 4},
	                                                                             {"can_scout_notification", 5},
	                                                                             {"can_guild_notification", 6},
	                                                                             {"can_member_notification", 7}}};
	static constexpr Endpoint<> callGetMessageList{"message/getMessageList"};
	static constexpr Endpoint<> callStoreReviewGo{"Review/appstore"};
	/// The player's own skills, or another player's.
	static void callDirectIndex(Callback<> onSuccess, Callback<> onError, int tag);
	// Rows are data members and can't share a name, so a call with two argument lists has to be a
	// pair of functions. The number of arguments, three or four, decides between them.
	static void callDirectIndex(const OptionalText& player, Callback<> onSuccess, Callback<> onError, int tag);
	static constexpr Endpoint<int> callDirectLevelup{"direct/levelup", {"direct_id"}};

	// --- cards and decks; cards are named by their index in the player's list ----------------------------------------

	/// Cards and their places on the field. Nothing is changed unless both are given.
	static void callSetDeck(int deck, Array* cards, Array* places, int deckType, Callback<> onSuccess,
	                        Callback<> onError, int tag);
	// Uses ifNotNegative because 0 is an index too: 0 sends deck_index 0, and −1 sends the request
	// without a deck. With ifPositive, deck 0 could no longer be chosen.
	static constexpr Endpoint<int> callSetCurrentDeck{"Card/setCurrentDeck/", {{"deck_index", ifNotNegative}}};
	/// Nothing is changed without a name.
	static void callSetDeckName(int deck, const OptionalText& name, int deckType, Callback<> onSuccess,
	                            Callback<> onError, int tag);
	/// Sells.
	static constexpr Endpoint<Array*> callDelCard{"Card/delCard/", {"card_list"}};
	// Neither number has a condition, so a card_index of 0 and a favorite_fg of 0 both reach the
	// server. A condition such as ifPositive on the flag would leave no way to send it as 0.
	static constexpr Endpoint<int, int> callSetCardFavorite{"Card/setFavorite/", {"card_index", "favorite_fg"}};
	/// The options are those of ZKNetConnection, or null.
	static void callBuyCardLimit(Callback<> onSuccess, Callback<> onError, int tag, const Dictionary* options);
	// As in callBuyCardLimit, the options come after the tag, whereas the rows end with the tag.
	static void callBuyDeckLimit(Callback<> onSuccess, Callback<> onError, int tag, const Dictionary* options);
	// Both arguments are int, so the order matters and isn't checked: the item first, then the
	// index of the card.
	static constexpr Endpoint<int, int> callShopUseItemPassiveIdCancel{"shop/useItemPassiveIdCancel/",
	                                                                   {"item_id", "card_index"}};
	static constexpr Endpoint<> callCheckCardMax{"card/checkCardMax", hideBoth};
	static constexpr Endpoint<> callGetExtraEffectiveCards{"card/getExtraEffectiveCards"};
	// The pack stands between onError and the tag, and both are int. (onSuccess, onError, 3, -1)
	// asks for pack 3 with tag −1; swapped, it still compiles.
	static void callGetCardPackInfo(Callback<> onSuccess, Callback<> onError, int pack, int tag);

	/// Fusion, and beside each kind its plan, which changes nothing.
	using Fusion = Endpoint<int, Array*>;
	// The first argument is the index of the one card that is kept as the base, the second the
	// list of those used up as material. All eight rows have the type Fusion, so a screen can hold
	// a reference to whichever kind it needs and call it in the same way.
	static constexpr Fusion callMixCardNormal{"Card/mixCardNormal/", {"base_index", "material_list"}};
	// Takes the same arguments as callMixCardNormal and differs in the path alone. A screen can
	// therefore show the plan and, once the player agrees, pass the same base and list to the real
	// call.
	static constexpr Fusion callMixCardNormalPlan{"Card/mixCardNormalPlan/", {"base_index", "material_list"}};
	static constexpr Fusion callMixCardEvolution{"Card/mixCardEvolution/", {"base_index", "material_list"}};
	static constexpr Fusion callMixCardEvolutionPlan{"Card/mixCardEvolutionPlan/", {"base_index", "material_list"}};
	static constexpr Fusion callMixCardKakusei{"Card/mixCardKakusei/", {"base_index", "material_list"}};
	static constexpr Fusion callMixCardKakuseiPlan{"Card/mixCardKakuseiPlan/", {"base_index", "material_list"}};
	static constexpr Fusion callMixCardPassive{"Card/mixCardPassive/", {"base_index", "material_list"}};
	static constexpr Fusion callMixCardPassivePlan{"Card/mixCardPassivePlan/", {"base_index", "material_list"}};

	// --- quests, helpers, recovery -----------------------------------------------------------------------------------

	static constexpr Endpoint<OptionalText, OptionalText> callGetQuestList{"Quest/getQuestList",
	                                                                       {"return_url", "chapter_id"}};
	// Serves quests and raids alike, and the conditions drop what doesn't apply. (0, 12, 0, raid,
	// 0) sends deck_id 0 and quest_id 12 but neither section_id nor raid_type. deck_id needs
	// ifNotNegative because 0 names a deck; there, −1 is the value that means none.
	static constexpr Endpoint<int, int, int, OptionalText, int> callHelperList{"Helper/getHelperList/",
	                                                                           {{"deck_id", ifNotNegative},
	                                                                            {"quest_id", ifPositive},
	                                                                            {"section_id", ifPositive},
	                                                                            "raidbattle_id",
	                                                                            {"raid_type", ifPositive}}};
	/// The second argument is a row of the helper list, which the server isn't told; only a number below 0 is sent.
	static constexpr Endpoint<int, int, int, OptionalText> callHelperProfile{
	    "Helper/getHelperProfile/",
	    {{"deck_id", ifNotNegative}, {"helper_user_id", ifNegative}, {"quest_id", ifPositive}, "raidbattle_id"}};
	/// Quest, helper, places on the field, deck, rear-guard cards.
	static constexpr Endpoint<int, OptionalText, Array*, int, Array*> callStartQuest{
	    "Quest/startQuest/",
	    {{"helper_id", 2}, {"quest_id", ifNotZero, 1}, {"deck_pos", 3}, {"deck_index", 4}, {"atozonae_list", 5}}};
	/// Result's id, won or not, stars, the endless quest's stage and score, frames, kind of place.
	static constexpr Endpoint<int, int, int, int, int, int, int> callEndQuest{"Quest/endQuest/",
	                                                                          {{"battle_result_id", 1},
	                                                                           {"win_fg", 2},
	                                                                           {"star_num", 3},
	                                                                           {"location_type", ifNotZero, 7},
	                                                                           {"endless_jin", ifNotZero, 4},
	                                                                           {"endless_score", ifNotZero, 5},
	                                                                           {"battle_frame", 6}}};
	static constexpr Endpoint<> callBattleSupportThanks{"Quest/thanks/"};
	static constexpr Endpoint<int> callEndlessReward{"Endless/getRewardList", {"quest_id"}};

	static constexpr Endpoint<> callBuyApRepair{"shop/buyApRepair/"};
	// Has to name the shop item, while callBuyApRepair sends only its path. The id has no
	// condition, so a 0 passed by mistake is sent too.
	static constexpr Endpoint<int> callBuyBpRepair{"shop/buyBpRepair/", {"shop_item_id"}};
	// Spends an item instead of buying from the shop, so the id is a tea_id and not the
	// shop_item_id of callBuyBpRepair. Both are plain int, and the compiler can't tell them apart.
	static constexpr Endpoint<int> callUseItemRepair{"shop/useItemRepair/", {"tea_id"}};

	// --- the guild and its members -----------------------------------------------------------------------------------

	static constexpr Endpoint<> callGuildTop{"Guild/index/"};
	static constexpr Endpoint<OptionalText> callShowGuild{"Guild/showGuild/", {"id"}};
	// The key is "id" as in callShowGuild, but here it names a member and there a guild. The path
	// alone gives it its meaning.
	static constexpr Endpoint<OptionalText> callGuildMemberDetail{"Guild/showMemberProfile/", {"id"}};
	/// Two times of day for battles.
	static void callGuildSetting(const std::string& name, int mood, int firstTime, int secondTime, int recruitType,
	                             const std::string& message, Callback<> onSuccess, Callback<> onError, int tag);
	static constexpr Endpoint<std::string, int> callGuildChangeRole{"Guild/changeRole", {"pc_id", "role"}};
	// Sends the member under "id", where callGuildChangeRole uses "pc_id". Each key belongs to its
	// own path, so they can't be made alike on this side only.
	static constexpr Endpoint<std::string> callGuildRemoveMember{"Guild/removeMember", {"id"}};
	static constexpr Endpoint<> callGuildLeave{"Guild/leave/"};
	static constexpr Endpoint<> callGetLogDetail{"Guild/getLogDetail"};
	static constexpr Endpoint<std::string> callGuildUnionLog{"Guild/unionLog", {"guild_id"}};
	static constexpr Endpoint<> callCreateGuildChat{"Guild/createGuildChat"};

	/// Players ask to join.
	static constexpr Endpoint<std::string> callGuildJoin{"Guild/requestJoin", {"guild_id"}};
	// Sends the same key as callGuildJoin to a path of its own, so a screen has to remember
	// whether the guild came from the recommendations.
	static constexpr Endpoint<std::string> callGuildRecommendedJoin{"Guild/joinRecommendedGuild", {"guild_id"}};
	static constexpr Endpoint<> callGuildListRequest{"Guild/listRequest"};
	static constexpr Endpoint<OptionalText> callGuildSubmitRequest{"Guild/submitRequest", {"pc_id"}};
	static constexpr Endpoint<OptionalText> callGuildRemoveRequest{"Guild/removeRequest", {"pc_id"}};
	static constexpr Endpoint<> callGuildRemoveAllRequest{"Guild/removeAllRequest"};
	/// Guilds ask players.
	static constexpr Endpoint<> callGuildListScout{"Guild/scoutList"};
	// Guild first, then player, as in callGuildRemoveScout. Both are strings, so a swapped pair
	// compiles and sends each id under the other's key.
	static constexpr Endpoint<std::string, std::string> callGuildScout{"Guild/scout", {"guild_id", "pc_id"}};
	// Names the guild alone; callGuildScout and callGuildRemoveScout also need the player.
	static constexpr Endpoint<std::string> callGuildSubmitScout{"Guild/submitRequestScout", {"guild_id"}};
	static constexpr Endpoint<std::string, std::string> callGuildRemoveScout{"Guild/removeRequestScout",
	                                                                         {"guild_id", "pc_id"}};
	static constexpr Endpoint<> callGuildScoutingGuilds{"Guild/scoutingGuilds"};
	static constexpr Endpoint<int> callGuildUserSetting{"Guild/changeUserSetting", {"scout"}};

	/// A flag of 1 asks for guilds that fight at that time of day.
	static void callGuildSearch(int mood, int time0, int time1, int time2, int time3, int time4, Callback<> onSuccess,
	                            Callback<> onError, int tag);
	static constexpr Endpoint<std::string> callGuildNameSearch{"search/guild", {"name"}};
	// The text goes out as search_id, not as the guild_id that the joining calls send. Don't take
	// one for the other because both are strings.
	static constexpr Endpoint<std::string> callGuildSearchId{"search/guildSearchId", {"search_id"}};
	static constexpr Endpoint<> callGuildRecommendedSearch{"Guild/recommendedSearchGuild"};
	/// Players without a guild: those whom the server recommends, or by name.
	static void callGuildRecommendedPlayerSearch(Callback<> onSuccess, Callback<> onError, int tag);
	// Told apart from the overload above by its fourth argument, the name. Without a name, call
	// the shorter one for the server's recommendations.
	static void callGuildRecommendedPlayerSearch(const std::string& name, Callback<> onSuccess, Callback<> onError,
	                                             int tag);

	/// What the player wishes for in a guild, and tells about himself.
	static constexpr Endpoint<> callGetGuildCond{"Player/getGuildCond"};
	// Four int arguments follow one another, so the compiler catches no mix-up: mood, the two
	// times, then isAnd.
	static void callSetGuildCond(int mood, int firstTime, int secondTime, int isAnd, Callback<> onSuccess,
	                             Callback<> onError, int tag);
	static constexpr Endpoint<> callFinishWatchingGuildCond{"Player/finishWatchingGuildCond"};
	static constexpr Endpoint<OptionalText> callSetFreeMessage{"Player/setFreeMessage", {"free_message"}};

	// --- friends, invitations, chat ----------------------------------------------------------------------------------

	static constexpr Endpoint<> callFriendGetFriendList{"friend/getFriendList/"};
	/// Of any player, friend or not.
	static constexpr Endpoint<OptionalText> callfriendProfile{"friend/getFriendProfile/", {"friend_user_id"}};
	static constexpr Endpoint<> callFriendGetRecommend{"friend/getRecommend/"};
	static constexpr Endpoint<OptionalText> callSearchPc{"search/pc/", {"name"}};
	// Looks a player up by code, while callSetInviter sends the code to be recorded. A mistyped
	// code is an ordinary case here, and with noErrorDialog it is up to the caller's onError to
	// tell the player. callCreateUser, which also takes an invite code, has the same option.
	static constexpr Endpoint<OptionalText> callFriendInviteCode{
	    "friend/getFriendProfileByInviteCode/", {"invite_code"}, noErrorDialog};
	static constexpr Endpoint<OptionalText> callFriendAdd{"friend/addFriend/", {"friend_user_id"}};
	static constexpr Endpoint<OptionalText> callFriendDelete{"friend/delFriend/", {"friend_user_id"}};
	static constexpr Endpoint<> callInviteInfo{"invite/index"};
	static constexpr Endpoint<OptionalText> callSetInviter{"invite/setInviteCode", {"invite_code"}};
	static constexpr Endpoint<> callInviteVisitersNum{"Invite/getVisitersNum/"};
	static constexpr Endpoint<OptionalText> callSupport{"chat/cheer", {"pc_id"}};
	static constexpr Endpoint<> callChatTalkChat{"Chat/talkChat"};

	// --- guild war ---------------------------------------------------------------------------------------------------

	/// Its tag is −1.
	static void callUnionBattle(Callback<> onSuccess, Callback<> onError);
	// Deck 0 is left out here, unlike in callSetCurrentDeck: (false, 0, true) sends switch_enemy
	// and mugen_reset only, while (true, 2, false) sends all three keys. Any other number is sent,
	// even one below 0, so −1 doesn't mean "no deck" in this call.
	static constexpr Endpoint<bool, int, bool> callUnionBattleConfirm{
	    "Union/battleConfirm/", {"switch_enemy", {"deck_index", ifNotZero}, "mugen_reset"}, noErrorDialog};
	/// Helper, places on the field, deck, rear-guard cards, kind of attack.
	static constexpr Endpoint<OptionalText, Array*, int, Array*, int> callUnionBattleExec{
	    "Union/battleExec/",
	    {{"helper_id", 1}, {"deck_index", 3}, {"deck_pos", 2}, {"atozonae_list", 4}, {"attack_type", 5}}};
	// No key has a position, so the eight arguments must come exactly in this order. (120, 80, 7,
	// 1, 0, 5000, log, inherit) sends contribution_point 120, guild_contribution_point 80,
	// battle_result_id 7, win_fg 1, first 0 and max_damage 5000, then the two texts. A key put in
	// the middle would shift the arguments after it, and among six int the compiler may not
	// notice.
	static constexpr Endpoint<int, int, int, int, int, int, OptionalText, std::string> callUnionBattleResult{
	    "Union/battleResult/",
	    {"contribution_point", "guild_contribution_point", "battle_result_id", "win_fg", "first", "max_damage",
	     "skill_log", "inherit"}};
	/// Stage 0 is the current one. Side: 0 none, 1 the rear, 2 the front.
	static void callUnionSchedule(int stage, int side, Callback<> onSuccess, Callback<> onError, int tag);
	// For another guild, named by its id. It takes no stage or side; those belong to
	// callUnionSchedule.
	static constexpr Endpoint<std::string> callUnionScheduleOther{"Union/schedule/", {"guild_id"}};
	static constexpr Endpoint<> callUnionRule{"Union/rule/"};
	static constexpr Endpoint<> callUnionRewards{"Union/rewards/"};
	/// The last 20 battles.
	static void callUnionLog(Callback<> onSuccess, Callback<> onError, int tag);
	// Sends no amount, and neither does callUnionRecoverFullBp, so the caller has no say in how
	// many points are restored and has to read the result from the data pool.
	static constexpr Endpoint<> callUnionSupplyBp{"Union/supplyBp/"};
	static constexpr Endpoint<> callUnionRecoverFullBp{"Union/recoverFullBp/"};
	static constexpr Endpoint<> callMugenReset{"Union/mugenReset"};
	static constexpr Endpoint<> callAppeal{"union/appeal/"};

	// --- castle siege ------------------------------------------------------------------------------------------------

	static constexpr Endpoint<> callCreateRaidIndex{"Raid/createRaidIndex"};
	// Whatever the name suggests, the path joins a raid, and one that already has an id. To read
	// about a raid, use callGetRaidDetail, which sends the same key.
	static constexpr Endpoint<std::string> callCreateRaidDetail{"raid/joinRaid", {"raidbattle_id"}};
	static constexpr Endpoint<std::string> callGetRaidDetail{"raid/getRaidDetail", {"raidbattle_id"}};
	/// Raid, helper, first attack or not, places on the field, deck, rear-guard cards.
	static constexpr Endpoint<OptionalText, OptionalText, int, Array*, int, Array*> callStartRaidBoss{
	    "Raid/startRaidBoss",
	    {{"raidbattle_id", 1},
	     {"helper_id", 2},
	     {"first_fg", ifNotZero, 3},
	     {"deck_pos", 4},
	     {"atozonae_list", 6},
	     {"deck_index", 5}}};
	// Uses hideProgress and not hideBoth, so only the progress display is given up. The damage has
	// no condition, and a battle that did none still reports 0.
	static constexpr Endpoint<int, int> callEndRaidBoss{
	    "Raid/endRaidBoss", {"battle_result_id", "damage"}, hideProgress};
	// Gives up the battle, so there is no damage to report, and the result's id is all that is
	// sent.
	static constexpr Endpoint<int> callRetireRaid{"raid/retire", {"battle_result_id"}, hideProgress};
	static constexpr Endpoint<int> callOccerCheckRaidBoss{"Raid/occerCheckRaidBoss", {"battle_result_id"}};
	static constexpr Endpoint<> callRaidReward{"Raid/rewards"};
	// The key is raid_battle_id here and in callRaidSetDisclosureRange, but raidbattle_id in the
	// calls that join, read or start a raid. The spelling goes with the path.
	static constexpr Endpoint<std::string, std::string> callRaidThanks{"Raid/thankBattleMember",
	                                                                   {"raid_battle_id", "raid_log_id"}};
	static constexpr Endpoint<std::string, int> callRaidSetDisclosureRange{"Raid/setDisclosureRange",
	                                                                       {"raid_battle_id", "range"}};

	// --- territory map -----------------------------------------------------------------------------------------------

	static constexpr Endpoint<> callMapIndex{"Map/index"};
	static constexpr Endpoint<std::string> callMapOther{"Map/other", {"guild_id"}};
	/// Area, castle, map; the fourth is not sent; points to use, points used by now.
	static constexpr Endpoint<int, int, int, int, int, int> callMapOccupy{
	    "Map/occupy",
	    {{"area_id", 1}, {"castle_id", 2}, {"map_number", 3}, {"use_map_point", 5}, {"current_used_map_point", 6}}};
	// The points used by now are the fourth argument here but the sixth in callMapOccupy, which
	// also takes the points to use and one number that isn't sent. An argument list copied from
	// there doesn't fit.
	static constexpr Endpoint<int, int, int, int> callMapContributionList{
	    "Map/getContributionList", {"area_id", "castle_id", "map_number", "current_used_map_point"}};
	// The guild comes first, and neither the map's number nor the points used are sent, unlike in
	// callMapContributionList.
	static constexpr Endpoint<std::string, int, int> callMapOtherContributionList{"Map/getOtherContributionList",
	                                                                              {"guild_id", "area_id", "castle_id"}};
	static constexpr Endpoint<> callMapFinishWatching{"Map/finishWatching"};

	// --- card draws --------------------------------------------------------------------------------------------------

	static constexpr Endpoint<> callGachaTop{"Gacha/index", hideBoth};
	static constexpr Endpoint<> callGachaInfo{"Gacha/getGachaInfo"};
	// 15 sends gacha_id 15, while 0 or below sends the bare path. The other rows with this key and
	// condition treat the id alike.
	static constexpr Endpoint<int> callGachaData{"Gacha/getGachaData", {{"gacha_id", ifPositive}}};
	// (15, 10) sends both keys; with (15, 0) gacha_num is missing from the request. There is no
	// error dialog, so a draw that fails has to be explained by the caller's onError.
	static constexpr Endpoint<int, int> callplayGacha{
	    "Gacha/playGacha", {{"gacha_id", ifPositive}, {"gacha_num", ifPositive}}, noErrorDialog};
	static constexpr Endpoint<int> callstatsRarity{"Gacha/statsRarity", {{"gacha_id", ifPositive}}};
	static constexpr Endpoint<int> callGachaCatalogList{"Gacha/catalogList", {{"gacha_id", ifPositive}}};
	static constexpr Endpoint<int> callGachaChangeSheet{"Gacha/changeSheet", {{"gacha_id", ifPositive}}};
	static constexpr Endpoint<> callRalityList{"Gacha/createRarityGachaList"};
	// Names the report of a draw, not the gacha: a gacha_id passed here compiles but means
	// something else.
	static constexpr Endpoint<int, OptionalText> callBlessing{"Gacha/blessing",
	                                                          {{"gacha_report_id", ifPositive}, "message"}};

	// Box draws have a path and an id of their own. A box_gacha_id is not a gacha_id, though both
	// are int.
	static constexpr Endpoint<int> callBoxGachaInfo{"boxGacha/getInfo", {{"box_gacha_id", ifPositive}}};
	/// The item counts only when draws are paid with items.
	static void callBoxGachaPlay(int gacha, int draws, int boxType, int itemDraws, int item, Callback<> onSuccess,
	                             Callback<> onError, int tag);
	static constexpr Endpoint<int> callBoxGachaResetBox{"boxGacha/resetBox", {{"box_gacha_id", ifPositive}}};
	// Each number narrows the list only when it is above 0: (4, 1, 0, 0) sends box_gacha_id 4 and
	// box_type 1 and leaves out play_type and item_index.
	static constexpr Endpoint<int, int, int, int> callBoxGachaCatalogList{"boxGacha/catalogList",
	                                                                      {{"box_gacha_id", ifPositive},
	                                                                       {"box_type", ifPositive},
	                                                                       {"play_type", ifPositive},
	                                                                       {"item_index", ifPositive}}};
	static constexpr Endpoint<int, int> callBoxGachaSelectBox{"boxGacha/selectBox",
	                                                          {{"box_gacha_id", ifPositive}, {"box_type", ifPositive}}};
	/// The cards for a box of the player's own, by category.
	static void callBoxGachaSelectCard(int gacha, int boxType, const Dictionary* cards, Callback<> onSuccess,
	                                   Callback<> onError, int tag);

	// --- exchanges, presents, items ----------------------------------------------------------------------------------

	static constexpr Endpoint<> callExchangeMedalShopList{"exchange/getExchangeMedalShopList"};
	// The path has to match the server's letter for letter, "Exchage" included, as in
	// callExchageMileList. Changing the spelling here alone would ask for another path.
	static constexpr Endpoint<int> callExchangePrizeList{"exchange/getExchageMedalList", {{"shop_id", ifPositive}}};
	static constexpr Endpoint<int> callDoExchangePrize{
	    "exchange/doExchangeMedal", {{"exchange_medal_id", ifPositive}}, noErrorDialog};
	static constexpr Endpoint<> callExchangeMileIndex{"ExchangeMile/index"};
	static constexpr Endpoint<int> callExchageMileList{"ExchangeMile/getExchageMileList", {"mile_shop_id"}};
	// As in callDoExchangePrize, a failure shows no dialog and is left to onError. The id has no
	// condition here, so 0 is sent, where the medal exchange would leave it out.
	static constexpr Endpoint<int> callDoExchangeMile{
	    "ExchangeMile/doExchangeMile", {"exchange_mile_id"}, noErrorDialog};

	static constexpr Endpoint<> callPresentList{"Present/getPresentList/"};
	static constexpr Endpoint<OptionalText> callPresentGet{"Present/getPresent/", {"present_id"}};
	// The path says "all", but the caller's list decides which presents are meant. For a single
	// one, callPresentGet takes its id as text.
	static constexpr Endpoint<Array*> callPresentGetMulti{"Present/getAllPresent/", {"present_id_list"}};
	static constexpr Endpoint<> callPresentGetLog{"Present/getPresentLog/"};
	// Asks about the other player only. The card is named later, in callPlayerPresent.
	static constexpr Endpoint<std::string> callCanPlayerPresent{"Present/canPlayerPresent", {"pc_id"}};
	static constexpr Endpoint<std::string, int> callPlayerPresent{"Present/createPlayerPresent",
	                                                              {"pc_id", "card_index"}};
	static constexpr Endpoint<> callCreateItemList{"ItemList/createItemList"};
	static constexpr Endpoint<> callLoginBonusInfo{"LoginBonus/index"};

	// --- rankings ----------------------------------------------------------------------------------------------------
	// `list` names whose ranking, `position` where it begins, `type` its kind.

	/// Group and class: −1 the player's own, −2 all.
	static void callUnionRankingPlayer(Callback<> onSuccess, Callback<> onError, int tag, const std::string& type,
	                                   int leagueType, const OptionalText& position, int page, const OptionalText& list,
	                                   int group, int rankingClass);
	// Has the same argument list as callUnionRankingPlayer, so a screen with both rankings can
	// choose between them through one function pointer. Keep the two alike.
	static void callUnionRankingGuild(Callback<> onSuccess, Callback<> onError, int tag, const std::string& type,
	                                  int leagueType, const OptionalText& position, int page, const OptionalText& list,
	                                  int group, int rankingClass);
	// The type comes after the tag, at the very end, while in the two union rankings it follows
	// the tag directly and further arguments come after it.
	static void callPlayerRaidRanking(const OptionalText& list, const OptionalText& position, Callback<> onSuccess,
	                                  Callback<> onError, int tag, const std::string& type);
	// The list goes out under the key "target". There is no type to give, unlike in
	// callPlayerRaidRanking.
	static constexpr Endpoint<OptionalText, OptionalText> callGuildRaidRanking{"ranking/getGuildRaidRanking/",
	                                                                           {"target", "position"}};
	static constexpr Endpoint<OptionalText> callLevelRanking{"ranking/getLevelRanking/", {"position"}};
	static constexpr Endpoint<OptionalText> callZukanRanking{"ranking/getCardCollectionRanking/", {"position"}};
	static constexpr Endpoint<OptionalText> callDeckPowerRanking{"ranking/getDeckPowerRanking/", {"position"}};
	/// Quest 0 is sent as an empty text.
	static void callEndlessQuestRanking(int quest, const OptionalText& position, Callback<> onSuccess,
	                                    Callback<> onError, int tag);
	// The event stands before the tag, as in the two calls below, and both are int: (list,
	// position, onSuccess, onError, 12, -1) means event 12 with tag −1.
	static void callEventRankingPlayer(const OptionalText& list, const OptionalText& position, Callback<> onSuccess,
	                                   Callback<> onError, int event, int tag);
	static void callEventRankingGuild(const OptionalText& list, const OptionalText& position, Callback<> onSuccess,
	                                  Callback<> onError, int event, int tag);
	static void callEventQuestRankingRewards(Callback<> onSuccess, Callback<> onError, int event, int tag);

	// --- missions, votes, special pages ------------------------------------------------------------------------------

	static constexpr Endpoint<> callAchievement{"Achievement/index"};
	static constexpr Endpoint<int> callAchievementReceiveReward{"Achievement/receiveReward", {"achievement_id"}};
	static constexpr Endpoint<> callElectionIndex{"Election/index"};
	static constexpr Endpoint<int> callGetCandidateList{"Election/getCandidateList", {"id"}};
	static constexpr Endpoint<int> callGetEventMiddleResult{"Election/getEventMiddleResult", {"id"}};
	static constexpr Endpoint<int> callGetEventFinalResult{"Election/getEventResult", {"id"}};
	// Election, card, number of votes: (3, 1001, 5) gives five votes to card 1001 in election 3.
	// The card is named by card_id, not by an index in the player's list as in the deck calls.
	static constexpr Endpoint<int, int, int> callElectionVote{"Election/vote", {"id", "card_id", "num"}};
	static constexpr Endpoint<int> callGetSpPage{"SpPage/index", {"page_id"}};
	static constexpr Endpoint<int, int> callOutputSerial{"SpPage/exportSerial", {"page_id", "serial_id"}};
	// Has the same path and keys as callOutputSerial, so equal arguments make equal requests.
	// Whatever sets the two apart has to be done by the caller with the reply.
	static constexpr Endpoint<int, int> callOutputURL{"SpPage/exportSerial", {"page_id", "serial_id"}};

	// --- for developers ----------------------------------------------------------------------------------------------

	static void callDummyGetCastle(Callback<> onSuccess, Callback<> onError);
	static void callDummyRenewCastle(Callback<> onSuccess, Callback<> onError);
	// Like the two calls above it has no tag parameter, so the caller can't choose one to tell
	// replies apart by.
	static void callDummyDamageCastle(int damage, Callback<> onSuccess, Callback<> onError);
	/// The id of this device, made when first asked for and kept in the settings.
	static std::string getDeviceUUID();
	static void callDummyDatapool(Callback<> onSuccess, Callback<> onError, int tag);
	// The positions swap the first two: ("7", "9", deck, places) sends helper_id "9", then
	// enemy_id "7". Both are OptionalText, so the compiler doesn't help. The deck is an Array
	// here, not a deck's number as in callUnionBattleExec.
	static constexpr Endpoint<OptionalText, OptionalText, Array*, Array*> callUnionBattleExecDummy{
	    "Quest/testStartUnionBattle/", {{"helper_id", 2}, {"enemy_id", 1}, {"deck_index", 3}, {"deck_pos", 4}}};
	static void callLoadingTest(int variant, Callback<> onSuccess, Callback<> onError, int tag);
	/// Does nothing.
	static void callDummyAPI(int, Callback<> onSuccess, Callback<> onError);

	/// Answers with a canned reply, then opens a page of the hub. This and its two callbacks are defined among the
	/// screens.
	static void callDummyAndSetPage(int reply, FooterSceneMainLayerBase* page, int pageId, Dictionary* parameters);
	// Not static, because it needs the object that callDummyAndSetPage set up: the page, its id
	// and its parameters are kept in the fields below until the reply comes.
	void dummyHttpSuccess();
	// Ends the wait as well. The object holds itself through alive_, so this path has to let go
	// just as the success path does, or the object would never be freed.
	void dummyHttpError();

private:
	// Private, so that no code outside makes an instance. The calls are static, and only
	// callDummyAndSetPage has a use for an object.
	QVAPIHelper() = default;

	/// Holds the object until one of the two callbacks has run.
	Ref<QVAPIHelper> alive_;
	// Weak, so that waiting for the reply doesn't keep a closed screen alive. The page may be gone
	// when the callback runs, which has to be checked first. It is held as a plain Object and must
	// be cast back to FooterSceneMainLayerBase before use.
	Weak<Object> page_;
	int pageId_ = 0;
	// Held by a Ref because the caller may have let go of the dictionary long before the reply
	// arrives.
	Ref<Dictionary> pageParameters_;
};
