#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/WithFooterScene/FooterPageID.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/layer/ProgressLayer.h"
#include "HubTest.h"
#include "engine/base/Notices.h"

using testing::HasSubstr;

namespace {

using WithFooterSceneTest = HubTest;

Ref<Dictionary> parameters(const char* key, const char* value)
{
	const Ref<Dictionary> all = Dictionary::create();
	all->set(key, value);
	return all;
}

// --- changing pages --------------------------------------------------------------------------------------------------

TEST_F(WithFooterSceneTest, FadesFromPageToPage)
{
	open(home);
	EXPECT_EQ(NotedPage::heard, "+0 ") << "the first page needs no server";
	EXPECT_EQ(takePaths(), "");

	hub().setPage(warlords, parameters("from", "home"));
	EXPECT_TRUE(hub().isFading());
	// The new page is already the current one, but stays invisible until the old one has gone.
	EXPECT_FALSE(hub().getPage()->isVisible());
	// A change asked for during a fade is dropped, not queued; neither the page nor its parameters
	// may replace the first request.
	hub().setPage(menu, parameters("from", "nowhere"));
	EXPECT_TRUE(robot.log().has("NOWFADE YES"));
	EXPECT_EQ(hub().getNowPageID(), warlords);

	// The checks fall at about 0.15, 0.25 and 0.5 s: the new page has entered, the old one has
	// left, the fade is over.
	robot.seconds(0.15);
	EXPECT_EQ(NotedPage::heard, "+0 +30000 ") << "the new page enters before the old one leaves";
	robot.seconds(0.1);
	EXPECT_EQ(NotedPage::heard, "+0 +30000 -0 ");
	EXPECT_TRUE(hub().getPage()->isVisible());
	EXPECT_TRUE(hub().isFading());
	robot.seconds(0.25);
	EXPECT_FALSE(hub().isFading());
	EXPECT_EQ(shownPage(), warlords);
	EXPECT_EQ(hub().getPage()->getWithFooterSceneBeforePageID(), home);
	EXPECT_EQ(textOf(hub().getPage()->getParam()->get("from")), "home");
}

TEST_F(WithFooterSceneTest, FetchesBehindTheDoor)
{
	// The case from page 11400 asks for chapter 0, so that chapter has to be open.
	know(R"({"pc": {"chapter_list": {"0": {"open_fg": 1}}}})");
	struct {
		int from, to;
		const char* paths;
		const char* said = "";
		const char* battleMode = "1";
	} const cases[]{
	    {warlords, home, "top/login "},
	    {warlords, quests, "Quest/getQuestList "},
	    {11400, quests, "Quest/getQuestList ", "chapter_id=0"}, // to the side stories
	    {helpers, quests, ""},                                  // comes back
	    {helpers, quests, "Quest/getQuestList ", "", "2"},      // from a guild war's helpers
	    {warlords, gacha, "Gacha/getGachaInfo "},
	    {warlords, map, "Map/index "},
	    {mapReward, map, ""},
	    {warlords, otherMap, "Map/other ", "guild_id=77"},
	};
	for (const auto& [from, to, paths, said, battleMode] : cases) {
		SCOPED_TRACE(std::to_string(from) + " to " + std::to_string(to));
		// The controller is shared and keeps the mode, so each case sets it, also those with the
		// default.
		SceneController::sharedController().setSelectBattleMode(battleMode);
		open(from);
		// Throws away what opening the starting page has sent.
		takePaths();
		hub().setPage(to, parameters("guild_id", "77"));
		// By now the door is closed, but the page behind it must still be the old one. This holds
		// for changes that need no request, too.
		robot.frames(2);
		EXPECT_TRUE(ProgressLoadingLayer::isShowedProgress());
		EXPECT_EQ(shownPage(), from);
		ASSERT_TRUE(settle());
		EXPECT_EQ(shownPage(), to);
		std::string body;
		EXPECT_EQ(takePaths(&body), paths);
		EXPECT_THAT(body, HasSubstr(said));
	}
}

TEST_F(WithFooterSceneTest, OpensTheNextDoorWhileTheLastOneOpens)
{
	open(warlords);
	hub().setPage(gacha);
	// The fade ends before the door has opened, so a new change is accepted while the door is
	// still at work. The pending opening must not uncover the second change.
	ASSERT_TRUE(until([] { return !hub().isFading(); }));
	hub().setPage(map); // 0.1 s before the door would open
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), map);
}

