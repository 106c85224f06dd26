#include "Classes/WithFooterScene/SpPage/SpPageLayer.h"

#include "device/Desktop.h"
#include "tests/Classes/WithFooterScene/PageTest.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class SpPageTest : public PageTest {
protected:
	static constexpr int page = 111400;

	SpPageTest()
	{
		// Taken out of the noted pages, this one is built for real; the ids added below are the
		// targets of its buttons.
		notedPages.erase(page);
		notedPages.insert({20510, 20432, 111321, 111329});
	}

	/// Members of "sp_page", on top of a layout with three buttons.
	static void describe(const std::string& members)
	{
		know(R"({"#sp_page": {"ID": 8, "fname": "systemscenes/sp_page_1/sp_page_1.ExportJson")" +
		     (members.empty() ? "" : ", " + members) + "}}");
	}
	// Leaves the page open with its opening requests already taken, so that what a test finds
	// afterwards comes from the tap. The action sits on the first button; the other two get none
	// and stay hidden.
	void openWithAction(const std::string& action, int param, const std::string& more = "")
	{
		describe(R"("button_action": [")" + action + R"("], "button_param": [)" + std::to_string(param) + "]" + more);
		open(page);
		takeRequests();
	}
	/// "hidden", "off" or "on"
	std::string stateOf(const char* button) const
	{
		// Hidden widgets are not found at all, so a button that is found but not touchable is
		// visible and dead.
		const Widget* const found = robot.find(button);
		return !found ? "hidden" : found->isTouchable() ? "on" : "off";
	}
	static std::string shownParam(const char* key) { return textOf(hub().getPage()->getParam()->get(key)); }
};

TEST_F(SpPageTest, MarksInTexts)
{
	// Mission 1 is unfinished at 3 of 5. The clear flag of mission 2 turns its 9 of 20 into 1/1,
	// and that counts as cleared; the same flag with progress 0 gives 0/1, which does not.
	know(R"({"sp_page": {"collabo_id": 2, "output_serials": {"7": "ABC-123"}, "mission": {
	    "1": {"progress": 3, "progress_max": 5, "export_serial_id": 4},
	    "2": {"progress": 9, "progress_max": 20, "progress_view_is_clear_flag": 1, "export_serial_id": 5},
	    "3": {"progress": 0, "progress_view_is_clear_flag": 1, "export_serial_id": 6}}}})");
	const char* const hint = "シリアルコード発行ボタンを押してください";
	struct {
		// A mark replaces the whole text, words around it included. A code already issued is shown
		// itself; otherwise a cleared mission gives the hint, and an unfinished or unknown one
		// gives nothing. SERIAL2CODE differs in showing the words after the mark instead of the
		// hint. Marks without their end give an empty text.
		const char *text, *shown;
	} const cases[]{
	    {"words", "words"},
	    {"code: <SERIALCODE7> !", "ABC-123"},
	    {"> <SERIALCODE7>", "ABC-123"},
	    {"<SERIALCODE5>", hint},
	    {"<SERIALCODE4>", ""},
	    {"<SERIALCODE99>", ""},
	    {"<SERIALCODE-5>", ""},
	    {"<SERIALCODE7", ""},
	    {"<SERIAL2CODE7>push", "ABC-123"},
	    {"<SERIAL2CODE5>push", "push"},
	    {"<SERIAL2CODE6>push", ""},
	    {"<PROGRESS1>", "3/5"},
	    {"<PROGRESS2>", "1/1"},
	    {"<PROGRESS3>", "0/1"},
	    {"<PROGRESS", ""},
	};
	for (const auto& [text, shown] : cases)
		EXPECT_EQ(SpPageData::convert(text), shown) << text;

	know(R"({"sp_page": {"collabo_id": 0}})");
	EXPECT_EQ(SpPageData::convert("<SERIALCODE4>"), hint) << "without missions all are cleared";
	EXPECT_EQ(SpPageData::convert("<PROGRESS1>"), "");
}

