/*
 * Runs the game's own home page inside the test hub and checks its layout, its ways to other
 * pages, its chain of notices and its lock in the tutorial. Each test merges what the server would
 * have told into the data pool and then opens the page, which reads it on opening. Whether the
 * root layer takes touches tells if a notice still holds the page, so the tests wait on that
 * between steps. Merged values stay for the rest of a test, and a later opening sees them unless
 * they are overwritten.
 */
#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"

#include "Classes/TitleScene/LoginBonusScene.h"
#include "Classes/Tutorial/Pages/TutorialMyPageLayer.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Notices.h"
#include "engine/ui/ScrollView.h"
#include "tests/Classes/WithFooterScene/PageTest.h"

using testing::HasSubstr;

namespace {

class MyPageTest : public HubTest {
protected:
	MyPageTest()
	{
		// Without this, makePage would put a noted page in the place of home.
		notedPages.erase(home);
		// `is_review` keeps the news from opening over the page; the test about news sets it to 0.
		// The deck has three places, the last of them empty.
		know(R"({"is_review": 1, "pc": {"level": 28, "current_deck": 0, "deck": [[1, 2, 0]],
			"cards": {"1": {"id": 1, "gra_id": 101}, "2": {"id": 2, "gra_id": 204}}}})");
	}

	/// The home page, when the day's notices have been closed.
	MyPageLayer& openHome()
	{
		open(home);
		EXPECT_TRUE(until([] { return isLive(); }));
		return page();
	}
	// Call it only while home is shown: the result of the cast is used without a check.
	static MyPageLayer& page() { return *as<MyPageLayer>(hub().getPage()); }
	static bool isLive() { return page().getRootLayer()->isTouchEnabled(); }
	static Widget* widget(const char* name) { return page().getRootLayer()->getByName(name); }
	// The title of the notice that holds the page, or "" when the page became free without one.
	std::string getDialog()
	{
		return until([] { return DialogLayer::isShowedPopup() || isLive(); }) && !isLive() ? getText("txt_title") : "";
	}
};

// --- what it shows ---------------------------------------------------------------------------------------------------

TEST_F(MyPageTest, MakesRoomForItsBanners)
{
	openHome();
	// Measured on a page without banners, to compare with the page opened again below.
	const float menu = widget("btn_menu")->getPositionY(), quest = widget("btn_quest")->getPositionY();
	const float inner = as<ScrollView>(widget("Scroll_layer"))->getInnerSize().height;
	const float before = widget("img_recommend")->getSize().height;

	know(R"({"campaigns": {"top_banner": [
		{"banner_file": "c/vartical/t_101.png", "top_balloon_text": "五つ星", "banner_action": "GACHA_TOP"},
		{"banner_file": "../../../etc/passwd", "top_balloon_text": ""}]}})");
	openHome();
	const Widget& container = *widget("img_recommend");
	const std::vector<Ref<Widget>> banners = container.getWidgets();
	ASSERT_EQ(banners.size(), 2u);
	const int extra = 168 - 104; // the first picture is so much higher than usual; the second is refused
	// Read from the page, as it isn't a fixed number. If it were 40, the second banner would stand
	// at -(28 + 40 + 64 + 145) = -277 and the container would be 40 + 64 + 145 + 145 + 24 = 418
	// high. The second balloon has no text and adds nothing.
	const float balloon = banners[0]->getByName("img_balloon")->getSize().height;
	EXPECT_GT(balloon, 15);
	EXPECT_EQ(banners[0]->getPosition(), Point(309, -28));
	EXPECT_EQ(banners[1]->getPosition(), Point(309, -(28 + balloon + extra + 145)));
	EXPECT_EQ(container.getSize().height, balloon + extra + 145 + 145 + 24);
	EXPECT_FALSE(banners[1]->getByName("img_balloon")->isVisible());
	EXPECT_TRUE(banners[0]->getByName("img_border")->isVisible());
	EXPECT_FALSE(banners[1]->getByName("img_border")->isVisible());

	// Heights count from the foot, so what stands above the banners moves up by as much as the
	// container grows.
	const float growth = container.getSize().height - before;
	EXPECT_EQ(as<ScrollView>(widget("Scroll_layer"))->getInnerSize().height, inner + growth);
	EXPECT_EQ(widget("btn_quest")->getPositionY(), quest + growth);
	EXPECT_EQ(widget("btn_menu")->getPositionY(), menu) << "it stays at the foot";
}

