/*
 * Shows the header's panels above a page of the hub and checks their texts, gauges, countdowns and
 * buttons. Known server data and a fixed clock make the results exact. A panel is first chosen by
 * name and then filled by an update, and the tests read its widgets only after that. The back
 * button has state of its own in the header: a page number, a parameter, a special page and a
 * callback, which pages set and the header uses up.
 */
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/FooterPageID.h"

#include "HubTest.h"
#include "device/Desktop.h"
#include "engine/base/Clock.h"
#include "engine/base/Notices.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class FooterSceneHeaderTest : public HubTest {
protected:
	static constexpr int now = 1'500'000'000;

	FooterSceneHeaderTest()
	{
		// The time is fixed before a page opens, so that countdowns and points can be computed
		// exactly. The clock is shared, so the destructor takes the fixed time back.
		clock::setUnixSeconds(now);
		open(warlords);
		takePaths();
	}
	~FooterSceneHeaderTest() override { clock::setUnixSeconds({}); }

	static FooterSceneHeader& header() { return *hub().getHeader(); }
	void show(std::string_view panel)
	{
		// Choosing a panel doesn't fill it; the update has to follow, and then a frame before the
		// widgets are read.
		header().setHeaderLayer(panel);
		header().updateLayer();
		robot.frames();
	}
	/// A text, digits, the percent of a bar; "-" for what is not to be seen.
	std::string read(const char* name) const
	{
		// The kind of the widget decides what is read. A widget that isn't found fits none of the
		// kinds and ends as "-". Percents are cut to whole numbers.
		const Widget* const widget = robot.find(name);
		if (const auto* const text = as<const TextWidget>(widget))
			return text->getText();
		if (const auto* const digits = as<const DigitWidget>(widget))
			return digits->getText();
		if (const auto* const bar = as<const LoadingBar>(widget))
			return std::to_string(int(bar->getPercent())) + "%";
		return widget ? "shown" : "-";
	}
};

TEST_F(FooterSceneHeaderTest, FillsItsPanels)
{
	know(R"({"pc": {"id": "7", "name": "焔政", "level": 998, "real_money_point": 12345, "coin": 9876543, "rookie": -1,
	                "exp_percentage_to_next_level": 42, "exp_left_to_next_level": 77, "ap_max": 50,
	                "friend_num": 3, "friend_num_max": 1200, "gacha_num": 0},
	         "last_updated": 0, "total_mile": 4321, "event_period": {"is_middle_period": 0}})");
	// Numbers are grouped by commas. A rookie value of -1 hides the beginner's sign, a last update
	// of 0 hides its date, and no result button is shown outside the middle period.
	struct {
		const char *panel, *widget, *shown;
	} const cases[]{
	    {"img_2_1", "txt_name", "焔政"},
	    {"img_2_1", "txt_level", "Lv.998"},
	    {"img_2_1", "txt_money", "12,345"},
	    {"img_2_1", "img_bar_exp", "42%"},
	    {"img_2_1", "txt_next_nam", "77"},
	    {"img_2_1", "img_icon_beginner", "-"},
	    {"img_4", "txt_money", "12,345"},
	    {"img_4_9", "txt_money", "12,345"},
	    {"img_11_5_1", "txt_friend2", "3"},
	    {"img_11_5_11", "txt_friend3", "1,200"},
	    {"img_6_4_1", "txt_number_1", "9,876,543"},
	    {"img_11_16_2", "txt_data2", "4,321"},
	    {"img_11_13_2_2", "txt_date2", "-"},
	    {"img_13_13_1", "btn_result1", "-"},
	    {"img_11_7_1", "btn_back", "-"},
	    {"img_11_12_1", "btn_back", "shown"}, // has nothing to fill
	};
	for (const auto& [panel, widget, shown] : cases) {
		show(panel);
		EXPECT_EQ(read(widget), shown) << panel << " " << widget;
	}

	// The opposite values: at level 999 there is no next level to count towards, and a rookie
	// value of 5 is shown as the days left.
	know(R"({"pc": {"level": 999, "rookie": 5}, "last_updated": 1500000000})");
	show("img_2_1");
	EXPECT_EQ(read("txt_next_nam"), "-");
	EXPECT_EQ(read("txt_beginner"), "残り5日");
	show("img_11_13_2_2");
	EXPECT_EQ(read("txt_date2"), "2017/07/14 11:40");

	// An unknown panel is only logged. The old one must still go, and the height must be 0, so
	// that nothing of it is left over.
	header().setHeaderLayer("img_none");
	header().updateLayer();
	EXPECT_TRUE(robot.log().has("[no layer]"));
	EXPECT_EQ(read("txt_date2"), "-");
	EXPECT_EQ(header().getHeaderSize().height, 0);
}

