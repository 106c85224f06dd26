/*
 * Opens the real menu page in the hub and checks its signs, its buttons and the requests behind
 * them. Each test first makes server data known, then opens the menu and waits for its tiles,
 * since taps before that are ignored. Paths are taken when the menu stands, so later checks see
 * only what a button caused. Signs blink, so they are watched over a span of time and not looked
 * at once.
 */
#include "Classes/WithFooterScene/Etc/MenuLayer.h"

#include "tests/Classes/WithFooterScene/PageTest.h"

using testing::HasSubstr;

namespace {

class MenuLayerTest : public HubTest {
protected:
	MenuLayerTest() { notedPages.erase(menu); }

	void openMenu()
	{
		open(menu);
		robot.seconds(1.2); // until the tiles stand
		takePaths();
	}
	/// "101": which of them are seen within the time in which a sign blinks once.
	std::string getShown(std::initializer_list<const char*> names)
	{
		// A name that is seen ends its wait at once, while a missing one costs the full 1.1
		// seconds. Names are watched one after the other, so signs needn't be lit at the same
		// moment.
		std::string shown;
		for (const char* const name : names)
			shown += robot.until([&] { return robot.find(name) != nullptr; }, 1.1) ? '1' : '0';
		return shown;
	}
};

TEST_F(MenuLayerTest, PointsAtWhatIsNew)
{
	know(R"({"guild": {"member_num": 5}, "guild_request_count": 12, "is_new_info": 1, "enable_recommend_guild": 1,
	         "direct_skill": {"can_levelup": 1}, "pc": {"achievement_balloon": 1}})");
	openMenu();
	EXPECT_EQ(getText("txt_balloon2"), "12");
	EXPECT_EQ(getShown({"img_balloon1", "img_balloon2", "img_balloon3"}), "110") << "guild, applicants, scouts";
	EXPECT_EQ(getShown({"img_balloon4", "img_balloon6", "img_balloon9", "img_balloon10"}), "1111");
	EXPECT_EQ(getShown({"btn_invitation", "btn_fame"}), "10");
	know(R"({"direct_skill": {"can_levelup": 0}})");
	// Refreshes the open menu in place: the sign has to go without the page being opened again.
	hub().updateMainLayerBaseView();
	EXPECT_EQ(getShown({"img_balloon4"}), "0");

	// Several values change together here, so the zeros show the combined result and not which
	// value hides which sign.
	know(R"({"guild": {"member_num": 6}, "guild_cond": {"is_watched": 1}, "pc": {"achievement_balloon": 0},
	         "is_review": 1})");
	openMenu();
	EXPECT_EQ(getShown({"img_balloon1", "img_balloon6", "img_balloon9", "img_balloon10", "btn_invitation"}), "00000");
	EXPECT_FALSE(robot.find("btn_news")->isTouchable());
}

TEST_F(MenuLayerTest, TakesTouchesWhenItsTilesStand)
{
	open(menu);
	// The tiles are still moving, so this tap must start no change of page. The same tap after 1.2
	// seconds does.
	robot.tap("btn_option");
	EXPECT_EQ(shownPage(), menu);
	EXPECT_FALSE(hub().isFading());
	robot.seconds(1.2);
	robot.tap("btn_option");
	EXPECT_TRUE(hub().isFading());
	settle();
	EXPECT_EQ(shownPage(), 111200);
}

TEST_F(MenuLayerTest, FetchesWhatPagesShow)
{
	know(R"({"medal_shop_list": [{"ID": 4}, {"ID": 5}]})");
	// Paths are listed in the order of the requests, each followed by a space; the exchange needs
	// two before its page can open. An empty key means that no parameter is checked.
	struct {
		const char *button, *paths;
		int page;
		const char *key = "", *value = "";
	} const cases[]{
	    {"btn_mission", "Achievement/index ", 111800},
	    {"btn_exchange", "exchange/getExchangeMedalShopList exchange/getExchageMedalList ", 110810},
	    {"btn_rewardlist", "Present/getPresentList/ ", 110210, "page_id", "110100"},
	    {"btn_candidate", "Guild/listRequest ", 70020, "list_type", "1"},
	    {"btn_datainherit", "", 110910},
	};
	notedPages.insert({110210, 70020});
	for (const auto& [button, paths, target, key, value] : cases) {
		SCOPED_TRACE(button);
		openMenu();
		ASSERT_TRUE(robot.tap(button));
		// Waits for the end of the fade too, or the next round would open the menu in the middle
		// of a change.
		ASSERT_TRUE(until([target = target] { return shownPage() == target && !hub().isFading(); }));
		EXPECT_EQ(takePaths(), paths);
		const Dictionary* const param = hub().getPage()->getParam();
		EXPECT_EQ(param ? textOf(param->get(key)) : "", value);
	}
}

TEST_F(MenuLayerTest, SkillsMayBeLocked)
{
	know(R"({"pc": {"direct_tutorial_status": 0}})");
	openMenu();
	robot.tap("btn_skillup");
	// With status 0 the button only brings up a dialog and asks the server for nothing.
	ASSERT_TRUE(answer("btn_ok"));
	EXPECT_EQ(takePaths(), "");
	robot.seconds(0.5);

	// Status 1 and 2 open different windows, each known by a button that it has.
	for (const auto& [status, popup] : {std::pair{1, "btn_111352_tab"}, {2, "btn_kojo"}}) {
		know(R"({"pc": {"direct_tutorial_status": )" + std::to_string(status) + "}}");
		robot.tap("btn_skillup");
		EXPECT_TRUE(until([&] { return robot.find(popup) != nullptr; }));
		// More than one window may lie open, so the back key is pressed up to twice, as long as a
		// close button is left.
		for (int open = 2; open > 0 && robot.find("btn_close"); --open)
			robot.back();
		robot.seconds(0.5);
	}
}

TEST_F(MenuLayerTest, ShowsNewsHelpAndCredits)
{
	openMenu();
	for (const char* const button : {"btn_help", "btn_copylight"}) {
		robot.tap(button);
		robot.seconds(0.3);
		// While the help or the credits are open, the hub's own back key is off. Opening the menu
		// anew clears them away for the next round.
		EXPECT_FALSE(hub().getBackKeyEnableFlag()) << button;
		openMenu();
	}
	robot.tap("btn_news");
	// The news asks the server first, so it opens later than the other two. Only the first 14
	// characters are compared, as more requests may follow.
	ASSERT_TRUE(until([] { return !hub().getBackKeyEnableFlag(); }));
	EXPECT_EQ(takePaths().substr(0, 14), "top/checkInfo ");
}

} // namespace