TEST_F(SpPageTest, ShowsWhatTheServerDescribes)
{
	// Two actions for three buttons: the third has none and is hidden. The empty second text hides
	// its label, and the code of the third shows the hint, as there are no missions to clear
	// first.
	describe(R"("page_param": ["祭り", "", "<SERIALCODE3>"], "button_action": ["URL", "DISABLE"],
	            "img_name": ["img_words", "btn_OK_02", "img_none"], "img_action": ["VISIBLEOFF", "VISIBLEON", "VISIBLEON"],
	            "img_set": ["systemscenes/sp_page_2/bag.jpg"], "backpage_id": 110100, "backpage_sp_id": 5,
	            "android_url": "https://example.com/feast")");
	open(page);
	EXPECT_EQ(getText("txt_01"), "祭り");
	EXPECT_FALSE(robot.find("txt_02"));
	EXPECT_EQ(getText("txt_03"), "シリアルコード発行ボタンを押してください");
	EXPECT_EQ(stateOf("btn_OK_01"), "on");
	EXPECT_EQ(stateOf("btn_OK_02"), "off") << "shown, and as dead as it was";
	EXPECT_EQ(stateOf("btn_OK_03"), "hidden") << "no action";
	EXPECT_FALSE(robot.find("img_words"));

	robot.tap("btn_OK_01");
	EXPECT_THAT(device::Desktop::get().getOpenedAddresses(), ElementsAre("https://example.com/feast"));

	const FooterSceneHeader& header = *hub().getHeader();
	EXPECT_EQ(header.backPageID, menu);
	EXPECT_EQ(header.backSpPageID, 5);
	// An ordinary page follows, so the special page must take its own way back out of the header
	// when it leaves.
	hub().setPage(warlords);
	settle();
	EXPECT_LE(header.backSpPageID, 0) << "the next page has its own way back";
}

TEST_F(SpPageTest, AnotherSpecialPageKeepsItsWayBack)
{
	openWithAction("SP_PAGE", 9, R"(, "backpage_sp_id": 5)");
	// The reply describes the next special page, whose way back leads to 8, the page being left.
	setReply(R"({"error_code": 0, "sp_page": {"ID": 9, "backpage_sp_id": 8}})");
	robot.tap("btn_OK_01");
	settle();
	EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("page_id=9")));
	// Clearing the header on leaving must spare the value that the following special page has set.
	EXPECT_EQ(hub().getHeader()->backSpPageID, 8);
}

TEST_F(SpPageTest, GoesHomeWithoutAPage)
{
	// In turn: no description, one that names no layout, one whose layout does not exist, and one
	// whose path climbs out of the resources.
	for (const char* description :
	     {"{}", R"({"sp_page": {"ID": 1}})", R"({"sp_page": {"fname": "systemscenes/none.ExportJson"}})",
	      R"({"sp_page": {"fname": "../velmora/secret.ExportJson"}})"}) {
		// The description of the case before would still be in the pool. Clearing it removes the
		// player's data too, so the tutorial flag is set again.
		dataPool().clear();
		know(R"({"pc": {"is_tutorial": 0}})");
		know(description);
		open(page);
		EXPECT_EQ(shownPage(), page) << description;
		// The page comes up first and goes home by itself about a second later.
		robot.seconds(1.1);
		settle();
		EXPECT_EQ(shownPage(), home) << description;
		EXPECT_TRUE(robot.log().has("SpPageLayer::loadingError()"));
	}
}