TEST_F(FooterSceneHeaderTest, CountsWarlordsInRedAboveTheMaximum)
{
	// Two warlords are owned. A maximum of 2 is just reached and keeps the usual colour; only a
	// maximum of 1 is exceeded and turns the number red.
	for (const auto& [max, color] : {std::pair{2, Color{51, 153, 204}}, {1, Color{230, 18, 18}}}) {
		know(R"({"pc": {"cards": {"1": {"card_type": 0}, "2": {"card_type": 0}}, "card_num_max": )" +
		     std::to_string(max) + "}}");
		show("img_6_1_1");
		EXPECT_EQ(read("txt_number_2") + read("txt_number_3"), "2/" + std::to_string(max));
		EXPECT_EQ(robot.find("txt_number_2")->getColor(), color);
	}
}

TEST_F(FooterSceneHeaderTest, CountsActionPointsAndTheTimeToTheNext)
{
	// Seven points and 50 seconds after the time from which they count.
	know(R"({"pc": {"ap_max": 10, "ap_time": )" + std::to_string(now - 7 * 180 - 50) + "}}");
	header().setHeaderLayer("img_3_1_1");
	header().updateLayerQuest("", "", true);
	EXPECT_EQ(read("dgtxt_bp") + " " + read("txt_countdown") + " " + read("img_header_bp_gauge"), "7/10 02:10 70%");
	EXPECT_EQ(read("img_header_title") + read("img_header_subtitle") + read("dgtxt_bp_red"), "---");

	// Points given by the caller replace the computed ones. At 10 of 10 nothing is left to wait
	// for, and the countdown is empty.
	header().updateLayerQuest("321_header_title_gaiden.png", "", true, 10, 10);
	EXPECT_EQ(read("dgtxt_bp") + " " + read("txt_countdown") + " " + read("img_header_title"), "10/10  shown");
	// 6000 seconds are 100 minutes, and the display stops at 99:00.
	header().updateLayerQuest("", "", false, 1, 10, 6000);
	EXPECT_EQ(read("txt_countdown") + " " + read("img_header_title"), "99:00 shown");

	for (const char* const panel : {"img_10_1_1", "img_10_3_1"}) {
		show(panel);
		EXPECT_EQ(read("dgtxt_bp") + " " + read("img_header_bp_gauge"), "7/10 70%");
	}
	// Shows the 3 points handed over, although 7 would follow from the time.
	header().updateLayer_forAP(3, "img_10_3_1");
	EXPECT_EQ(read("dgtxt_bp") + " " + read("bar_header_bp_gauge"), "3/10 30%");
}