TEST_F(MyPageTest, ShowsTheDeckAndTheGuild)
{
	know(R"({"present": {"available_num": 1234}, "guild_request_count": 1,
		"guild": {"name": "赤備え", "log_list": [{"message": "焔政が戦に勝ちました"}]}})");
	openHome();
	// The deck from the constructor has three places, so the first three pictures are enabled and
	// the last two are not.
	for (int i = 1; i <= 5; ++i)
		EXPECT_EQ(widget(format("img_card_dummy_%d", i).c_str())->isEnabled(), i <= 3) << i;
	EXPECT_TRUE(widget("img_card_dummy_2")->isTouchable());
	EXPECT_FALSE(widget("img_card_dummy_3")->isTouchable()) << "an empty place";
	EXPECT_EQ(as<TextWidget>(widget("txt_badge_2"))->getText(), "1,234");
	EXPECT_EQ(getText("txt_guild_name"), "赤備え");
	EXPECT_EQ(widget("txt_guild_name")->getByName("img_badge_mini")->getActionCount(), 1) << "it blinks";
	EXPECT_EQ(widget("btn_guild_name")->getByName("img_badge_mini"), nullptr);
}

TEST_F(MyPageTest, ColoursItsBalloons)
{
	// A balloon is made of three labels: the text before the red part, the red part and the text
	// after it. Unused labels stay empty but are still there. When the red text is empty or
	// doesn't occur, everything goes to the first label.
	const struct {
		const char *text, *red;
		std::vector<std::string> parts;
	} cases[]{{"合戦のまっ最中！", "まっ最中", {"合戦の", "まっ最中", "！"}},
	          {"まっ最中！", "まっ最中", {"", "まっ最中", "！"}},
	          {"準備の時", "まっ最中", {"準備の時", "", ""}},
	          {"準備の時", "", {"準備の時", "", ""}}};
	for (const auto& each : cases) {
		// `next_league_begin` lies far in the past, so the date label has to say that the war has
		// begun.
		know(format(R"({"gvg_info": {"balloon_text": "%s", "balloon_text_red": "%s", "next_league_begin": 1}})",
		            each.text, each.red));
		openHome();
		std::vector<std::string> parts;
		for (const Ref<Node>& below : widget("btn_battle")->getByName("img_info")->getAllBelow())
			if (const auto* const label = as<Label>(below))
				parts.push_back(label->getText());
		EXPECT_EQ(parts, each.parts);
		EXPECT_THAT(as<TextWidget>(widget("btn_battle")->getByName("txt_date"))->getText(), HasSubstr("開戦!"));
	}
	EXPECT_FALSE(widget("btn_gacha")->getByName("img_info")->isVisible());
}

// --- where it leads --------------------------------------------------------------------------------------------------

TEST_F(MyPageTest, LeadsToOtherPages)
{
	const struct {
		const char* button;
		int page;
		const char* paths;
	} cases[]{{"btn_quest", quests, "Quest/getQuestList "},
	          {"btn_battle", guildWar, "Union/battle/ "},
	          {"btn_gacha", gacha, "Gacha/getGachaInfo Gacha/getGachaInfo "},
	          {"btn_other", menu, ""},
	          {"btn_mission", 111800, "Achievement/index "},
	          {"btn_map", map, "Map/index "},
	          {"img_card_dummy_1", warlords, ""}};
	for (const auto& each : cases) {
		openHome();
		// Opening home makes requests of its own, which must not count for the button.
		takePaths();
		// Taps the middle of the widget on the screen, so the touch has to find its way through
		// whatever lies there.
		robot.tap(widget(each.button)->toWorld(widget(each.button)->getOwnRect().getCenter()));
		// Wait for the page first: settle alone could return before the tap has started the
		// change.
		EXPECT_TRUE(until([&] { return shownPage() == each.page; })) << each.button;
		EXPECT_TRUE(settle());
		EXPECT_EQ(takePaths(), each.paths) << each.button;
	}
}

