/*
 * Turns each call of the game into a post to one path of the server. An Endpoint binds a path to
 * its parameter names and types, and is then called with the values in the same order, followed by
 * the callbacks and the tag. Requests without parameters, or with keys that aren't fixed, go to
 * EndpointRow::post directly. Results come back only through the callbacks. Nothing is kept here
 * between calls except the device id, which lies in the settings.
 */
#include "net/QVAPIHelper.h"

#include "device/Options.h"
#include "engine/storage/Settings.h"
#include "net/DeviceAccess.h"
#include "net/KamoronExt.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"

namespace {

// Turns "" into none, so that a value the device doesn't know isn't passed on as a given text.
OptionalText unlessEmpty(std::string text)
{
	return text.empty() ? std::nullopt : OptionalText(std::move(text));
}

/// Two numbers as one text, the way the server keeps times of day.
std::string joinTimes(int first, int second)
{
	// 9 and 21 give "9,21". The numbers are neither padded, sorted nor checked.
	return format("%d,%d", first, second);
}

/// A group or class of the guild war's rankings.
Ref<Object> toGroup(int group)
{
	// These two numbers are reserved: -1 gives the text "self" and -2 gives "all". Any other, such
	// as 5 or -3, goes on as a number, which is why the result is a plain Object.
	constexpr int own = -1, all = -2;
	if (group == own || group == all)
		return Text::create(group == own ? "self" : "all");
	return Integer::create(group);
}

} // namespace

// --- the way in, settings --------------------------------------------------------------------------------------------

void QVAPIHelper::callLogin(Callback<> onSuccess, Callback<> onError, int tag)
{
	using KamoronExt::DeviceAccess;
	// Names and values are matched by position alone. All four have the same type, so the compiler
	// wouldn't notice two that are swapped; keep the call below in this order.
	constexpr Endpoint<OptionalText, OptionalText, OptionalText, OptionalText> login{
	    "top/login", {"device_token", "device_name", "os_version", "scheme_param"}};
	// One after the other: C++ doesn't say in which order arguments are worked out.
	const OptionalText token = unlessEmpty(DeviceAccess::getRegistrationGCMID());
	const OptionalText device = unlessEmpty(DeviceAccess::getDeviceName());
	const OptionalText system = unlessEmpty(DeviceAccess::getOSVersionString());
	const OptionalText query = unlessEmpty(DeviceAccess::getURLSchemeOpenQuery());
	login(token, device, system, query, onSuccess, onError, tag);
}

void QVAPIHelper::callDirectIndex(Callback<> onSuccess, Callback<> onError, int tag)
{
	// std::nullopt fits only the overload that takes a player, so this doesn't call itself.
	callDirectIndex(std::nullopt, onSuccess, onError, tag);
}

void QVAPIHelper::callDirectIndex(const OptionalText& player, Callback<> onSuccess, Callback<> onError, int tag)
{
	constexpr Endpoint<OptionalText> directIndex{"direct/index", {"pc_id"}};
	directIndex(player, onSuccess, onError, tag);
}

// --- cards and decks -------------------------------------------------------------------------------------------------

void QVAPIHelper::callSetDeck(int deck, Array* cards, Array* places, int deckType, Callback<> onSuccess,
                              Callback<> onError, int tag)
{
	// The deck type comes second here but fourth in the method. Both leading values are int, so a
	// swap would compile.
	constexpr Endpoint<int, int, Array*, Array*> setDeck{
	    "Card/setDeck/", {"deck_index", "deck_type", "index_list", "deck_pos_index_list"}};
	// If either list is null, the request still goes out, to the same path but without any
	// parameters, not even the deck's index.
	if (cards && places)
		setDeck(deck, deckType, cards, places, onSuccess, onError, tag);
	else
		EndpointRow::post(setDeck.getPath(), nullptr, onSuccess, onError, nullptr, tag);
}

void QVAPIHelper::callSetDeckName(int deck, const OptionalText& name, int deckType, Callback<> onSuccess,
                                  Callback<> onError, int tag)
{
	constexpr Endpoint<int, int, std::string> setDeckName{"Card/setDeckName/",
	                                                      {"deck_index", "deck_type", "deck_name"}};
	// None and "" differ: none posts without parameters, while an empty name is sent as a name
	// along with the deck.
	if (name)
		setDeckName(deck, deckType, *name, onSuccess, onError, tag);
	else
		EndpointRow::post(setDeckName.getPath(), nullptr, onSuccess, onError, nullptr, tag);
}