TEST_F(SpPageTest, ButtonsLeadOn)
{
	struct {
		const char* action;
		int page;
		std::string paths;
		// An empty text is found in any body, so cases without one check no more than the paths.
		const char* said = "";
		std::string param = "";
	} const cases[]{
	    {"BOXGACHA_TOP", 20700, "boxGacha/getInfo ", "box_gacha_id=12"}, // one of those that all screens share
	    {"CATALOG_LIST", 20432, "Gacha/catalogList ", "gacha_id=12", "12 8"},
	    {"BUSHO", warlords, ""},
	    {"OTHER_MENU", menu, ""},
	    {"EXCHANGE", 110810, "exchange/getExchangeMedalShopList exchange/getExchageMedalList ", "shop_id=31"},
	    {"REWARD_COLLECT", 111330, "EventReward/rewards/ ", "event_id=12", " 8"},
	    {"RANKING_COLLECT", 111329, "ranking/getPlayerEventRanking/ ", "event_id=12"},
	    {"RANKING", 111321, ""},
	    {"CARD", page, ""},
	    {"UNHEARD_OF", page, ""},
	};
	know(R"({"medal_shop_list": [{"ID": 31}, {"ID": 32}]})");
	// All buttons get the parameter 12. An 8 at the end of param is the ID that describe() gives
	// the page, so the target knows where it was opened from.
	for (const auto& [action, to, paths, said, param] : cases) {
		SCOPED_TRACE(action);
		openWithAction(action, 12);
		ASSERT_TRUE(robot.tap("btn_OK_01"));
		settle();
		EXPECT_EQ(shownPage(), to);
		std::string body;
		EXPECT_EQ(takePaths(&body), paths);
		EXPECT_THAT(body, HasSubstr(said));
		if (!param.empty()) {
			EXPECT_EQ(shownParam("gacha_id") + " " + shownParam("sppage_id"), param);
		}
	}
}

TEST_F(SpPageTest, OpensTheShopThatTheButtonNames)
{
	know(R"({"medal_shop_list": [{"ID": 31}, {"ID": 32}]})");
	// This shop is in the list, so it is taken rather than the first one.
	openWithAction("EXCHANGE", 32);
	ASSERT_TRUE(robot.tap("btn_OK_01"));
	settle();
	std::string body;
	takePaths(&body);
	EXPECT_THAT(body, HasSubstr("shop_id=32"));
	EXPECT_EQ(shownParam("shop_id"), "32");
}

TEST_F(SpPageTest, ExchangeWithoutShopsStays)
{
	// No list of shops has been sent, so there is nothing to open and the tap ends in a log entry.
	openWithAction("EXCHANGE", 2002); // the tag of the next request, too
	robot.tap("btn_OK_01");
	settle();
	EXPECT_EQ(shownPage(), page);
	EXPECT_TRUE(robot.log().has("no shop list"));
}

// --- campaign codes --------------------------------------------------------------------------------------------------

TEST_F(SpPageTest, IssuesACode)
{
	describe(R"("page_param": ["<SERIALCODE7>"], "button_action": ["SERIAL_OUTPUT", "SERIAL_OUTPUT2", "CLIPBOARD_COPY"],
	            "button_param": [7, 7, 0])");
	open(page);
	// No code has been issued yet, so there is nothing to copy and the third button stays away.
	EXPECT_EQ(stateOf("btn_OK_01") + stateOf("btn_OK_02") + stateOf("btn_OK_03"), "ononhidden");

	setReply(R"({"error_code": 0, "sp_page": {"output_serials": {"7": "ABC-123"}}})");
	robot.tap("btn_OK_01");
	ASSERT_TRUE(answer("btn_ok")) << "the code in a dialog";
	EXPECT_THAT(takeRequests(), ElementsAre(AllOf(HasSubstr("page_id=8"), HasSubstr("serial_id=7"))));
	// Gives the page time to rebuild its texts and buttons after the dialog has closed.
	robot.seconds(0.5);
	EXPECT_EQ(getText("txt_01"), "ABC-123");
	// Once the code is out, the first kind of button stays visible but dead, the second
	// disappears, and copying becomes possible.
	EXPECT_EQ(stateOf("btn_OK_01") + stateOf("btn_OK_02") + stateOf("btn_OK_03"), "offhiddenon");

	robot.tap("btn_OK_03");
	EXPECT_EQ(device::Desktop::get().getClipboard(), "ABC-123");
}

