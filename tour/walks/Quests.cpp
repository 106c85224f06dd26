/*
 * Takes the quest road from the quest page over the helpers to the formation and the battle, and
 * then meets what can stop a player on it: too few points, a full box, a refused request. Pages of
 * the hub are told apart by their IDs, while popups lie over a page and leave its ID as it is, so
 * many steps check both. Replies, refusals and changes to the player are prepared before the step
 * that asks for them. Rows are loaded by request, and a walk has to wait for them after each
 * change of page before it reads or taps one.
 */
#include "Classes/GameApplication.h"
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/Recovery/ExpandBusyouLayer.h"
#include "Classes/WithFooterScene/Quest/HelperOrder.h"
#include "Classes/WithFooterScene/Quest/QuestLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/battle/Result/BattleResult.h"
#include "Classes/layer/DialogLayer.h"
#include "device/Desktop.h"
#include "engine/base/Clock.h"
#include "model/MyUserData.h"
#include "net/QVDataPool.h"
#include "tour/Battles.h"
#include "tour/QuestSteps.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"

// Quest 203, which costs six action points. Walks that count points or stop just short of the cost
// depend on that.
static constexpr const char* nextQuest = "風の渡し場";

// Only for a player who can set out. With too few points or a full box a popup comes in place of
// the helpers and seePage would fail, so those walks tap the row themselves.
static void openHelpers(Walk& walk)
{
	openQuests(walk);
	chooseRow(walk, nextQuest);
	walk.seePage(FooterPageID::questHelpers);
}

static void setOutOnQuest(Walk& walk)
{
	openHelpers(walk);
	walk.tap("btn_select");
}

// For buttons that bring other rows. Without the wait, the next check could still read the old
// ones.
static void press(Walk& walk, std::string_view button)
{
	walk.tap(button);
	waitForRows(walk);
}

static void beginWithPoints(Walk& walk, int points)
{
	walk.makePlayer();
	// Points aren't stored as a number but follow from the time since ap_time, one for each
	// secondsForPoint. For 5 points the time is put back by five such spans; the 5 seconds more
	// keep the fifth point from hanging on a rounding. It has to be done before the player arrives
	// at home.
	walk.changePlayer("pc.ap_time", std::to_string(clock::getUnixSeconds() - points * MyUserData::secondsForPoint - 5));
	walk.beginAtHome();
}

/// When the player is told that all action points are back, if he leaves the window now; 0 for never.
static std::int64_t getReminder(Walk& walk)
{
	// The reminders are read between leaving and returning, as only then they are those of a
	// player who is away. The return must follow in any case, since the walks play on afterwards.
	walk.getApplication().applicationDidEnterBackground();
	std::int64_t time = 0;
	for (const auto& reminder : device::Desktop::get().getNotifications())
		if (reminder.text.starts_with("行動Pが全回復しました！"))
			time = reminder.time;
	walk.getApplication().applicationWillEnterForeground();
	return time;
}

static std::int64_t getFullTime()
{
	const Ref<MyUserData> player = MyUserData::getMyData();
	// ap_time is the moment at which the count stood at zero, so the full count is reached apMax
	// spans later. With a maximum of 40 and 5 points now, 35 spans are still to come. The cast
	// widens the product before it is multiplied.
	return player->apTime() + std::int64_t(player->apMax()) * MyUserData::secondsForPoint;
}

// --- the quest page --------------------------------------------------------------------------------------------------

WALK(Quests, LeadsToTheFormation)
{
	beginAtHome();
	openQuests(*this);
	seeText("0002-03");
	picture("quests");
	chooseRow(*this, nextQuest);
	seePage(FooterPageID::questHelpers);
	picture("helpers");

	back();
	seePage(FooterPageID::questTop);
	waitForRows(*this);
	chooseRow(*this, nextQuest); // the same section is open again
	seePage(FooterPageID::questHelpers);
	tap("btn_select");
	// The controller carries the choice over to the next scene, so it is asked rather than a page.
	// IDs and mode are strings there.
	const SceneController& scenes = SceneController::sharedController();
	EXPECT_EQ(scenes.getTargetScene(), TargetScenes::formation);
	EXPECT_EQ(scenes.getSelectQuestID(), "203");
	EXPECT_EQ(scenes.getSelectBattleMode(), "1");
	EXPECT_TRUE(scenes.getSelectSukettoID());
}