TEST_F(WithFooterSceneTest, LeavesThePlayerWhereHeIs)
{
	open(warlords);
	// Without the door an unknown page is refused at once and no fade begins.
	hub().setPage(nowhere);
	EXPECT_TRUE(robot.log().has("page notfound 99"));
	EXPECT_FALSE(hub().isFading());

	hub().setPage(nowhere, nullptr, false, true); // the door closes before anybody knows
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), warlords);

	// The refusal lasts for the rest of the test; the last change succeeds because the warlords'
	// page needs no server.
	refuse();
	hub().setPage(gacha);
	EXPECT_TRUE(answer("btn_ok"));
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), warlords);
	// The old page has neither left nor entered again.
	EXPECT_EQ(NotedPage::heard, "+30000 ");

	// And he can go on.
	robot.tap("btn_busho");
	// Tapping the button of the current page builds it anew: the new one enters, then the old one
	// leaves.
	ASSERT_TRUE(settle());
	EXPECT_EQ(NotedPage::heard, "+30000 +30000 -30000 ");
}

TEST_F(WithFooterSceneTest, TakesHomeWhenTheFirstPageFails)
{
	const auto isHeaderShown = [] { return hub().getHeader()->getByName("header")->isVisible(); };

	SceneController::sharedController().setWithFooterSceneFirstPage(gacha);
	know(R"({"pc": {"name": "信太郎"}})");
	refuse();
	robot.show(makeHub());
	EXPECT_FALSE(isHeaderShown());
	// There is no page at all yet, so the hub cannot simply stay where it is as it does later on.
	EXPECT_EQ(shownPage(), -1);
	// Closing the first error starts the login for home, which is refused as well; home is shown
	// all the same.
	EXPECT_TRUE(answer("btn_ok"));
	EXPECT_EQ(getText("txt_name"), "信太郎") << "while the login is under way";
	EXPECT_TRUE(answer("btn_ok")) << "the login fails, too";
	ASSERT_TRUE(settle());
	EXPECT_TRUE(isHeaderShown());
	EXPECT_EQ(shownPage(), home);

	setReply(R"({"error_code": 0})");
	takePaths();
	open(nowhere);
	EXPECT_EQ(shownPage(), home);
	EXPECT_EQ(takePaths(), "top/login ") << "or the day's notices would come again";
}

TEST_F(WithFooterSceneTest, ChoosesThePageByThePlayersState)
{
	know(R"({"box_gacha_info": {"box_type": 2}, "pc": {"castle_tutorial_status": 1}})");
	open(warlords);
	hub().setPage(FooterPageID::boxGachaChoice);
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), 20710);
	// The id asked for stays the current one, although box type 2 brings up another page.
	EXPECT_EQ(hub().getNowPageID(), 20700);

	hub().setPage(castle); // the lesson comes first, in a scene of its own
	// The hub itself must not change, neither the page nor its id.
	EXPECT_EQ(shownPage(), 20710);
	EXPECT_EQ(hub().getNowPageID(), 20700);
}

// --- the back key ----------------------------------------------------------------------------------------------------

TEST_F(WithFooterSceneTest, BackKeyWorksOnlyWhereATapWould)
{
	open(menu);
	// Were a press to get through, the hub would go to this page.
	hub().getHeader()->backPageID = warlords;

	// In each frame of a change, with and without the door.
	for (const int to : {int(warlords), int(gacha)}) {
		hub().setPage(to);
		// The loop has no other step, so back() itself lets the frames pass. One press that got
		// through would show in the page or in the way back.
		while (hub().isFading() || ProgressLoadingLayer::isShowedProgress())
			robot.back();
		robot.frames();
		EXPECT_EQ(shownPage(), to);
		EXPECT_EQ(hub().getHeader()->backPageID, warlords);
	}

	const Ref<ProgressLayer> busy = ProgressLayer::create("", ProgressLayer::dots);
	// Not part of a page change, yet a progress display has to stop the key as well.
	busy->show();
	robot.back();
	EXPECT_EQ(shownPage(), gacha);
	busy->removeFromParent();

	// It comes back with the last popup, whose key does nothing more.
	const Ref<BackKeyBlock> lower = BackKeyBlock::create(), upper = BackKeyBlock::create();
	hub().addChild(lower);
	hub().addChild(upper);
	lower->removeFromParent();
	robot.back();
	robot.frames();
	upper->removeFromParent();
	// Pressed straight after the last block is gone, this still belongs to the popup; only the
	// next press leads back.
	robot.back();
	EXPECT_FALSE(hub().isFading());
	robot.back();
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), warlords);

	open(home);
	// Home has nothing behind it, so the key asks a question instead of changing the page.
	robot.back();
	EXPECT_TRUE(DialogLayer::isShowedPopup());
}

TEST_F(WithFooterSceneTest, LeavesOnlyItsOwnBackAction)
{
	struct Actions : Node {
		void onBack() {}
	};
	open(warlords);
	FooterSceneHeader& header = *hub().getHeader();
	FooterSceneMainLayerBase* const page = hub().getPage();
	// part becomes a child of the page, stranger belongs to nobody here. Resetting clears a
	// callback whose owner hangs below the page and spares others, since by then the next page may
	// have set its own.
	const Ref<Actions> part(new Actions), stranger(new Actions);
	page->addChild(part);
	for (const auto& [owner, stays] : {std::pair(part, false), std::pair(stranger, true)}) {
		header.backButtonCallback = header.cardMaxUpCallback = {owner, &Actions::onBack};
		page->resetBackButtonCallback();
		page->resetCardMaxUpCallback();
		EXPECT_EQ(bool(header.backButtonCallback), stays);
		EXPECT_EQ(bool(header.cardMaxUpCallback), stays);
	}
}