void QVAPIHelper::callBuyCardLimit(Callback<> onSuccess, Callback<> onError, int tag, const Dictionary* options)
{
	// The second argument of post holds the parameters and the fifth the options; here only the
	// options are passed on, and they may be null.
	EndpointRow::post("Card/buyCardLimit/", nullptr, onSuccess, onError, options, tag);
}

void QVAPIHelper::callBuyDeckLimit(Callback<> onSuccess, Callback<> onError, int tag, const Dictionary* options)
{
	EndpointRow::post("Card/buyDeckLimit/", nullptr, onSuccess, onError, options, tag);
}

void QVAPIHelper::callGetCardPackInfo(Callback<> onSuccess, Callback<> onError, int pack, int tag)
{
	constexpr Endpoint<int> cardPackInfo{"Card/getCardPackInfo", {"pack_id"}};
	cardPackInfo(pack, onSuccess, onError, tag);
}

// --- guild -----------------------------------------------------------------------------------------------------------

void QVAPIHelper::callGuildSetting(const std::string& name, int mood, int firstTime, int secondTime, int recruitType,
                                   const std::string& message, Callback<> onSuccess, Callback<> onError, int tag)
{
	// The order differs from the method's: the message follows the name, and the recruit type
	// comes before the times. Each pair has one type, so only care keeps them right. The two times
	// travel as one text.
	constexpr Endpoint<std::string, std::string, int, int, std::string> changeSetting{
	    "Guild/changeSetting", {"name", "message", "wish_mood", "recruit_type", "battle_join_timezone"}};
	changeSetting(name, message, mood, recruitType, joinTimes(firstTime, secondTime), onSuccess, onError, tag);
}

void QVAPIHelper::callSetGuildCond(int mood, int firstTime, int secondTime, int isAnd, Callback<> onSuccess,
                                   Callback<> onError, int tag)
{
	constexpr Endpoint<int, std::string, int> setGuildCond{"Player/setGuildCond",
	                                                       {"wish_mood", "battle_join_timezone", "is_and"}};
	// The times take the same form as in callGuildSetting, so a change to joinTimes reaches both
	// requests. isAnd stays a number and isn't turned into a bool.
	setGuildCond(mood, joinTimes(firstTime, secondTime), isAnd, onSuccess, onError, tag);
}

void QVAPIHelper::callGuildSearch(int mood, int time0, int time1, int time2, int time3, int time4, Callback<> onSuccess,
                                  Callback<> onError, int tag)
{
	constexpr Endpoint<int, bool, bool, bool, bool, bool> search{
	    "Guild/search", {"wish_mood", "search_tz0", "search_tz1", "search_tz2", "search_tz3", "search_tz4"}};
	// Only exactly 1 switches a time of day on: 1, 0, 2 become true, false, false.
	search(mood, time0 == 1, time1 == 1, time2 == 1, time3 == 1, time4 == 1, onSuccess, onError, tag);
}

void QVAPIHelper::callGuildRecommendedPlayerSearch(Callback<> onSuccess, Callback<> onError, int tag)
{
	EndpointRow::post("Guild/recommendedSearchPlayer", nullptr, onSuccess, onError, nullptr, tag);
}

void QVAPIHelper::callGuildRecommendedPlayerSearch(const std::string& name, Callback<> onSuccess, Callback<> onError,
                                                   int tag)
{
	// The overload with a name has a path of its own; the one without isn't the same request with
	// the name left out.
	constexpr Endpoint<std::string> searchPlayerName{"Guild/recommendedSearchPlayerName", {"name"}};
	searchPlayerName(name, onSuccess, onError, tag);
}

// --- guild war -------------------------------------------------------------------------------------------------------

void QVAPIHelper::callUnionBattle(Callback<> onSuccess, Callback<> onError)
{
	// The method takes no tag, so -1 is given in its place, as in the developers' calls further
	// down.
	EndpointRow::post("Union/battle/", nullptr, onSuccess, onError, nullptr, -1);
}

void QVAPIHelper::callUnionSchedule(int stage, int side, Callback<> onSuccess, Callback<> onError, int tag)
{
	constexpr Endpoint<int, std::optional<int>> schedule{"Union/schedule/",
	                                                     {{"battle_stage", ifNotZero}, "vanguard_flag"}};
	// The side is shifted by one to make room for "not given": 0 becomes none, 1 becomes 0 and 2
	// becomes 1. An optional is needed because 0 is a real value of the flag, so the ifNotZero
	// rule used for the stage wouldn't do.
	schedule(stage, side != 0 ? std::optional(side - 1) : std::nullopt, onSuccess, onError, tag);
}

