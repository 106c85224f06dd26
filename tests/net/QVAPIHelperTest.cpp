/*
 * Checks what each API call sends: its path, its parameters and their order, and the options that
 * go with it. The fixture makes a call, waits for it to end and reduces the one request it caused
 * to the part that belongs to that call. A large table compares these texts as a whole, so a key
 * that moves, is missing or is added fails the test. Further tests look at the busy sign and the
 * error dialog, at what the login tells about the device, and at the device's lasting id.
 */
#include "Road.h"

#include "net/QVAPIHelper.h"

namespace {

class QVAPIHelperTest : public RoadTest {
protected:
	/// What a call sends: the path, and its own parameters without those that all calls have.
	std::string send(const std::function<void()>& call)
	{
		call();
		wait();
		const std::vector<std::string> requests = takeRequests();
		// Another number of requests comes back as text, such as "0 requests", so the comparison
		// in the test fails and shows it.
		if (requests.size() != 1)
			return std::to_string(requests.size()) + " requests";
		std::string request = requests[0].substr(std::string("/game/").size());
		// The parameters that all calls have start with this key, and everything from there on is
		// cut. A request without it would make resize throw.
		request.resize(request.find("_appver="));
		// What is left may end in the separator: "top/checkInfo " loses its space and
		// "tutorial_id=204&" its ampersand. Separators in the middle stay and are part of what is
		// checked.
		while (request.ends_with('&') || request.ends_with(' '))
			request.pop_back();
		return request;
	}
};

} // namespace

