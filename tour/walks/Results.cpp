// What follows a battle. The battles themselves are cut short: their enemies fall as they come, or the player's side
// gives way at once.
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/battle/Result/BattleResult.h"
#include "Classes/battle/Result/CastleOccerEffect.h"
#include "Classes/battle/Result/PlayerLevelUpEffect.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "Classes/battle/screenBattle.h"
#include "Classes/layer/DialogLayer.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "tour/Battles.h"
#include "tour/Walk.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <filesystem>

namespace {

// Quest numbers for battles::startQuest. Only discover() starts sideStory, and only the walk about
// endless records starts endlessQuest.
constexpr int sideStory = 1, firstQuest = 101, endlessQuest = 901;
// Taps here move a show along; they aim at no named button.
constexpr Point bareGround{20, 20};

// Reads the client's pool, whereas getPlayer() reads the server's books. Comparing the two shows
// whether a result page and the server agree.
int getInt(std::string_view path)
{
	return dataPool().getInt(path);
}

/// As a label shows a value of the server's.
std::string getBooked(Walk& walk, const std::string& path)
{
	return comController::addComma(parseInt64(walk.getPlayer(path)));
}

/// Merges into the pool, over the reply that has begun the battle.
void change(std::string_view json)
{
	// A failed ASSERT returns from this helper only; the walk that called it goes on with its next
	// line.
	ASSERT_TRUE(ZKNetConnection::commitDataPool(json));
}

/// With a helper who is nothing to the player yet.
void startWithStranger(Walk& walk, int quest)
{
	// Fetches the helper list and waits for it to arrive, since the loop below reads it from the
	// pool.
	EndpointRow::post("helper/getHelperList", nullptr, {}, {}, nullptr, -1);
	walk.settle();
	// The first helper with social_status 0 is taken and the battle starts with him. If there is
	// none, FAIL() ends this helper, but the calling walk still runs on without a battle.
	for (const Ref<Dictionary>& helper : Records::at("helper.helperProfile"))
		if (comController::getDictParamInt(helper, "social_status") == 0)
			return battles::startQuest(walk, quest, *comController::getDictParamString(helper, "player_user_id"));
	FAIL() << "no stranger offers his help";
}

/// Taps until the test holds.
void tapUntil(Walk& walk, const std::function<bool()>& test, std::string_view what)
{
	// The test runs before each tap, so nothing is tapped once it holds. The limit is 600 taps,
	// two frames apart, or 1200 frames.
	for (int taps = 0; taps < 600 && !test(); ++taps) {
		walk.getRobot().tap(bareGround);
		walk.frames(2);
	}
	// Passes at once if the loop ended because the test held. Otherwise this is what reports the
	// failure, under the given name, with hardly any further waiting.
	walk.until(test, what, 0.1);
}

// Needs a battle that has been started. It may follow startQuest directly, or a battles::enter()
// by the walk itself when something has to happen in the fight first.
void win(Walk& walk)
{
	battles::win(walk);
	battles::goToResult(walk);
}

// The counterpart of win(), with the same precondition. It stops at the beginning of the result,
// so a walk can still change() the pool before the dialogs come.
void lose(Walk& walk)
{
	battles::lose(walk);
	battles::goToResult(walk);
}

// A visible button is not enough: the result must also report its buttons as usable, or a tap
// could come too early. The result is looked up anew on each try.
void waitForButtons(Walk& walk)
{
	walk.until([&] { return walk.see<BattleResult>().isBaseButtonUsable() && walk.shows("btn_mypage"); }, "buttons",
	           40);
	walk.seconds(0.5);
}

// Any popup ends the wait, so a walk that expects a particular dialog must check its text or
// buttons itself.
void waitForDialog(Walk& walk)
{
	walk.until(DialogLayer::isShowedPopup, "a dialog", 40);
	walk.settle();
}

/// The button sends the player to that page of the hub.
void leave(Walk& walk, std::string_view button, int page)
{
	walk.tap(button);
	walk.seePage(page);
	walk.picture("the page after");
}

// The look for the layer comes first, so that btn_back is tapped on the card's page and not on
// whatever else might be showing.
void closeNewCard(Walk& walk)
{
	walk.see<BusyouInfoLayer>();
	walk.settle();
	walk.tap("btn_back");
}

} // namespace