TEST_F(SpPageTest, StartsAnotherApplication)
{
	openWithAction("START_APP", 7, R"(, "app_scheme": "feast://", "dl_url": "https://example.com/app")");
	robot.tap("btn_OK_01");
	settle();
	// The download address is opened here, not the scheme of the application.
	EXPECT_THAT(device::Desktop::get().getOpenedAddresses(), ElementsAre("https://example.com/app"));
}

// --- draws -----------------------------------------------------------------------------------------------------------

TEST_F(SpPageTest, DrawsAfterAQuestion)
{
	know(R"({"pc": {"real_money_point": 1500, "gacha_list": {"12": {"ID": 12, "name": "福袋", "point": 300,
	         "sp_page_id": 4, "cost_type": 0}}}})");
	// GACHA hands on the special page named by the draw, 4, while PLAY_GACHA hands on the page it
	// was tapped on, 8.
	for (const auto& [action, sppage] : {std::pair("GACHA", "4"), std::pair("PLAY_GACHA", "8")}) {
		SCOPED_TRACE(action);
		openWithAction(action, 12);
		robot.tap("btn_OK_01");
		ASSERT_TRUE(until([] { return DialogLayer::isShowedPopup(); }));
		EXPECT_EQ(getDialog(), "福袋 を回します|所持数　1,500 輝石消費数　300 輝石");
		// Drops what was sent before the answer, so that the draw alone is counted below.
		takeRequests();
		ASSERT_TRUE(answer("btn_yes"));
		settle();
		EXPECT_THAT(takeRequests(), ElementsAre(AllOf(HasSubstr("gacha_id=12"), HasSubstr("gacha_num=1"))));
		EXPECT_EQ(shownPage(), 20510);
		EXPECT_EQ(shownParam("sppage_id"), sppage);
		EXPECT_EQ(shownParam("cost_type"), "") << "only above 0";
	}
}

TEST_F(SpPageTest, AFailedDrawSaysWhyAndCanBeRepeated)
{
	know(R"({"pc": {"gacha_list": {"12": {"ID": 12, "name": "福袋"}}}})");
	// Taps the button, waits for the question and agrees to it with the given reply in place. A
	// failed ASSERT leaves this lambda only, not the test around it.
	const auto draw = [&](const char* action, const std::string& reply) {
		openWithAction(action, 12);
		robot.tap("btn_OK_01");
		// Requests still running would otherwise receive the reply meant for the draw.
		ASSERT_TRUE(until([&] { return DialogLayer::isShowedPopup() && http::getRunningCount() == 0; }));
		setReply(reply);
		ASSERT_TRUE(answer("btn_yes"));
		// The question is a popup too. Without this pause it could be taken for the error dialog
		// that follows it.
		robot.seconds(0.5);
		ASSERT_TRUE(until([&] { return DialogLayer::isShowedPopup() && http::getRunningCount() == 0; }));
	};
	for (const char* action : {"GACHA", "PLAY_GACHA"}) {
		SCOPED_TRACE(action);
		draw(action, R"({"error_code": 600})");
		EXPECT_THAT(getDialog(), HasSubstr("「福袋」"));
		answer("btn_ok");
		// The reply stays in force, so the error has to be replaced before the page is opened
		// again.
		setReply(R"({"error_code": 0})");
		draw(action, R"({"error_code": 604, "error_title": "輝石不足", "error_text": "足りません"})");
		// The title is the client's own, not the error_title in the reply.
		EXPECT_THAT(getDialog(), HasSubstr("必要輝石不足|"));
		answer("btn_ok");
		setReply(R"({"error_code": 0})");
	}

	// A failure of this kind offers a repeat, unlike the two above, which are only confirmed.
	draw("PLAY_GACHA", R"({"error_code": -7})");
	EXPECT_THAT(getDialog(), HasSubstr("通信エラー|"));
	// Forgets the failed attempt, so that exactly one request, the repeated one, is expected.
	takeRequests();
	setReply(R"({"error_code": 0})");
	answer("btn_yes");
	settle();
	EXPECT_THAT(takeRequests(), ElementsAre(HasSubstr("gacha_id=12")));
	EXPECT_EQ(shownPage(), 20510);
	EXPECT_EQ(shownParam("sppage_id"), "8") << "the same draw again";
}

} // namespace