WALK(Quests, WinningOpensTheNext)
{
	beginAtHome();
	// Noted before setting out, because the quest's cost is checked against it after the battle.
	const int points = QuestLayer::getNowAP();
	setOutOnQuest(*this);
	warlords::placeHelper(*this);
	tap("btn_battlestart");
	battles::win(*this);
	battles::goToResult(*this);
	// What the result shows depends on what was won, so each round answers whatever is in front: a
	// dialog first, then a warlord's page, else a tap in the corner to hurry things on. It ends
	// when the buttons are usable; see is reached only once btn_mypage shows. The 600 rounds of
	// two frames keep a stuck result from running forever.
	for (int taps = 0; taps < 600 && !(shows("btn_mypage") && see<BattleResult>().isBaseButtonUsable()); ++taps) {
		if (DialogLayer::isShowedPopup())
			closeDialogs();
		else if (find<BusyouInfoLayer>())
			tap("btn_back");
		else
			getRobot().tap({20, 20});
		frames(2);
	}
	EXPECT_EQ(QuestLayer::getNowAP(), points - 6);
	tap("btn_next");
	seePage(FooterPageID::questTop);
	waitForRows(*this);
	EXPECT_TRUE(showsText("鷹の舞う空") && showsText("鷹匠の試し"));
	picture("the next quest");
}

WALK(Quests, GivesAdvice)
{
	beginAtHome();
	openQuests(*this);
	see<QuestLayer>().button_push_beginner();
	settle();
	picture("advice");
	refuseNext("getPresentList");
	tap("btn_75_01");
	seeText("できません。");
	closeDialogs();
	// After the refusal the quest page must still be able to open its advice, and the same button
	// has to work now.
	see<QuestLayer>().button_push_beginner();
	tap("btn_75_01");
	seePage(FooterPageID::presentBox);
	back();
	seePage(FooterPageID::questTop);
}

WALK(Quests, GoesThroughChapters)
{
	beginAtHome();
	openQuests(*this);
	press(*this, "btn_back");
	seeText("風走る編");

	// No reply replaces the chapter opened before, so the page has to fall back on that one, title
	// and quests, instead of standing empty. The second press gets its reply and must show the
	// other chapter alone.
	refuseNext("getQuestList");
	tap("btn_0");
	closeDialogs();
	waitForRows(*this);
	EXPECT_TRUE(showsText("風走る編") && showsText("早馬の知らせ")) << "the chapter that the pool holds";

	press(*this, "btn_0");
	EXPECT_TRUE(showsText("旗揚げ編") && !showsText("早馬の知らせ"));
	picture("sections");
	chooseRow(*this, "丘の上の城");
	seeText("火野宗厳");
	picture("a cleared section");

	// The same button leads to the side stories and back again; the chapter's title afterwards
	// proves the return.
	press(*this, "btn_special");
	EXPECT_FALSE(shows("btn_0"));
	picture("side stories");
	press(*this, "btn_special");
	seeText("旗揚げ編");
	back();
	seePage(FooterPageID::home);
}

WALK(Quests, RepliesOutliveThePage)
{
	beginAtHome();
	const int points = QuestLayer::getNowAP();
	for (const char* button : {"btn_scenario_new", "btn_0"}) {
		openQuests(*this);
		// The page is left right after the tap, so that the reply arrives for a page that is gone.
		// Within the second that follows it must neither pull the player away from home nor, as
		// checked at the end, cost him points.
		getRobot().tap(placeOf(button));
		getHub().setPage(FooterPageID::home);
		seePage(FooterPageID::home);
		seconds(1);
		EXPECT_EQ(getPageID(), FooterPageID::home);
	}
	openQuests(*this); // nothing of the old pages holds the touches
	EXPECT_EQ(QuestLayer::getNowAP(), points);
}