// --- quests ----------------------------------------------------------------------------------------------------------

WALK(Results, AWonQuestIsBookedAsShown)
{
	// Every entry has 100 percent, which makes the spoils certain: a card of rarity 5, three of
	// item 14 and 1,200 of item 19. The checks below count on that.
	changeWorld("spoils.loot", R"([{"percent": 100, "rarity": 5}, {"percent": 100, "type": 2, "id": 14, "vol": 3},
		{"percent": 100, "type": 2, "id": 19, "vol": 1200}])");
	makePlayer();
	changePlayer("pc.exp", "28760"); // eight points before level 30
	changePlayer("pc.flag", "[]");
	beginAtHome();
	// Taken before the battle, because the page shows gains as well as totals and the gain can
	// only be checked as a difference.
	const int coins = getInt("pc.coin"), cards = getInt("pc.card_num");
	startWithStranger(*this, firstQuest);
	win(*this);

	see<PlayerLevelUpEffect>();
	seconds(3.5);
	picture("level-up");
	tap(bareGround);
	until([&] { return shows("img_pnl2"); }, "the cards");
	seconds(0.6);
	picture("cards");
	closeNewCard(*this);

	// This dialog comes because the helper was a stranger; with a friend there would be nobody to
	// send a request to.
	waitForDialog(*this);
	picture("friend request");
	tap("btn_yes");
	seeText("フレンド申請を送りました");
	tap("btn_ok");
	waitForButtons(*this);
	picture("items");
	seeText("×1,200");
	// The 1,200 from the spoils and three the player already had.
	EXPECT_EQ(getPlayer("pc.item.19"), "1203");
	// txt_money3 holds the new total and is compared with the server; txt_money2 holds the gain,
	// the pool's coins now less those before the battle.
	EXPECT_EQ(textOf("txt_money3"), getBooked(*this, "pc.coin"));
	EXPECT_EQ(textOf("txt_money2"), comController::addCommaAndPlus(getInt("pc.coin") - coins));
	EXPECT_EQ(textOf("txt_exp3"), comController::addCommaAndPlus(getInt("pc.exp") - 28760));
	EXPECT_GT(getInt("pc.card_num"), cards);

	// A swipe of 70 points is too short to turn the page, so the right arrow must still be there.
	// The next one, of 200 points, does turn it and brings up the left arrow.
	drag({500, 400}, {430, 400});
	seconds(0.7);
	EXPECT_TRUE(shows("btn_right")) << "a short swipe goes back";
	drag({500, 400}, {300, 400});
	const Point arrow = placeOf("btn_left");
	// Moving nine points on the arrow must still count as a click. It leads back to the first
	// page, where the right arrow shows again.
	drag(arrow, arrow + Point{9, 0}); // a click by a hand that isn't still
	see("btn_right");
	tap("btn_next");
	seePage(FooterPageID::questTop);
}

WALK(Results, OneLevelUpOpensTwoLessons)
{
	// Without spoils no card pages come between the level-up and the lessons.
	changeWorld("spoils.loot", "[]");
	makePlayer();
	changePlayer("pc.exp", "28760");
	beginAtHome();
	battles::startQuest(*this, firstQuest);
	// Replaces the server's next answer to this request, so it has to be set before the battle
	// ends. Boss 0 means no castle turns up, and both lessons are marked as begun.
	answerNext("occerCheck", R"({"error_code": 0, "raidbattle": {"raidboss_id": 0},
		"tutorial": {"is_castle_tutorial_started": 1, "is_dorvel_tutorial_started": 1}})");
	win(*this);
	see<PlayerLevelUpEffect>();
	// The order matters: tapUntil stops as soon as the first lesson's text shows, and the taps of
	// the second round then carry the player past it.
	for (const char* lesson : {"「攻城戦」に出られる", "「颯鼓戦」に出られる"}) {
		tapUntil(
		    *this, [&] { return showsText(lesson); }, lesson);
		picture("lesson");
	}
	tapUntil(
	    *this, [&] { return shows("btn_mypage"); }, "the buttons");
	leave(*this, "btn_next", FooterPageID::questTop);
}