TEST_F(QVAPIHelperTest, KeysComeInTheServersOrderAndOnlyWhenTheyCount)
{
	using Q = QVAPIHelper;
	// No value and an empty text differ: callCreateSession leaves uuid out for the first and sends
	// "uuid=" for the second. In callSetDeckName a missing name drops all parameters, and the path
	// is still asked for.
	const auto none = std::nullopt;
	// Numbers and texts are mixed on purpose: both are sent as plain values, each under the
	// repeated key, as in index_list[]=7&index_list[]=8. A null list makes callSetDeck send its
	// path alone.
	const Ref<Array> cards = Array::create({Integer::create(7), Text::create("8"), Integer::create(9)});
	// An empty list adds no key. In callUnionBattleExec its separator remains, hence the two
	// ampersands before attack_type.
	const Ref<Array> empty = Array::create();
	const Ref<Dictionary> chosen = Dictionary::create();
	// The call has a box_type of its own, 3, which has to win over this one in the request.
	chosen->set("box_type", "replaced");
	chosen->set("sr", cards);

	// Whether zero is sent depends on the call. Deck 0 is a real deck and goes out, while -1
	// leaves it out; gacha 0 and a search_tz of 0 are left out. In callUnionSchedule the flag is
	// shifted by one: 0 sends nothing, 1 sends vanguard_flag=0 and 2 sends vanguard_flag=1. In
	// callUnionRankingPlayer -1 becomes "self" and -2 becomes "all", while callUnionRankingGuild
	// sends 3 and 0 as they are.
	const struct {
		// Some values count just together with another. The endless values of callEndQuest go out
		// with location type 7 but not with 0, and item_index goes out when item_gacha_num does,
		// even as 0. The 99 given to callMapOccupy is never sent.
		std::string wanted;
		// An ampersand in a player's text becomes its full-width form, so "1&name=2" can't start a
		// second parameter. The other signs, such as = % + and #, arrive as they were typed.
		std::function<void()> call;
	} cases[] = {
	    {"top/checkInfo", [&] { Q::callCheckInfo(success, error, 0); }},
	    {"login/createUser key1=k&name=n&invite_code=", [&] { Q::callCreateUser("k", "n", "", success, error, 0); }},
	    {"login/createSession", [&] { Q::callCreateSession(none, success, error, 0); }},
	    {"login/createSession uuid=", [&] { Q::callCreateSession("", success, error, 0); }},
	    {"tutorial/progress tutorial_id=204", [&] { Q::callTutorialProgress(204, success, error, 0); }},
	    {"tutorial/progress tutorial_id=204", [&] { Q::callTutorialProgressWithAreaID(204, 0, success, error, 0); }},
	    {"tutorial/progress", [&] { Q::callTutorialProgressCurrent(success, error, 0); }},
	    {"option/setOptions can_dorvel_notification=1&can_catle_notification=0&can_scout_notification=1"
	     "&can_guild_notification=1&can_member_notification=0",
	     [&] { Q::callSaveOption(1, 0, 0, 0, 1, 1, 0, success, error, 0); }},
	    {"direct/index", [&] { Q::callDirectIndex(success, error, 0); }},
	    {"direct/index pc_id=9", [&] { Q::callDirectIndex("9", success, error, 0); }},

	    {"Card/setDeck/ deck_index=1&deck_type=2&index_list[]=7&index_list[]=8&index_list[]=9"
	     "&deck_pos_index_list[]=7&deck_pos_index_list[]=8&deck_pos_index_list[]=9",
	     [&] { Q::callSetDeck(1, cards, cards, 2, success, error, 0); }},
	    {"Card/setDeck/", [&] { Q::callSetDeck(1, cards, nullptr, 2, success, error, 0); }},
	    {"Card/setDeckName/ deck_index=1&deck_type=2&deck_name=n",
	     [&] { Q::callSetDeckName(1, "n", 2, success, error, 0); }},
	    {"Card/setDeckName/", [&] { Q::callSetDeckName(1, none, 2, success, error, 0); }},
	    {"Card/setCurrentDeck/ deck_index=0", [&] { Q::callSetCurrentDeck(0, success, error, 0); }},
	    {"Card/setCurrentDeck/", [&] { Q::callSetCurrentDeck(-1, success, error, 0); }},
	    {"Card/delCard/ card_list[]=7&card_list[]=8&card_list[]=9", [&] { Q::callDelCard(cards, success, error, 0); }},
	    {"Card/mixCardPassivePlan/ base_index=3", [&] { Q::callMixCardPassivePlan(3, empty, success, error, 0); }},

	    {"Helper/getHelperList/ deck_id=0", [&] { Q::callHelperList(0, 0, 0, none, 0, success, error, 0); }},
	    {"Helper/getHelperList/", [&] { Q::callHelperList(-1, 0, 0, none, 0, success, error, 0); }},
	    {"Helper/getHelperProfile/ deck_id=0", [&] { Q::callHelperProfile(0, 2, 0, none, success, error, 0); }},
	    {"Quest/startQuest/ helper_id=h&quest_id=5&deck_pos[]=7&deck_pos[]=8&deck_pos[]=9&deck_index=1",
	     [&] { Q::callStartQuest(5, "h", cards, 1, nullptr, success, error, 0); }},
	    {"Quest/endQuest/ battle_result_id=1&win_fg=2&star_num=3&battle_frame=6",
	     [&] { Q::callEndQuest(1, 2, 3, 0, 0, 6, 0, success, error, 0); }},
	    {"Quest/endQuest/ battle_result_id=1&win_fg=2&star_num=3&location_type=7&endless_jin=4&endless_score=5"
	     "&battle_frame=6",
	     [&] { Q::callEndQuest(1, 2, 3, 4, 5, 6, 7, success, error, 0); }},

	    {"Guild/changeSetting name=n&message=m&wish_mood=1&recruit_type=4&battle_join_timezone=2,5",
	     [&] { Q::callGuildSetting("n", 1, 2, 5, 4, "m", success, error, 0); }},
	    {"Player/setFreeMessage free_message=1＆name=2", // nothing that a player types ends his text
	     [&] { Q::callSetFreeMessage("1&name=2", success, error, 0); }},
	    {"search/guild name=風＆月=%26+#\n", [&] { Q::callGuildNameSearch("風&月=%26+#\n", success, error, 0); }},
	    {"Guild/search wish_mood=3&search_tz0=1&search_tz2=1",
	     [&] { Q::callGuildSearch(3, 1, 0, 1, 2, 0, success, error, 0); }},
	    {"Guild/recommendedSearchPlayer", [&] { Q::callGuildRecommendedPlayerSearch(success, error, 0); }},
	    {"Guild/recommendedSearchPlayerName name=n",
	     [&] { Q::callGuildRecommendedPlayerSearch("n", success, error, 0); }},
	    {"Player/setGuildCond wish_mood=1&battle_join_timezone=2,4&is_and=1",
	     [&] { Q::callSetGuildCond(1, 2, 4, 1, success, error, 0); }},

	    {"Union/battleConfirm/ switch_enemy=1", [&] { Q::callUnionBattleConfirm(true, 0, false, success, error, 0); }},
	    {"Union/battleExec/ helper_id=h&deck_index=1&deck_pos[]=7&deck_pos[]=8&deck_pos[]=9&&attack_type=2",
	     [&] { Q::callUnionBattleExec("h", cards, 1, empty, 2, success, error, 0); }},
	    {"Union/schedule/", [&] { Q::callUnionSchedule(0, 0, success, error, 0); }},
	    {"Union/schedule/ battle_stage=3&vanguard_flag=1", [&] { Q::callUnionSchedule(3, 2, success, error, 0); }},
	    {"Union/schedule/ vanguard_flag=0", [&] { Q::callUnionSchedule(0, 1, success, error, 0); }},
	    {"Union/log/ log_count=20", [&] { Q::callUnionLog(success, error, 0); }},
	    {"Raid/startRaidBoss raidbattle_id=r&first_fg=1&deck_index=2",
	     [&] { Q::callStartRaidBoss("r", none, 1, nullptr, 2, nullptr, success, error, 0); }},
	    {"Map/occupy area_id=1&castle_id=2&map_number=3&use_map_point=5&current_used_map_point=6",
	     [&] { Q::callMapOccupy(1, 2, 3, 99, 5, 6, success, error, 0); }},

	    {"Gacha/playGacha gacha_num=10", [&] { Q::callplayGacha(0, 10, success, error, 0); }},
	    {"boxGacha/playBoxGacha box_gacha_id=1&gacha_num=2",
	     [&] { Q::callBoxGachaPlay(1, 2, 0, 0, 3, success, error, 0); }},
	    {"boxGacha/playBoxGacha box_gacha_id=1&item_gacha_num=2&item_index=0",
	     [&] { Q::callBoxGachaPlay(1, 0, 0, 2, 0, success, error, 0); }},
	    {"boxGacha/catalogList box_gacha_id=1", [&] { Q::callBoxGachaCatalogList(1, 0, 0, 0, success, error, 0); }},
	    {"boxGacha/selectCard sr[]=7&sr[]=8&sr[]=9&box_gacha_id=1&box_type=3",
	     [&] { Q::callBoxGachaSelectCard(1, 3, chosen, success, error, 0); }},

	    {"Union/rankingPlayer/ type=t&league_type=1&group=self&class=all",
	     [&] { Q::callUnionRankingPlayer(success, error, 0, "t", 1, none, 0, none, -1, -2); }},
	    {"Union/rankingGuild/ target=l&type=t&position=p&league_type=1&page_number=2&group=3&class=0",
	     [&] { Q::callUnionRankingGuild(success, error, 0, "t", 1, "p", 2, "l", 3, 0); }},
	    {"ranking/getEndlessQuestRanking/ quest_id=", [&] { Q::callEndlessQuestRanking(0, none, success, error, 0); }},
	    {"ranking/getEndlessQuestRanking/ quest_id=5&position=p",
	     [&] { Q::callEndlessQuestRanking(5, "p", success, error, 0); }},
	    {"ranking/getPlayerEventRanking/ target=l&position=p",
	     [&] { Q::callEventRankingPlayer("l", "p", success, error, 0, 0); }},
	    {"ranking/getPlayerRaidRanking/ position=p&type=t",
	     [&] { Q::callPlayerRaidRanking(none, "p", success, error, 0, "t"); }},

	    {"test/loading", [&] { Q::callLoadingTest(3, success, error, 0); }},
	    {"test/loading3", [&] { Q::callLoadingTest(2, success, error, 0); }},
	    {"dataPool/all?debug_name=", [&] { Q::callDummyDatapool(success, error, 0); }},
	};
	// The calls go one after the other, and each is awaited before the next, so the requests can't
	// mix.
	for (const auto& [wanted, call] : cases)
		EXPECT_EQ(send(call), wanted);
	EXPECT_EQ(textOf(chosen->get("box_type")), "replaced"); // the caller's own
}