TEST_F(FooterSceneHeaderTest, PointsLeaveTheGaugeInRed)
{
	// The maxima differ on purpose: 10 for the action points and 5 for the other gauge, which
	// tells below whose maximum is used.
	know(R"({"pc": {"ap_max": 10, "bp": 4, "bp_max": 5, "ap_time": )" + std::to_string(now - 8 * 180) + "}}");
	// The three panels have methods of their own but must behave alike, so member pointers let one
	// body check them all.
	struct {
		const char *panel, *digits, *bar;
		void (FooterSceneHeader::*start)(int, int, int, std::string_view);
		void (FooterSceneHeader::*update)(int, int, std::string_view);
	} const cases[]{
	    {"img_3_1_1", "dgtxt_bp", "img_header_bp_gauge", &FooterSceneHeader::updateLayerQuest_ForGaugeDown_Start,
	     &FooterSceneHeader::updateLayerQuest_ForGaugeDown_Update},
	    {"img_10_3_1", "dgtxt_bp", "bar_header_bp_gauge", &FooterSceneHeader::updateLayerCastle_ForGaugeDown_Start,
	     &FooterSceneHeader::updateLayerCastle_ForGaugeDown_Update},
	    {"img_8_2_1", "dgtxt_rp", "img_header_rp_gauge", &FooterSceneHeader::updateLayerKassen_ForGaugeDown_Start,
	     &FooterSceneHeader::updateLayerKassen_ForGaugeDown_Update},
	};
	for (const auto& [panel, digits, bar, start, update] : cases) {
		SCOPED_TRACE(panel);
		const std::string red = std::string(digits) + "_red";
		// The red bar's name can't be derived from the bar's: the second panel has
		// "bar_header_bp_gauge", but its red one begins with "img".
		const std::string redBar =
		    digits == std::string("dgtxt_rp") ? "img_header_rp_gauge_red" : "img_header_bp_gauge_red";
		show(panel);
		header().updateLayerQuest();

		(header().*start)(8, 10, 3, panel);
		// The start takes the points before, the maximum and the points left: the red digits show
		// 8, the usual bar already stands at 3 of 10 and the red one at 8 of 10. The spaces behind
		// the red number take the place of "/10", so that both texts line up.
		EXPECT_EQ(read(digits) + read(red.c_str()), "/108   ");
		EXPECT_EQ(read(bar) + read(redBar.c_str()), "30%80%");
		(header().*update)(5, 10, panel);
		EXPECT_EQ(read(red.c_str()) + read(redBar.c_str()), "5   50%");
		(header().*update)(5, 0, panel);
		// A maximum of 0 must give an empty bar and not a division by zero. The padding shrinks to
		// two spaces, as long as "/0".
		EXPECT_EQ(read(red.c_str()) + read(redBar.c_str()), "5  0%");
		(header().*update)(1, -1, panel);
		// -1 asks for the known maximum: 1 of 5 is 20%, 1 of 10 is 10%.
		EXPECT_EQ(read(redBar.c_str()), digits == std::string("dgtxt_rp") ? "20%" : "10%")
		    << "the player's own maximum";
	}
	header().setHeaderLayer("img_3_1_1");
	header().updateLayerQuest_ForGaugeDown_End("img_3_1_1");
	EXPECT_EQ(read("dgtxt_bp_red") + read("img_header_bp_gauge_red"), "--");
	// Starting on an unknown panel has to return without harm; there is nothing to read
	// afterwards.
	header().updateLayerQuest_ForGaugeDown_Start(8, 10, 3, "img_none");
}

TEST_F(FooterSceneHeaderTest, CountsDownToTheGuildWar)
{
	// The closing words change at exactly 300 seconds. A time in the past stops at zero, and hours
	// run on beyond a day: 100000 seconds are 27:46:40. In the schedule the time is the first
	// number of the pair.
	struct {
		int status;
		const char *key, *what, *time;
		int left;
	} const cases[]{
	    {0, R"("union_battle": {"end_time": %d})", "終戦まで", "00:05:01", 301},
	    {0, R"("union_battle": {"end_time": %d})", "まもなく終了!", "00:05:00", 300},
	    {0, R"("union_battle": {"end_time": %d})", "まもなく終了!", "00:00:00", -9},
	    {2, R"("union_battle": {"begin_time": %d})", "開戦まで", "27:46:40", 100000},
	    {3, R"("next_league_begin": %d)", "開戦まで", "00:01:00", 60},
	    {3, R"("union_battle": {"schedule_notice": [[%d, 5]]})", "開戦まで", "00:02:00", 120},
	};
	const auto replaceAll = [](std::string text, int number) {
		return engine::replaceAll(std::move(text), "%d", std::to_string(number));
	};
	for (const auto& [status, key, what, time, left] : cases) {
		SCOPED_TRACE(time);
		know("{\"pc\": {\"bp\": 3, \"bp_max\": 0}, \"league_entry_status\": " + std::to_string(status) + ", " +
		     replaceAll(key, now + left) + "}");
		show("img_8_1_1");
		EXPECT_EQ(read("txt_time2") + read("txt_time1"), std::string(what) + time);
		// Battle points can be recovered only with status 0, while a war is running.
		EXPECT_EQ(robot.find("btn_recover_bp")->isTouchable(), status == 0);
	}
	// With a maximum of 0 this gauge counts as full, unlike the red bars above.
	EXPECT_EQ(read("dgtxt_rp") + read("img_header_rp_gauge"), "3/0100%");

	// The clock moves by exactly one second, and the 1.1 seconds let the header's own countdown
	// run once. No update is called here, so the text must change by itself.
	clock::setUnixSeconds(now + 1);
	robot.seconds(1.1);
	EXPECT_EQ(read("txt_time1"), "00:01:59");

	// Status 0 comes last, to prove that the clock hidden by the others is shown again.
	for (const int status : {1, 11, 13, 0}) {
		know("{\"league_entry_status\": " + std::to_string(status) + "}");
		show("img_8_1_1");
		EXPECT_EQ(read("img_header_time"), status == 0 ? "shown" : "-") << "it comes back, too";
	}

	robot.find("img_header_time")->setVisible(false); // by a page with a clock of its own
	know(R"({"pc": {"bp": 4, "bp_max": 8}})");
	// Refreshes the points and their gauge alone. A full update would bring the hidden clock back.
	header().updateBattlePoints();
	EXPECT_EQ(read("dgtxt_rp") + read("img_header_rp_gauge") + read("img_header_time"), "4/850%-");
}