void QVAPIHelper::callUnionLog(Callback<> onSuccess, Callback<> onError, int tag)
{
	constexpr Endpoint<int> unionLog{"Union/log/", {"log_count"}};
	// The number of entries asked for is fixed here; callers can't choose it.
	constexpr int battles = 20;
	unionLog(battles, onSuccess, onError, tag);
}

// --- card draws ------------------------------------------------------------------------------------------------------

void QVAPIHelper::callBoxGachaPlay(int gacha, int draws, int boxType, int itemDraws, int item, Callback<> onSuccess,
                                   Callback<> onError, int tag)
{
	// The rules differ on purpose: ids and counts start at 1, so they use ifPositive, but an index
	// of 0 names the first item and needs ifNotNegative.
	constexpr Endpoint<int, int, int, int, std::optional<int>> playBoxGacha{"boxGacha/playBoxGacha",
	                                                                        {{"box_gacha_id", ifPositive},
	                                                                         {"gacha_num", ifPositive},
	                                                                         {"box_type", ifPositive},
	                                                                         {"item_gacha_num", ifPositive},
	                                                                         {"item_index", ifNotNegative}},
	                                                                        noErrorDialog};
	// The item counts only together with item draws. With itemDraws 0 and item 0 the index is
	// none; with itemDraws 3 and item 0 it is 0. Without this test, a draw of cards alone would
	// name the first item.
	playBoxGacha(gacha, draws, boxType, itemDraws, itemDraws > 0 ? std::optional(item) : std::nullopt, onSuccess,
	             onError, tag);
}

void QVAPIHelper::callBoxGachaSelectCard(int gacha, int boxType, const Dictionary* cards, Callback<> onSuccess,
                                         Callback<> onError, int tag)
{
	// The copy keeps the caller's dictionary as it was, since two keys are added below. The keys
	// for the cards come from the caller, so a fixed Endpoint can't list them.
	const Ref<Dictionary> parameters = cards ? AppUtil::deepCopy(cards) : Dictionary::create();
	// An id of 0 or less is left out instead of sent; the same holds for the box type.
	if (gacha > 0)
		parameters->set("box_gacha_id", gacha);
	if (boxType > 0)
		parameters->set("box_type", boxType);
	EndpointRow::post("boxGacha/selectCard", parameters, onSuccess, onError, nullptr, tag);
}

// --- rankings --------------------------------------------------------------------------------------------------------

namespace {

using UnionRanking = Endpoint<OptionalText, std::string, OptionalText, int, int, Object*, Object*>;
// Shared by the player and guild rankings, so both treat page 0 alike.
constexpr EndpointKey pageNumber{"page_number", SendNumber::ifNotZero};
// Group and class are Object* because toGroup may give a text or a number. The guild's table below
// has the same names in the same order; a new parameter has to be added to the alias and to both.
constexpr UnionRanking rankingPlayer{"Union/rankingPlayer/",
                                     {"target", "type", "position", "league_type", pageNumber, "group", "class"}};
constexpr UnionRanking rankingGuild{"Union/rankingGuild/",
                                    {"target", "type", "position", "league_type", pageNumber, "group", "class"}};

using EventRanking = Endpoint<OptionalText, OptionalText, int>;
// Used by three requests: the two event rankings here and the rewards in
// callEventQuestRankingRewards.
constexpr EndpointKey eventId{"event_id", SendNumber::ifNotZero};
constexpr EventRanking playerEventRanking{"ranking/getPlayerEventRanking/", {"target", "position", eventId}};
constexpr EventRanking guildEventRanking{"ranking/getGuildEventRanking/", {"target", "position", eventId}};

} // namespace

void QVAPIHelper::callUnionRankingPlayer(Callback<> onSuccess, Callback<> onError, int tag, const std::string& type,
                                         int leagueType, const OptionalText& position, int page,
                                         const OptionalText& list, int group, int rankingClass)
{
	// The list goes first, as "target", though the method takes it after the page. The objects
	// made by toGroup live until the end of this statement, so their pointers hold during the
	// call.
	rankingPlayer(list, type, position, leagueType, page, toGroup(group), toGroup(rankingClass), onSuccess, onError,
	              tag);
}

void QVAPIHelper::callUnionRankingGuild(Callback<> onSuccess, Callback<> onError, int tag, const std::string& type,
                                        int leagueType, const OptionalText& position, int page,
                                        const OptionalText& list, int group, int rankingClass)
{
	rankingGuild(list, type, position, leagueType, page, toGroup(group), toGroup(rankingClass), onSuccess, onError,
	             tag);
}