WALK(Results, ALostQuestGivesAdvice)
{
	beginAtHome();
	const std::string coins = getPlayer("pc.coin");
	startWithStranger(*this, firstQuest);
	lose(*this);
	// Comes after the defeat but before the dialog. With room for no friends at all, the dialog
	// must say that the list is full.
	change(R"({"pc": {"friend_num_max": 0}})");
	waitForDialog(*this);
	seeText("フレンドの登録数がいっぱいです");
	picture("thanks");
	tap("btn_no");
	see("btn_75_03");
	settle();
	picture("advice");
	// The request behind btn_75_01 is refused. Once the dialogs are closed, the result must still
	// reach its buttons.
	refuseNext("Present");
	tap("btn_75_01");
	closeDialogs();
	waitForButtons(*this);
	picture("lost");
	EXPECT_EQ(getPlayer("pc.coin"), coins);
	leave(*this, "btn_bushomenu", FooterPageID::warlordTop);
}

WALK(Results, TheHelpersProfileOffersOnlyWhatWorksHere)
{
	beginAtHome();
	// This helper is passed on to the battle, and his name in the dialog afterwards opens the
	// profile.
	battles::startQuest(*this, firstQuest, battles::getSomeHelper(*this));
	win(*this);
	waitForDialog(*this);
	tap("txt_name");
	see("btn_thigh_skill");
	picture("profile");
	// Seen from a result, the profile must lack the present button, and the guild's name must
	// carry no link.
	EXPECT_FALSE(shows("btn_present"));
	EXPECT_FALSE(see("txt_user_guild").getByName("link_button"));
	tap("btn_thigh_skill");
	tap("btn_player_ginou");
	see("btn_kojo");
}

WALK(Results, AQuestListThatFailsLeadsHome)
{
	beginAtHome();
	battles::startQuest(*this, firstQuest);
	lose(*this);
	change(R"({"rookie_disp_flag": 1})"); // a notice of the day, which he has seen
	tapUntil(
	    *this, [&] { return shows("btn_75_close"); }, "advice");
	tap("btn_75_close");
	waitForButtons(*this);
	// Set only now, so that the refusal strikes the request made by btn_next and none before it.
	refuseNext("getQuestList");
	getRobot().tap(placeOf("btn_next"));
	seeText("できません。");
	getRobot().tap(placeOf("btn_ok"));
	seePage(FooterPageID::home);
	seconds(1);
	picture("home");
	// The flag in the pool is still 1, yet arriving at home by this detour must not open the
	// notice a second time.
	EXPECT_FALSE(shows("btn_close")) << "the notice comes again";
}

WALK(Results, OddRewardsAndRestlessFingers)
{
	// Four odd entries lead the list: a bare number, a card with an unknown id, an item with a
	// negative id and no amount, and a reward without an id whose amount is written as 2e9.
	std::string rewards =
	    R"(7, {"type": 21, "id": 99999, "new_fg": 1}, {"type": 2, "id": -4}, {"type": 5, "vol": 2e9})";
	// Adds 38 regular entries, two a round: the first gives item 1 and card 101, the last item 19
	// and card 1901. Each begins with a comma because the odd ones stand before it.
	for (int i = 1; i <= 19; ++i)
		rewards +=
		    format(R"(, {"type": 2, "id": %d, "vol": 999999}, {"type": 21, "id": %d, "vol": 99})", i, 100 * i + 1);
	// The server gives nothing itself; the rewards come from the pool below.
	changeWorld("spoils.loot", "[]");
	beginAtHome();
	battles::startQuest(*this, firstQuest);
	change(R"({"battle": {"review_disp_flag": 1, "reward": {"items": [)" + rewards + "]}}}");
	win(*this);
	// Comes from review_disp_flag, set in the pool above, and has to be declined before the
	// buttons appear.
	tapUntil(
	    *this, [&] { return shows("btn_no_write"); }, "the review");
	tap("btn_no_write");
	waitForButtons(*this);
	picture("items");
	tap("btn_right");
	see("btn_left");
	picture("cards");
	EXPECT_EQ(textOf("txt_exp4"), "-");
	tap("btn_mypage");
	seePage(FooterPageID::home);
}