WALK(Quests, ScrollsALongList)
{
	beginAtHome();
	std::string quests;
	// Nine quests with the IDs 101 to 109, all in section 7, enough to need scrolling. Each costs
	// 5 points but the eighth, which costs 999. The comma goes before every entry except the
	// first, so the object stays valid JSON.
	for (int i = 1; i <= 9; ++i)
		quests += format(
		    R"(%s"%d": {"ID": %d, "section_id": 7, "stage_name": "第%dのクエスト", "request_ap": %d, "boss_name": "敵将", "boss_attribute": 1})",
		    i > 1 ? "," : "", i, 100 + i, i, i == 8 ? 999 : 5);
	answerNext(
	    "getQuestList",
	    R"({"error_code": 0, "pc": {"chapter_id": 4, "disp_quest_id": 101, "#quest_list": {)" + quests +
	        R"(}, "#scenario_list": {"7": {"section_id": 7, "section_name": "長い道", "balloon_inheritance": 1, "balloon_text": "経験値2倍"}},
	    "chapter_list": {"0": {"open_fg": 1}, "1": {"open_fg": 1, "clear_fg": 1}, "2": {"open_fg": 1, "clear_fg": 1}, "3": {"open_fg": 1}, "4": {"open_fg": 1, "new_fg": 1}}}})");
	openQuests(*this);
	// The marks tell where more rows are: at the top only the lower one shows, at the end only the
	// upper one. The first quest stands last, so its title is looked for after the drag.
	EXPECT_TRUE(shows("img_bottom") && !shows("img_top") && shows("img_right"));
	picture("the top");
	drag({320, 250}, {320, 800});
	seconds(1);
	EXPECT_TRUE(shows("img_top") && !shows("img_bottom"));
	seeText("第1のクエスト");
	picture("the end");
}

WALK(Quests, EndlessQuest)
{
	beginAtHome();
	openQuests(*this);
	press(*this, "btn_special");
	tapText("果てなき戦");
	seeText("10消費");
	picture("the window");
	back();
	// The key may close the window only; the quest page below has to stay.
	EXPECT_FALSE(shows("btn_reward"));
	seePage(FooterPageID::questTop);
	tapText("果てなき戦");
	tap("btn_reward");
	seePage(FooterPageID::endlessRewards);
	picture("ranks");
	tap("btn_card1");
	see<BusyouInfoLayer>();
	tap("btn_back");
	drag({320, 200}, {320, 850});
	seconds(1);
	EXPECT_EQ(findAll("img_sumi").size(), 2u);
	picture("points");

	back();
	seePage(FooterPageID::questTop);
	// The page comes back with the side stories still chosen, so btn_special isn't pressed again.
	// The window doesn't come back, and the row has to be tapped anew.
	waitForRows(*this);
	tapText("果てなき戦");
	tap("btn_battlestart");
	seePage(FooterPageID::questHelpers);
	back();
	seePage(FooterPageID::questTop);
	waitForRows(*this);
	tapText("果てなき戦");
	tap("btn_ranking");
	seePage(FooterPageID::endlessRanking);
}