TEST_F(QVAPIHelperTest, OptionsReachTheRoad)
{
	const Ref<Dictionary> quiet = Dictionary::create();
	// The same key in a call's options keeps the error dialog away; the last two cases differ in
	// nothing else.
	quiet->set(ZKNetConnection::noErrorDialogKey, true);
	// Each call has to fail, since without an error there would be no dialog to show or to hold
	// back.
	setReply(R"({"error_code":604})");
	const struct {
		// The busy sign and the dialog are independent: the four calls without options cover all
		// four combinations.
		std::function<void()> call;
		int busy;
		bool hasDialog;
	} cases[] = {
	    {[&] { QVAPIHelper::callGachaInfo(success, error, 0); }, 1, true},
	    {[&] { QVAPIHelper::callplayGacha(1, 1, success, error, 0); }, 1, false},
	    {[&] { QVAPIHelper::callEndRaidBoss(1, 1, success, error, 0); }, 0, true},
	    {[&] { QVAPIHelper::callGachaTop(success, error, 0); }, 0, false},
	    {[&] { QVAPIHelper::callBuyCardLimit(success, error, 0, nullptr); }, 1, true},
	    {[&] { QVAPIHelper::callBuyCardLimit(success, error, 0, quiet); }, 1, false},
	};
	for (const auto& [call, busy, hasDialog] : cases) {
		screens = {};
		call();
		// Looked at before the wait, while the request is still on its way; the dialog can be
		// judged after the reply.
		EXPECT_EQ(screens.busy, busy);
		wait();
		EXPECT_EQ(screens.shown.size(), hasDialog ? 1u : 0u);
	}
}

TEST_F(QVAPIHelperTest, TheLoginTellsWhatTheDeviceIs)
{
	// A method that is missing and one that answers an empty text, as the last of these does, both
	// leave their key out of the login.
	device::activity::getRegistrationGCMID.remove();
	device::activity::getDeviceName.set([] { return "desk"; });
	device::activity::getOSVersionString.set([] { return "12"; });
	device::activity::getURLSchemeOpenQuery.set([] { return ""; });
	EXPECT_EQ(send([&] { QVAPIHelper::callLogin(success, error, 0); }), "top/login device_name=desk&os_version=12");
}

TEST_F(QVAPIHelperTest, ADeviceKeepsItsId)
{
	int made = 0;
	// Counts up, so asking the device a second time would show as id2.
	device::manager::getUUID.set([&] { return "id" + std::to_string(++made); });
	EXPECT_EQ(QVAPIHelper::getDeviceUUID(), "id1");
	// The id has to come back from the settings after a reload.
	settings::reload();
	EXPECT_EQ(QVAPIHelper::getDeviceUUID(), "id1");
	EXPECT_EQ(send([&] { QVAPIHelper::callDummyDamageCastle(5, success, error); }),
	          "dummy/damageCastle/ damage=5&uuid=id1");
}