TEST_F(MyPageTest, FollowsItsBanners)
{
	const struct {
		const char* action;
		int page;
	} cases[]{{"GACHA_TOP", gacha}, {"SP_PAGE", 111400}, {"CASTLE_TOP", castle}, {"OTHER_MENU", menu}, {"NEW", home}};
	for (const auto& each : cases) {
		know(format(R"({"campaigns": {"top_banner": [{"banner_action": "%s", "banner_param": 4}]}})", each.action));
		Widget* const banner = openHome().getRootLayer()->getByName("img_banner");
		// Calls the handler directly, so it doesn't matter where the banner lies in the scrolled
		// area.
		banner->getTap()(banner);
		// The result isn't checked, as the expectation below names the failing action. For the
		// unknown action NEW home is already shown, and it must stay.
		until([&] { return shownPage() == each.page; });
		EXPECT_TRUE(settle());
		EXPECT_EQ(shownPage(), each.page) << each.action;
	}
}

// --- the day's notices -----------------------------------------------------------------------------------------------

TEST_F(MyPageTest, ShowsTheDaysNoticesOneAfterAnother)
{
	// All notices are due at once. The order of the table below is the order in which the page
	// must show them, after the beginners' campaign.
	know(
	    R"({"rookie_disp_flag": 1, "mile_dialog_title": "里程", "mile_dialog_text": "", "friendship_info": {"text": "50P"},
		"cost_gacha_dialog": [{"gra_id": 1, "text_gra_file": "../../x"}], "system_message_list": [{"title": "お知らせ"}],
		"collabo_reward_dialog_text": "太鼓", "is_guild_changed": 1})");
	open(home);
	EXPECT_FALSE(isLive());
	const struct {
		const char *title, *button;
	} notices[]{
	    {"里程", "btn_ok"},     {"友情ポイント獲得", "btn_ok"},        {"ガチャのお知らせ", "btn_close"},
	    {"お知らせ", "btn_ok"}, {"報酬を受け取りました", "btn_close"}, {"ギルド移籍が完了しました！", "btn_ok"}};
	ASSERT_TRUE(until([&] { return robot.find("btn_close"); })) << "the beginners' campaign";
	robot.seconds(1);
	robot.tap("btn_close");
	for (const auto& notice : notices) {
		// Both button and title are compared, because neighbouring notices can share a button name
		// and the one just closed might still be found.
		ASSERT_TRUE(until([&] { return robot.find(notice.button) && getText("txt_title") == notice.title; }))
		    << notice.title;
		// The page must stay locked from the first notice to the last, also between two of them.
		EXPECT_FALSE(isLive());
		robot.seconds(1);
		robot.tap(notice.button);
	}
	EXPECT_TRUE(until([] { return isLive(); }));

	// Takes back every notice except `collabo_reward_dialog_text`. That one is left on purpose:
	// the page itself must have dropped it after showing it.
	know(R"({"rookie_disp_flag": 0, "mile_dialog_title": null, "friendship_info": null, "cost_gacha_dialog": [],
		"system_message_list": [], "is_guild_changed": 0})");
	openHome();
	EXPECT_FALSE(DialogLayer::isShowedPopup()) << "the reward is shown once";
}

TEST_F(MyPageTest, GoesOnWithoutPopupsThatAreMissing)
{
	// With the layout's folder gone the campaign popup can't be built. openHome then checks that
	// the page becomes free all the same.
	hide("1_6_beginner");
	know(R"({"rookie_disp_flag": 1})");
	openHome();
}