// --- the way back ----------------------------------------------------------------------------------------------------

TEST_F(FooterSceneHeaderTest, LeadsBack)
{
	show("img_11_12_1");
	// -1 means that there is nowhere to go, so the tap must not start a change of page.
	header().backPageID = -1;
	robot.tap("btn_back");
	EXPECT_FALSE(hub().isFading());

	const Ref<Dictionary> param = Dictionary::create();
	header().backPageID = castle;
	header().backParam = param;
	robot.back(); // the key does the same
	EXPECT_TRUE(hub().isFading());
	// During the fade, the coming page may already set its own way back. A second press at that
	// time must not use it up, and the page that opens gets the parameter of the first press.
	header().backParam = Dictionary::create(); // the new page's own
	header().runBackButton();
	EXPECT_TRUE(header().backParam) << "not lost while pages change";
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), castle);
	EXPECT_EQ(hub().getPage()->getParam(), param.get());

	header().backSpPageID = 12;
	// The special page is remembered with the page that set it, and only that one may reset it.
	// The header passes itself here, so the 12 stays.
	header().backSpPageLayer = hub().getPage();
	header().resetBackSpPageID(&header());
	EXPECT_EQ(header().backSpPageID, 12) << "another page's";
	robot.tap("btn_back");
	ASSERT_TRUE(settle());
	std::string said;
	EXPECT_EQ(takePaths(&said), "SpPage/index ");
	EXPECT_THAT(said, HasSubstr("page_id=12"));
	EXPECT_EQ(shownPage(), 111400);
	// The target is used up by going there, or the next press would lead to it again.
	EXPECT_EQ(header().backSpPageID, -1);
}

// Counts how often it is called. It is an Object so that a callback can be tied to it.
struct Hearer : Object {
	void hear() { ++count; }
	int count = 0;
};

TEST_F(FooterSceneHeaderTest, APageMayTakeTheBackButtonOver)
{
	const Ref<Hearer> hearer(new Hearer);
	header().backPageID = castle;
	// Both ways are set: a press goes to the callback alone, and the page number waits.
	header().backButtonCallback = {hearer, &Hearer::hear};
	header().back_button_push();
	EXPECT_EQ(hearer->count, 1);
	EXPECT_FALSE(hub().isFading());

	// Goes to the page in spite of the callback and drops it, so the next page doesn't inherit it.
	header().runBackButton();
	EXPECT_FALSE(header().backButtonCallback);
	EXPECT_TRUE(hub().isFading());
	settle();
}

// --- the buttons -----------------------------------------------------------------------------------------------------