void QVAPIHelper::callPlayerRaidRanking(const OptionalText& list, const OptionalText& position, Callback<> onSuccess,
                                        Callback<> onError, int tag, const std::string& type)
{
	constexpr Endpoint<OptionalText, OptionalText, std::string> playerRaidRanking{"ranking/getPlayerRaidRanking/",
	                                                                              {"target", "position", "type"}};
	playerRaidRanking(list, position, type, onSuccess, onError, tag);
}

void QVAPIHelper::callEndlessQuestRanking(int quest, const OptionalText& position, Callback<> onSuccess,
                                          Callback<> onError, int tag)
{
	constexpr Endpoint<std::string, OptionalText> endlessQuestRanking{"ranking/getEndlessQuestRanking/",
	                                                                  {"quest_id", "position"}};
	// This id is sent as text, unlike the other numbers: 12 becomes "12", and 0 or less becomes
	// "", so the value is given in either case.
	endlessQuestRanking(quest > 0 ? std::to_string(quest) : "", position, onSuccess, onError, tag);
}

void QVAPIHelper::callEventRankingPlayer(const OptionalText& list, const OptionalText& position, Callback<> onSuccess,
                                         Callback<> onError, int event, int tag)
{
	// The event stands behind the callbacks in the method but is the third value of the request.
	// An event of 0 falls under the ifNotZero rule of its key.
	playerEventRanking(list, position, event, onSuccess, onError, tag);
}

void QVAPIHelper::callEventRankingGuild(const OptionalText& list, const OptionalText& position, Callback<> onSuccess,
                                        Callback<> onError, int event, int tag)
{
	guildEventRanking(list, position, event, onSuccess, onError, tag);
}

void QVAPIHelper::callEventQuestRankingRewards(Callback<> onSuccess, Callback<> onError, int event, int tag)
{
	constexpr Endpoint<int> rewards{"EventReward/rewards/", {eventId}};
	rewards(event, onSuccess, onError, tag);
}

// --- for developers --------------------------------------------------------------------------------------------------

void QVAPIHelper::callDummyGetCastle(Callback<> onSuccess, Callback<> onError)
{
	EndpointRow::post("dummy/getCastleData/", nullptr, onSuccess, onError, nullptr, -1);
}

void QVAPIHelper::callDummyRenewCastle(Callback<> onSuccess, Callback<> onError)
{
	EndpointRow::post("dummy/renewCastle/", nullptr, onSuccess, onError, nullptr, -1);
}

void QVAPIHelper::callDummyDamageCastle(int damage, Callback<> onSuccess, Callback<> onError)
{
	constexpr Endpoint<int, std::string> damageCastle{"dummy/damageCastle/", {"damage", "uuid"}};
	// Sends the id from getDeviceUUID, which stays the same from call to call, and not the account
	// key.
	damageCastle(damage, getDeviceUUID(), onSuccess, onError, -1);
}

std::string QVAPIHelper::getDeviceUUID()
{
	std::string id = settings::getText("UUID");
	// Only the first call makes an id. getUUID gives a fresh one each time and stores nothing, so
	// without saving it here every call would look like another device. It lies in the settings,
	// apart from the account key that writeUUID hands to the phone's side.
	if (id.empty()) {
		id = getUUID();
		settings::setText("UUID", id);
		// Written out at once, so the new id isn't lost if the program ends before the settings
		// are next saved.
		settings::flush();
	}
	return id;
}

void QVAPIHelper::callDummyDatapool(Callback<> onSuccess, Callback<> onError, int tag)
{
	// Goes to an address of its own from the options, so it uses the connection directly instead
	// of EndpointRow::post. The debug name in the path is left without a value.
	ZKNetConnection::getInstance().call(device::options::dataPoolAddress.get(),
	                                    "protocol/dataPool/all?debug_name=", nullptr, onSuccess, onError, nullptr, tag);
}

void QVAPIHelper::callLoadingTest(int variant, Callback<> onSuccess, Callback<> onError, int tag)
{
	constexpr Endpoint<> tests[] = {
	    {"test/loading", hideBoth}, {"test/loading2", hideBoth}, {"test/loading3", hideBoth}};
	// Keeps the index within the table: 1 and 2 pick their own entry, and everything else, such as
	// 0, 7 or -1, picks the first. A fourth test needs a change to this condition too.
	tests[variant == 1 || variant == 2 ? variant : 0](onSuccess, onError, tag);
}

// Neither callback is ever called, so a caller mustn't wait for one.
void QVAPIHelper::callDummyAPI(int, Callback<>, Callback<>) {}