TEST_F(MyPageTest, FreesItsTouchesWhenNewsLeadElsewhere)
{
	// The guild notice waits behind the news. Following a link from the news must free the page
	// and drop that notice too.
	know(R"({"is_review": 0, "is_guild_changed": 1})");
	open(home);
	ASSERT_TRUE(until([] { return UIWidgetUtil::isExistNode<InfomationLayer>(stage->getRunningScene()); }));
	EXPECT_FALSE(isLive());
	notices::post("EVENT_INFO_SHOWPAGE_EVENT_RANKING_REWARD");
	EXPECT_TRUE(isLive()) << "this link leaves the page where it is";
	robot.seconds(1);
	EXPECT_FALSE(DialogLayer::isShowedPopup());
}

TEST_F(MyPageTest, OffersToReturnToASeriesOfBattles)
{
	// `mugen_return` is set only here, yet the question is expected at all three openings. The
	// first answers no, the second yes with the server saying that the series is over, the third
	// no with the reset refused.
	know(R"({"mugen_return": 1, "union_win_streak": 3})");
	open(home);
	ASSERT_TRUE(answer("btn_no"));
	ASSERT_TRUE(answer("btn_ok")) << "it is reset";
	EXPECT_TRUE(until([] { return isLive(); }));

	// This error ends the series: after the message the page is free and the streak in the pool is
	// 0.
	setReply(R"({"error_code": 2501, "error_title": "終了", "error_text": "終わりました"})");
	open(home);
	ASSERT_TRUE(answer("btn_yes"));
	ASSERT_TRUE(answer("btn_ok"));
	EXPECT_TRUE(until([] { return isLive(); }));
	EXPECT_EQ(dataPool().getInt("union_win_streak"), 0);

	refuse();
	open(home);
	ASSERT_TRUE(answer("btn_no"));
	ASSERT_TRUE(answer("btn_ok"));
	EXPECT_TRUE(until([] { return isLive(); })) << "a refused reset doesn't hold the page";
}

TEST_F(MyPageTest, LeavesTheTouchesToANewHomePage)
{
	openHome();
	know(R"({"is_guild_changed": 1})");
	// Home follows home, so the old page leaves while the new one already locks the touches for
	// its notice. The leaving page must not free them again.
	hub().setPage(home);
	ASSERT_TRUE(settle());
	EXPECT_EQ(getDialog(), "ギルド移籍が完了しました！");
	EXPECT_FALSE(hub().getHeader()->isTouchEnabled());
	// The back key must not close the notice.
	robot.back();
	EXPECT_EQ(getText("txt_title"), "ギルド移籍が完了しました！");
	EXPECT_TRUE(answer("btn_ok"));
	EXPECT_TRUE(until([] { return isLive(); }));
	EXPECT_TRUE(hub().getHeader()->isTouchEnabled());
}

TEST_F(MyPageTest, HandsOverToTheLoginBonus)
{
	know(R"({"is_guild_changed": 1, "login_bonus": [{"num": 7, "count": 1, "item_id": [1], "item_type": [1],
		"item_num": [100], "reward_item": {"id": 1}}]})");
	SceneController::sharedController().setWithFooterSceneFirstPage(home);
	// Shown without open(), which would wait for the hub to settle, while here the login bonus
	// takes over.
	robot.show(makeHub());
	robot.seconds(0.5);
	EXPECT_TRUE(UIWidgetUtil::isExistNode<LoginBonusScene>(stage->getRunningScene()));
	// The guild notice is due as well, but must not appear over the login bonus.
	EXPECT_FALSE(DialogLayer::isShowedPopup());
}

// --- in the tutorial -------------------------------------------------------------------------------------------------

TEST_F(MyPageTest, IsLockedInTheTutorial)
{
	know(R"({"pc": {"is_tutorial": 1}})");
	open(FooterPageID::tutorialPresentHome);
	EXPECT_TRUE(widget("btn_present_box")->isTouchable());
	for (const char* const name : {"btn_quest", "btn_menu", "btn_news"})
		EXPECT_FALSE(widget(name)->isTouchable()) << name;
	EXPECT_FALSE(robot.find("btn_gacha")->isTouchable());
	// The log tells which sequence the page has started: 770 must run here, and 760 must not.
	EXPECT_TRUE(robot.log().has("ArrayFromID start 770"));
	EXPECT_FALSE(robot.log().has("ArrayFromID start 760"));
}

} // namespace