TEST_F(FooterSceneHeaderTest, ButtonsLeadToPages)
{
	know(R"({"mile_info": {"ID": 3}, "event_period": {"is_middle_period": 1}, "st": {"event_election_data": {"ID": 8}},
	         "pc": {"ranking": 0}})");
	struct {
		const char *panel, *button, *paths;
		int page;
	} const cases[]{
	    {"img_11_13_2_2", "btn_sokko_2", "Union/battle/ ", guildWar},
	    {"img_11_8_1", "btn_sokko", "Union/battle/ ", guildWar},
	    {"img_11_13_2_10", "btn_castle", "Raid/createRaidIndex ", castle},
	    {"img_11_13_2_14", "btn_quest", "Quest/getQuestList ", quests},
	    {"img_2_4", "btn_back", "Guild/index/ ", 70000},
	    {"img_13_13_1", "btn_result1", "Election/getEventMiddleResult ", 13140102},
	    {"img_13_14_1", "btn_back", "Election/index ", 131201},
	    {"img_11_16_1", "btn_mile", "ExchangeMile/getExchageMileList ", 111602},
	    {"img_11_16_1", "btn_gacha", "Gacha/getGachaInfo ", gacha},
	    {"img_5_6_1", "btn_rewardlist", "", mapReward},
	    {"img_5_1_1", "btn_ranking", "", 111321},
	};
	for (const auto& [panel, button, paths, page] : cases) {
		SCOPED_TRACE(std::string(panel) + " " + button);
		// Each case starts from the same page, as the one before has led elsewhere.
		open(warlords);
		takePaths();
		show(panel);
		ASSERT_TRUE(robot.tap(button));
		ASSERT_TRUE(settle());
		// Only the beginning is compared, because the new page may send requests of its own. An
		// empty entry therefore checks nothing but the page.
		EXPECT_EQ(takePaths().substr(0, std::string_view(paths).size()), paths);
		EXPECT_EQ(hub().getNowPageID(), page);
	}

	// The same button led to the index in the table above. Its way depends on the page before, so
	// the vote list is opened first, and the requests up to here are dropped.
	open(FooterPageID::voteList);
	hub().setPage(FooterPageID::voteFinalResult);
	settle();
	takePaths();
	show("img_13_14_1");
	robot.tap("btn_back");
	settle();
	EXPECT_EQ(takePaths(), "Election/getCandidateList ") << "back to the list, when it came from there";
}

TEST_F(FooterSceneHeaderTest, OpensPopups)
{
	know(R"({"pc": {"id": "77", "direct_tutorial_status": 0}})");
	show("img_2_1");
	robot.tap("btn_saihai");
	EXPECT_TRUE(answer("btn_ok")) << "the skills are still locked";
	EXPECT_EQ(takePaths(), "");

	know(R"({"pc": {"direct_tutorial_status": 2}})");
	robot.tap("btn_saihai");
	// The skill tree is a child of the scene and not of the page, so it is looked for there by its
	// tag.
	ASSERT_TRUE(until([] { return Stage::get().getRunningScene()->getChildByTag(7514) != nullptr; }));
	EXPECT_FALSE(hub().getBackKeyEnableFlag());
	robot.back();
	EXPECT_TRUE(hub().getBackKeyEnableFlag()) << "the skill tree gives the key back";
	robot.frames(2);
	takePaths();

	robot.tap("txt_name");
	std::string said;
	ASSERT_TRUE(until([this] { return robot.find("txt_user_name") != nullptr; }));
	EXPECT_EQ(takePaths(&said), "friend/getFriendProfile/ ");
	// A tap on the player's own name asks for the profile by the known id.
	EXPECT_THAT(said, HasSubstr("friend_user_id=77"));
}