WALK(Quests, EndedEndlessQuest)
{
	beginAtHome();
	openQuests(*this);
	// Prepared after openQuests, or that first visit would use up the reply. It is meant for the
	// list that btn_special asks for.
	answerNext(
	    "getQuestList",
	    R"({"error_code": 0, "pc": {"#scenario_list": {"9": {"section_id": 9, "scenario_id": 901, "is_endless": 1, "section_name": "去年の戦"}}}})");
	press(*this, "btn_special");
	tapText("去年の戦");
	// The reply names no cost, so a dash stands where the running quest has its 10.
	seeText("- 消費");
	EXPECT_FALSE(see("btn_battlestart").isTouchable() || see("btn_reward").isTouchable());
	tap("btn_close");
	EXPECT_FALSE(shows("btn_ranking"));
}

// --- what stands in the way ------------------------------------------------------------------------------------------

WALK(Quests, RecoversActionPoints)
{
	beginWithPoints(*this, 5); // one short
	openQuests(*this);
	tapText(nextQuest);
	seeText("行動Pを完全回復");
	picture("the means");

	// The refused item must leave the popup in order: one back key closes it, the row is still
	// there, and the same item works on the next try.
	refuseNext("useItemRepair");
	tap("btn_select", 3);
	tap("btn_ok");
	back();
	EXPECT_FALSE(shows("btn_select"));
	EXPECT_TRUE(showsText(nextQuest)) << "the key has closed the popup, and nothing more";

	tapText(nextQuest);
	tap("btn_select", 3);
	seeText("行動Pが回復しました。");
	closeDialogs();
	// This item gives back only a part, so a reminder must still be set, and for the new time. The
	// means chosen next fills the count, and then there is nothing to remind of.
	EXPECT_EQ(getReminder(*this), getFullTime());
	tap("btn_recover");
	tap("btn_select");
	picture("the question");
	tap("btn_yes");
	seeText("行動Pが全回復しました。");
	closeDialogs();
	EXPECT_EQ(getPlayer("pc.real_money_point"), "1150");
	EXPECT_EQ(getReminder(*this), 0);

	// The points are there now, so this refusal concerns the helpers alone; choosing the row again
	// must lead on.
	refuseNext("getHelperList");
	tapText(nextQuest);
	closeDialogs();
	chooseRow(*this, nextQuest);
	seePage(FooterPageID::questHelpers);
}

WALK(Quests, RemindsWhenAllActionPointsAreBack)
{
	makePlayer();
	changePlayer("pc.exp", "28760"); // eight points before level 30
	beginAtHome();
	EXPECT_EQ(getReminder(*this), 0) << "none is missing";
	setOutOnQuest(*this);
	warlords::placeHelper(*this);
	tap("btn_battlestart");
	battles::enter(*this);
	const std::int64_t time = getReminder(*this);
	EXPECT_EQ(time, getFullTime());
	EXPECT_GT(time, clock::getUnixSeconds());

	// The time is worked out from a fixed moment and not from the start of the game, so a restart
	// mustn't shift it by a second.
	restart();
	EXPECT_EQ(getReminder(*this), time);
	battles::startQuest(*this, 203);
	battles::win(*this);
	battles::goToResult(*this);
	EXPECT_EQ(MyUserData::getMyData()->playerLevel(), 30);
	EXPECT_EQ(getReminder(*this), 0) << "a new level brings all points back";
}

WALK(Quests, RecoversBattlePoints)
{
	makePlayer();
	changePlayer("pc.bp", "10");
	changePlayer("pc.remaining_bp_recovery", "0");
	changePlayer("notes.login.day", "0"); // a new day brings a new allowance
	// Too little for the first means, which therefore ends in a refusal. The drum further down
	// still works and brings 30 points, from 10 to 40.
	changePlayer("pc.real_money_point", "19");
	changeWorld("war.shows.league_initiation_flg", "0");
	beginAtHome();
	tap("btn_kassen");
	seePage(FooterPageID::guildWarTop);
	closeDialogs();
	tap("btn_recover_bp");
	seeText("回復可能P  200");
	picture("the means");
	tap("btn_select");
	tap("btn_yes");
	seeText("戦P回復に必要な輝石が足りません。");
	tap("btn_ok");
	drag({200, 250}, {200, 750});
	seconds(1);
	// Every means has a button of this name, so the one wanted is found by the text beside it.
	tapBeside("btn_select", "大太鼓");
	picture("the question");
	tap("btn_yes");
	seeText("戦P 10 → 40");
}

WALK(Quests, ExpandsAFullBox)
{
	makePlayer();
	changePlayer("pc.card_num_max", "20");
	// Enough for one expansion but not for two: the first makes 20 places into 30, the second try
	// is refused.
	changePlayer("pc.real_money_point", "199");
	beginAtHome();
	openQuests(*this);
	tapText(nextQuest);
	see("btn_expand");
	picture("full");
	back();
	tap("btn_expand");
	picture("the question");
	tap("btn_yes");
	seeText("20 → 30");
	tap("btn_ok");

	tap("btn_expand"); // still too small
	tap("btn_yes");
	seeText("必要輝石不足");
	tap("btn_ok");
	tap("btn_no");
	// The layer is also known through a static getter, which mustn't hand out one that has been
	// closed.
	EXPECT_FALSE(ExpandBusyouLayer::getCurrentExpandLayer());

	// With 100 places the warlords no longer stand in the way, and the limit on materials is met
	// instead: three held where two are allowed. The restart lets the game read the changed
	// player.
	changePlayer("pc.card_num_max", "100");
	changePlayer("pc.card_mix_num_max", "2");
	restart();
	openQuests(*this);
	tapText(nextQuest);
	seeText("3/2");
	picture("materials");
	tap("btn_busho_menu");
	seePage(FooterPageID::warlordTop);
}

// --- helpers ---------------------------------------------------------------------------------------------------------

WALK(Helpers, AreSortedAndLookedAt)
{
	beginAtHome();
	openHelpers(*this);
	tap("img_card");
	see<BusyouInfoLayer>();
	tap("btn_back");
	tap("txt_name");
	see<GuildUserDetailLayer>();
	tap("btn_close");

	tap("btn_sort");
	back();
	seePage(FooterPageID::questHelpers);
	tap("btn_sort");
	tapText("カードLv");
	// Higher levels come first; equal ones may stand in either order.
	EXPECT_GE(parseInt(textOf("txt_busho_lv", 0)), parseInt(textOf("txt_busho_lv", 1)));
	tap("btn_sort_a4");
	picture("cavalry by level");
	// Kept to compare after the return, when both the order and the chosen kind must have been
	// restored.
	const std::string first = textOf("txt_name");

	tap("btn_mypage");
	seePage(FooterPageID::home);
	HelperOrder::forget(); // only the file knows
	openHelpers(*this);
	EXPECT_EQ(textOf("txt_sort"), "カードLv");
	EXPECT_EQ(textOf("txt_name"), first);
}

WALK(Helpers, MayBeNone)
{
	beginAtHome();
	answerNext("getHelperList", R"({"error_code": 0, "#helper": {}})");
	openHelpers(*this);
	see("img_nobody");
	picture("nobody");
}

WALK(Helpers, EndAStreakFirst)
{
	beginAtHome();
	openQuests(*this);
	// Put straight into the pool after the quest page has opened, so that a streak of three stands
	// there when a helper is tapped. The question then comes before his profile, and the profile
	// must still open once the streak has ended.
	Dictionary& pool = *dataPool().getPoolDictionary();
	pool.set("league_type", 2);
	pool.set("union_win_streak", 3);
	chooseRow(*this, nextQuest);
	seePage(FooterPageID::questHelpers);
	answerNext("battleConfirm", R"({"error_code": 0, "union_win_streak": 0})");
	tap("txt_name");
	tap("btn_yes");
	seeText("連勝を終了しました");
	tap("btn_ok");
	see<GuildUserDetailLayer>();
}

WALK(Helpers, ForDevelopers)
{
	beginAtHome();
	openHelpers(*this);
	openPage(FooterPageID::testHelpers);
	// Checks that each face has really been given its picture, and not just a place in the list.
	for (const Widget* const face : findAll("img_card"))
		EXPECT_TRUE(as<const ImageView>(face)->getFrame());
	picture("the list");
	tap("btn_select");
	see("btn_btlstart");
	picture("the choice");
	tap("btn_close");
	EXPECT_FALSE(shows("btn_btlstart"));
}