// --- the footer ------------------------------------------------------------------------------------------------------

TEST_F(WithFooterSceneTest, FooterLeadsToTheTops)
{
	open(menu);
	struct {
		const char* button;
		int page;
		const char* paths;
	} const cases[]{
	    {"btn_busho", warlords, ""},
	    {"btn_kassen", guildWar, "Union/battle/ "},
	    {"btn_etc", castle, "Raid/createRaidIndex "},
	    {"btn_gacha", gacha, "Gacha/getGachaInfo "},
	    {"btn_quest", quests, "Quest/getQuestList "},
	    {"btn_mypage", home, "top/login "},
	};
	// Each tap starts from the page that the one before led to, so the loop ends at home.
	for (const auto& [button, page, paths] : cases) {
		SCOPED_TRACE(button);
		ASSERT_TRUE(robot.tap(button));
		ASSERT_TRUE(settle());
		EXPECT_EQ(shownPage(), page);
		EXPECT_EQ(takePaths(), paths);
	}

	// Noted pages are built as NotedPage, which makes the cast valid. The page can veto a change
	// that comes from the footer.
	static_cast<NotedPage*>(hub().getPage())->mayLeave = false;
	robot.tap("btn_busho");
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), home);
	EXPECT_TRUE(robot.log().has("遷移しない"));
}

TEST_F(WithFooterSceneTest, AsksBeforeAStreakEnds)
{
	know(R"({"league_type": 2, "union_win_streak": 4})");
	// The question depends on this mode, so without it the taps below would prove nothing.
	ASSERT_TRUE(dataPool().isMugen());
	open(menu);
	robot.tap("btn_busho");
	// Sends nothing, as the list of paths at the end confirms.
	EXPECT_TRUE(answer("btn_no"));
	EXPECT_EQ(shownPage(), menu);

	refuse();
	robot.tap("btn_busho");
	EXPECT_TRUE(answer("btn_yes"));
	// The question counts as a popup too; btn_ok tells the error dialog from it.
	EXPECT_TRUE(until([&] { return DialogLayer::isShowedPopup() && robot.find("btn_ok"); }));
	EXPECT_EQ(getText("txt_title"), "不可");
	EXPECT_TRUE(answer("btn_ok"));
	EXPECT_EQ(shownPage(), menu);

	setReply(R"({"error_code": 0})");
	robot.tap("btn_busho");
	EXPECT_TRUE(answer("btn_yes"));
	// A second dialog confirms the end of the streak, and the page changes after that.
	EXPECT_TRUE(answer("btn_ok"));
	ASSERT_TRUE(settle());
	EXPECT_EQ(shownPage(), warlords);
	// One request was refused and one accepted.
	EXPECT_EQ(takePaths(), "Union/battleConfirm/ Union/battleConfirm/ ");
}

TEST_F(WithFooterSceneTest, FooterShowsWhatWaits)
{
	open(menu);
	struct {
		int free, points;
		const char* draws;
	} const cases[]{{1, 250, "3"}, {0, 99, ""}, {0, 10000, "99"}, {2147483647, 100, "99"}};
	for (const auto& [free, points, draws] : cases) {
		know(format(R"({"pc": {"free_gacha_fg": %d, "friendship_point": %d}})", free, points));
		hub().updateFooter();
		EXPECT_EQ(getText("txt_number"), draws);
	}

	EXPECT_FALSE(robot.find("img_tip_sokko"));
	know(R"({"gvg_info": {"is_combat_ongoing": 1}, "raid_info": {"is_raid_active": 1}})");
	hub().updateFooter();
	EXPECT_TRUE(robot.find("img_tip_sokko"));
	EXPECT_EQ(robot.find("img_tip_castle")->getOpacity(), 255);
}

TEST_F(WithFooterSceneTest, KeyboardTakesAllTouches)
{
	open(menu);
	// The keyboard is heard of only through notices, so posting them is enough to play its opening
	// and closing.
	notices::post("VELMORA_KEYBOARD_EXCLUSION_EVENT_OPEN");
	robot.tap("btn_busho");
	EXPECT_FALSE(hub().isFading());
	notices::post("VELMORA_KEYBOARD_EXCLUSION_EVENT_CLOSE");
	robot.tap("btn_busho");
	EXPECT_TRUE(hub().isFading());
}

TEST_F(WithFooterSceneTest, OffersRepairWithoutItsFooter)
{
	// Has to come before the hub is built. The page still opens, with the offer of a repair on
	// top.
	hide("footer");
	open(home);
	EXPECT_EQ(shownPage(), home);
	EXPECT_EQ(getText("txt_title"), "リソース修復");
}

} // namespace