TEST_F(FooterSceneHeaderTest, ChangesTheDeck)
{
	know(R"({"pc": {"deck_num_max": 1, "deck_name": ["主力"]}})");
	show("img_3_3_1");
	robot.tap("btn_deckchange");
	ASSERT_TRUE(robot.find("btn_deck_plate_1"));
	EXPECT_FALSE(hub().getBackKeyEnableFlag());

	refuse();
	robot.tap("btn_deck_plate_1");
	ASSERT_TRUE(answer("btn_ok"));
	std::string said;
	EXPECT_EQ(takePaths(&said), "Card/setCurrentDeck/ ");
	// The plates are named from 1, but the server counts decks from 0.
	EXPECT_THAT(said, HasSubstr("deck_index=0"));
	EXPECT_TRUE(robot.find("btn_deck_plate_1")) << "a refusal leaves the list open";
	EXPECT_FALSE(hub().getBackKeyEnableFlag());

	setReply(R"({"error_code": 0})");
	// Gives the refusal's dialog time to go before the plate is tapped again.
	robot.seconds(0.5);
	robot.tap("btn_deck_plate_1");
	ASSERT_TRUE(until([&] { return !robot.find("btn_deck_plate_1"); }));
	EXPECT_TRUE(hub().getBackKeyEnableFlag());
	robot.tap("btn_deckchange");
	EXPECT_TRUE(robot.find("btn_deck_plate_1")) << "and it can be opened again";
}

TEST_F(FooterSceneHeaderTest, SellsRoomForWarlords)
{
	const Ref<Hearer> hearer(new Hearer);
	header().cardMaxUpCallback = {hearer, &Hearer::hear};
	show("img_6_1_1");

	// 500 is the upper end, whatever the number of warlords: there is only a message and nothing
	// to buy. At 499 the sale is still offered.
	know(R"({"pc": {"card_num": 3, "card_num_max": 500}})");
	robot.tap("btn_busho_add");
	robot.seconds(0.3);
	EXPECT_EQ(getText("txt_title"), "武将枠最大");
	answer("btn_ok");
	robot.seconds(0.5);

	know(R"({"pc": {"card_num": 3, "card_num_max": 499, "real_money_point": 1200}})");
	// The second call must be ignored while the first dialog is open. The check after the refusal
	// would find the button of a second one.
	header().cardMaxUpDialog();
	header().cardMaxUpDialog();
	robot.seconds(0.3);
	refuse();
	robot.tap("btn_yes");
	ASSERT_TRUE(answer("btn_ok"));
	EXPECT_EQ(takePaths(), "Card/buyCardLimit/ ");
	// The callback tells of a purchase, so a refused one must not reach it.
	EXPECT_EQ(hearer->count, 0);
	robot.seconds(0.5);
	EXPECT_FALSE(robot.find("btn_yes")) << "two taps, one dialog";

	setReply(R"({"error_code": 0, "pc": {"card_num_max": 509}})");
	header().cardMaxUpDialog();
	robot.seconds(0.3);
	robot.tap("btn_yes");
	ASSERT_TRUE(until([&] { return getText("txt_title") == "購入完了"; }));
	EXPECT_EQ(hearer->count, 1);
	// The new maximum comes with the server's answer and shows in the header without an update
	// from the test.
	EXPECT_EQ(read("txt_number_3"), "/509");
}

TEST_F(FooterSceneHeaderTest, AsksForAReview)
{
	setReply(R"({"error_code": 0, "env": {"app_id_android": "velmora"}})");
	show("img_11_5_11");
	// Whichever button is used, the popup has to go and give the back key back, or the next round
	// couldn't open it.
	for (const char* const button : {"btn_close", "btn_no_write", "btn_write"}) {
		SCOPED_TRACE(button);
		robot.tap("11511_btn_review");
		header().openStoreInductionPopUp(); // nothing more while it is open
		EXPECT_FALSE(hub().getBackKeyEnableFlag());
		robot.seconds(0.3);
		ASSERT_TRUE(robot.tap(button));
		ASSERT_TRUE(until([] { return hub().getBackKeyEnableFlag(); }));
		robot.seconds(0.6);
		EXPECT_FALSE(robot.find("btn_write"));
	}
	// Three rounds lead to a single request, just as one address is opened in the end: closing and
	// declining ask for nothing.
	EXPECT_EQ(takePaths(), "Review/appstore ");

	// Without its layout the popup has no button to close it. Taking the back key all the same
	// would lock the player in.
	hide("7_4_review");
	header().openStoreInductionPopUp();
	robot.seconds(0.1);
	EXPECT_TRUE(hub().getBackKeyEnableFlag()) << "what can't be closed doesn't open";
	EXPECT_THAT(device::Desktop::get().getOpenedAddresses(), ElementsAre(HasSubstr("velmora")));
}

} // namespace