WALK(Results, MissingArmaturesHoldNothingUp)
{
	makePlayer();
	// Brings the player to the brink of a level, so that the level-up show is due although its
	// files are gone.
	changePlayer("pc.exp", "28760");
	changeWorld("spoils.loot", "[]");
	beginAtHome();
	for (const char* show : {"7_2_1_result_effect", "7_2_2_player_lvup", "7_2_2_lvup_status"}) {
		// For example 7_2_2_player_lvup/7_2_2_player_lvup.ExportJson. The directory is joined
		// without a separator, so it must end in one. remove() returns false for a file that
		// doesn't exist, so a wrong path would pass unnoticed here.
		std::filesystem::remove(FileResource::getAnimetionFileDirectory() + format("%s/%s.ExportJson", show, show));
		allowWarning(show);
	}
	battles::startQuest(*this, firstQuest);
	win(*this);
	// The effect must still appear, and the taps must still get past it to the buttons.
	see<PlayerLevelUpEffect>();
	tapUntil(
	    *this, [&] { return shows("btn_mypage"); }, "the buttons");
	leave(*this, "btn_next", FooterPageID::questTop);
}

namespace {

/// Up to the moment at which it stands there.
void discover(Walk& walk, int rarity, int picture, const char* name)
{
	walk.beginAtHome();
	battles::startQuest(walk, sideStory);
	// The answer that makes a castle or boss appear. It must be in place before the defeat, as the
	// result builds on it. Rarity, picture and name come from the caller; 7200 seconds remain.
	walk.answerNext("occerCheck", format(R"({"error_code": 0, "pc": {"raid_open_count": 1}, "raidbattle": {
		"raidboss_id": 1, "raidboss_data": {"rarerity": %d, "gra_id": %d, "name": "%s", "level": 12, "hp": 216000,
		"attribute": 2, "remaintime": 7200}}})",
	                                     rarity, picture, name));
	lose(walk);
	waitForButtons(walk);
	walk.getRobot().tap(walk.placeOf("btn_next"));
	walk.see<CastleOccerEffect>();
	// The picture is taken earlier for rarity 0, the castle, than for a raid boss.
	walk.seconds(rarity == 0 ? 0.3 : 1);
	walk.picture("whirl");
	walk.see("btn_join");
	walk.seconds(2);
	// The two hours have begun to run, so the clock is below 02:00:00. The seconds are left open
	// because they depend on how long the show took.
	walk.seeText("01:59:");
	walk.picture("found");
}

} // namespace

WALK(Results, ACastleAppearsAndIsJoined)
{
	// Rarity 0 gives a castle; the walk below passes 2 for a raid boss.
	discover(*this, 0, 1, "霧ヶ岳城");
	leave(*this, "btn_join", FooterPageID::castleTop);
}

WALK(Results, ARaidBossAppearsAndIsLeft)
{
	discover(*this, 2, 5, "九尾の妖狐");
	// Closing the find leads back to the result, where a balloon keeps pointing to it. From there,
	// back() goes to the quests.
	tap("btn_close_2");
	see("img_castle_balloon");
	picture("afterwards");
	back();
	seePage(FooterPageID::questTop);
}

WALK(Results, AnEndlessQuestSetsRecords)
{
	// The three lists run in parallel: one of 101 with type 21, and three of 11 with type 2. The
	// second is the 3杯 looked for below, and rank 2 is the wave that earns them.
	changeWorld("rewards.endless_rewards",
	            R"([{"rank": 2, "item": [101, 11], "item_num": [1, 3], "item_type": [21, 2]}])");
	makePlayer();
	// Clears the earlier records, so that the second wave is a new one and its reward is still
	// due.
	changePlayer("notes.endless", "{}");
	beginAtHome();
	startWithStranger(*this, endlessQuest);
	screenBattle& battle = battles::enter(*this);
	// Giving up sooner would leave the reward for wave 2 unearned, and without a fallen enemy
	// there would be none to count.
	until([&] { return battle.getReachWaveNum() >= 2 && battle.getDefeatEnemy() > 0; }, "the second wave", 90);
	lose(*this);
	seeText("2陣到達達成！");
	seeText("3杯");
	settle();
	picture("reward");
	tap("btn_ok");
	tap("btn_no");
	waitForButtons(*this);
	see("img_icon_new2");
	picture("records");
	leave(*this, "btn_ranking", FooterPageID::endlessRanking);
}

// --- guild wars ------------------------------------------------------------------------------------------------------

WALK(Results, AGuildWarIsBookedAsShown)
{
	beginAtHome();
	battles::startGuildWar(*this);
	// The ally's points stand 647 below the largest 32-bit number, 2147483647, so that the points
	// won can push the sum past it. The winning streak of 3 becomes 4 on the page.
	change(R"({"union_battle": {"ally": {"point": 2147483000, "combo": 200}}, "pc": {"union_win_streak": 3},
		"battle": {"is_vanguard": 1, "is_overmatch": 1, "buun_flag": 1, "tenun_flag": 1, "atozonae_point": 120,
		"total_extra_effect_value": 50, "tuning_parameter": {"42": {"value": 50}}}})");
	const int before = getInt("pc.season_union_point");
	win(*this);
	waitForButtons(*this);
	picture("won");
	EXPECT_EQ(textOf("txt_win"), "4連勝");
	EXPECT_EQ(textOf("txt_pts9"), comController::addComma(parseInt(getPlayer("pc.season_union_point")) - before));
	// Commas are removed before parsing, and the addition is done in 64 bits, as the sum may not
	// fit an int.
	EXPECT_EQ(textOf("txt_pts12"),
	          comController::addComma(2147483000 + parseInt64(replaceAll(textOf("txt_pts11"), ",", ""))));
	tap("btn_help1");
	closeDialogs();
	// The first tap on btn_sokko meets this refusal and ends in a dialog. The second must go
	// through, so the button has to work again afterwards.
	refuseNext("Union");
	tap("btn_sokko");
	closeDialogs();
	tap("btn_sokko");
	seePage(FooterPageID::guildWarTop);
}

WALK(Results, AnEndlessWarIsSkippedAndLeft)
{
	beginAtHome();
	battles::startGuildWar(*this);
	change(R"({"league_type": 1, "battle": {"battle_type": 8, "actual_winstreak_rate": 300,
		"total_extra_effect_value": 0, "tuning_parameter": {"42": {"value": 0}}}})");
	win(*this);
	tapUntil(
	    *this, [&] { return shows("btn_mypage"); }, "the buttons");
	waitForButtons(*this);
	picture("won");
	refuseNext("battleConfirm");
	tap("btn_sokko");
	seeText("できません。");
	picture("refused");
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_pts71"), "- 倍");
	EXPECT_EQ(textOf("txt_pts82"), textOf("txt_pts1"));
	// Leaving ends the winning streak, so the page asks first and says so afterwards; only then
	// does it go home.
	tap("btn_mypage");
	tap("btn_yes");
	seeText("連勝を終了しました");
	tap("btn_ok");
	seePage(FooterPageID::home);
}

// --- sieges ----------------------------------------------------------------------------------------------------------

WALK(Results, AFirstAttackAsksWhoMaySee)
{
	beginAtHome();
	battles::startSiege(*this);
	change(R"({"battle": {"total_extra_effect_value": 30}})");
	battles::enter(*this);
	// The castle's unit exists only once the battle has been entered. The blow is struck directly,
	// which makes the damage exactly the 30,000 the result must show.
	castleUnit::findInstance()->damage(30000);
	lose(*this);
	// Comes after a first attack that leaves the castle standing: the player chooses who may see
	// it.
	until([&] { return shows("btn_guild"); }, "the question", 40);
	settle();
	picture("range");
	const int left = getInt("raid.raid_detail.hp"); // before the guild comes to help
	tap("btn_guild");
	seeText("「ギルド」に設定しました");
	tap("btn_ok");
	waitForButtons(*this);
	picture("standing");
	seeText("30,000 ダメージ");
	EXPECT_EQ(textOf("txt_hp1"), comController::addComma(left));
	leave(*this, "btn_castle", FooterPageID::castleTop);
}

WALK(Results, ACastleFalls)
{
	beginAtHome();
	battles::startSiege(*this);
	// The server's points before the victory; what it has added since must equal the gain in
	// txt_pts3.
	const int before = parseInt(getPlayer("notes.siege_points"));
	win(*this);
	tapUntil(
	    *this, [&] { return shows("btn_quest"); }, "the buttons");
	waitForButtons(*this);
	picture("fallen");
	seeText("討伐成功！");
	// A fallen castle has no time left to count down, so dashes stand in place of its clock.
	seeText("--:--:--");
	EXPECT_EQ(textOf("txt_pts3"), comController::addComma(parseInt(getPlayer("notes.siege_points")) - before));
	tap("btn_quest");
	seePage(FooterPageID::questTop);
}
