// The castle siege: its shows, its top page in each state, a castle's battle, and the pages behind them.
#include "tour/Walk.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Castle/CastleLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/battle/Unit/castleUnit.h"
#include "engine/base/Clock.h"
#include "model/MyUserData.h"
#include "net/QVDataPool.h"
#include "server/Calendar.h"
#include "tour/Battles.h"
#include "tour/SocialSteps.h"
#include "tour/WarlordSteps.h"
#include "util/comController.h"

namespace {

// Where the taps that carry a show along go in these walks.
constexpr Point middle{320, 480};

// Opens the siege with the given shows pending; by default there are none. They are set before the
// session begins, so that the first visit to the page already finds them.
void openSiege(Walk& walk, const std::string& shows = "{}")
{
	walk.changeWorld("siege.shows", shows);
	walk.beginAtHome();
	walk.tap("btn_etc");
	walk.seePage(FooterPageID::castleTop);
	walk.seconds(1);
}

// A positive way starts at 150 and a negative one at 750, so both stay on the screen for up to 600
// points: scroll(300) goes from 150 to 450. The finger keeps to x 6, at the edge, away from the
// buttons.
void scroll(Walk& walk, float way = 600)
{
	const float from = way > 0 ? 150 : 750;
	walk.drag({6, from}, {6, from + way}, 40);
	walk.seconds(1);
}

/// The player's own castle is the first.
void joinOwnCastle(Walk& walk)
{
	walk.tap("btn_join");
	walk.seePage(FooterPageID::castleEnemy);
}

/// From the castle's page to the last page before the battle.
void marchOut(Walk& walk)
{
	// Ends with the helper placed but btn_battlestart untouched, so that a walk can still change
	// something before the battle.
	walk.tap("btn_sortie");
	walk.seePage(FooterPageID::questHelpers);
	walk.tap("btn_select");
	warlords::placeHelper(walk);
}

// Stops after 80 taps, half a second apart, without failing, so the caller must check what it
// waited for.
void tapUntil(Walk& walk, const std::function<bool()>& test)
{
	for (int taps = 0; taps < 80 && !test(); ++taps) {
		walk.tap(Point{320, 700});
		walk.seconds(0.5);
	}
}

} // namespace

// --- the shows -------------------------------------------------------------------------------------------------------

WALK(Siege, EndsAndBeginsAnew)
{
	openSiege(*this, R"({"display_ranking": 1, "raid_initiation_flg": 1})");
	// While the show runs, the footer is hidden.
	EXPECT_FALSE(shows("btn_mypage"));
	// Each length is counted from the picture before it: about 0.8, 4.8, 9.2 and 12.6 seconds into
	// the show, plus what the pictures take. A change in the show's timing must be followed here.
	for (const auto& [stage, length] : {std::pair{"rank", 0.8}, {"ten", 4.0}, {"three", 4.4}, {"own", 3.4}}) {
		seconds(length);
		picture(stage);
	}
	seePage(FooterPageID::castleRanking);
	see("btn_back");

	// The final ranking has now been seen, so the tab leads to the top page, where the second
	// pending show, the start, comes up.
	tap("btn_etc");
	seePage(FooterPageID::castleTop);
	seconds(1);
	tap(middle);
	seconds(1);
	picture("start");
	back();
	EXPECT_EQ(find<CastleLayer>(), nullptr);
	tap(middle);
	see("btn_join");
	see("btn_mypage");
}

WALK(Siege, ARefusedFinalRankingLeadsToTheTop)
{
	openSiege(*this, R"({"display_ranking": 1})");
	// The show needs this answer. When it is refused, the player must still land on the top page
	// with the footer and the back button restored.
	refuseNext("getPlayerRaidRanking");
	tapUntil(*this, [&] { return showsText("できません。"); });
	closeDialogs();
	see("btn_join");
	see("btn_mypage");
	see("btn_back");
}

// --- the top page ----------------------------------------------------------------------------------------------------

WALK(Siege, CastlesAndHistory)
{
	openSiege(*this);
	// 38,400 points so far, with the next reward at 40,000. ACastleFalls builds on the same
	// numbers.
	EXPECT_EQ(textOf("txt_reward1"), "38,400");
	EXPECT_EQ(textOf("txt_reward2"), "40,000");
	picture("top");
	tap("btn_reload");
	tap("btn_guild_chat");
	picture("chat");
	tap("btn_log");
	picture("history tab");
	// Thanks given here must also close the button for the same record on the siege tab, which is
	// checked after the scroll.
	tap("btn_thanks");
	seeText("権兵衛さんに");
	closeDialogs();
	tap("btn_siege");
	scroll(*this);
	picture("boss");
	EXPECT_FALSE(see("btn_thanks").isTouchable()) << "the same record on the other tab";
	scroll(*this);
	picture("recent");
	tap("btn_more1011s");
	seePage(FooterPageID::castleHistory);
	picture("history");
	tap("btn_member_2", 1);
	seePage(FooterPageID::castleMembers);
	see("img_icon_win");
	picture("members");
	scroll(*this);
	picture("last members");
	tap("txt_name");
	see<GuildUserDetailLayer>();
}

WALK(Siege, NothingToAttack)
{
	// Both lists are emptied before the page opens: no castle to attack and no history. The
	// history tab can then not be touched.
	changeWorld("siege.at_hand", "[]");
	changeWorld("siege.past", "[]");
	openSiege(*this);
	seeText("まだ戦いの記録はありません。");
	EXPECT_FALSE(see("btn_log").isTouchable());
	picture("empty");

	// The siege itself is closed now, which gives another text than an open one without castles.
	// With no next beginning set either, the text changes once more.
	changeWorld("siege.top.location_state", "0");
	tap("btn_reload");
	seeText("現在、攻城戦は行われておりません。");
	picture("between sieges");
	changeWorld("siege.top.next_siege_begin", "0");
	tap("btn_reload");
	seeText("次の攻城戦に向けて戦力を整えろ!");
}

WALK(Siege, ANewPlayerWaitsForHisLesson)
{
	makePlayer("fresh");
	changePlayer("pc.castle_tutorial_status", "0");
	openSiege(*this, R"({"raid_initiation_flg": 1})");
	seeText("城攻めの手ほどきを受けると参戦できます");
	picture("too low");
	tap("btn_guild_chat");
	picture("chat without a guild");

	// The lesson is marked as done and the pending show removed, so that the reload leads straight
	// to the castles.
	changePlayer("pc.castle_tutorial_status", "2");
	changeWorld("siege.shows", "{}");
	tap("btn_reload");
	see("btn_join");
	scroll(*this);
	seeText("全体公開"); // another guild's raid boss
}

WALK(Siege, ACastleAndABossAtEveryStart)
{
	openSiege(*this);
	// The first castle has fallen and the second one's time is up, so the player has nothing left.
	// The restart must find him a new castle and a new boss.
	changePlayer("notes.castles.1.hp", "0");
	changePlayer("notes.castles.2.limit_time", "1");
	restart();
	tap("btn_etc");
	seeText("龍巻城");
	scroll(*this, 300);
	// The second button belongs to the boss, below the castle.
	tap("btn_join", 1);
	seePage(FooterPageID::castleEnemy);
	EXPECT_EQ(textOf("txt_castle1"), "赤鬼の頭領");
}

WALK(Siege, TooLateForTheBattle)
{
	// Each row names a field of the castle, its new value and the message it must lead to. The row
	// without a field closes the whole siege and has to come last, as no castle could be joined
	// after it.
	const std::tuple<const char*, const char*, const char*> ends[] = {{"hp", "0", "この城はもう落ちています。"},
	                                                                  {"limit_time", "1", "時間切れで終わりました。"},
	                                                                  {"", "", "攻城戦は行われておりません。"}};
	changeWorld("siege.at_hand", R"([{"finder": "", "kind": 2, "attackers": [["", 30]]}])"); // no free first attack
	openSiege(*this);
	// Must be the same after every round: an attack that comes too late costs no points.
	const std::string points = getPlayer("pc.ap_time");
	for (const auto& [key, value, text] : ends) {
		joinOwnCastle(*this);
		marchOut(*this);
		// The id is read from the pool each time, as each round joins another castle than the one
		// just ended.
		if (*key)
			changePlayer("notes.castles." + *dataPool().getString("raid.raidbattle_id") + "." + key, value);
		else
			changeWorld("siege.top.location_state", "0");
		tap("btn_battlestart");
		seeText(text);
		closeDialogs();
		seePage(FooterPageID::castleTop);
		see("btn_mypage");
		see("btn_back");
		EXPECT_EQ(getPlayer("pc.ap_time"), points) << text;
	}
}

WALK(Siege, PaysWoundsAndFindsTheDamage)
{
	changeWorld("siege.at_hand",
	            R"([{"finder": "20000001", "kind": 4, "rare": 1, "range": 1, "attackers": [["", 5]]}])");
	openSiege(*this);
	// Points as they stand before the attack; 5 of them must be gone at the end.
	const int points = MyUserData::getMyData()->calcApNow();
	const std::string before = textOf("txt_hp1");
	tap("btn_join");
	marchOut(*this);
	tap("btn_battlestart");
	battles::enter(*this);
	castleUnit& boss = *castleUnit::findInstance();
	// Waits for real damage from the fight. Without it the castle's strength would be unchanged,
	// and the comparison at the end would prove nothing.
	until([&] { return boss.getHP() < boss.getBattleStartHP(); }, "a wound", 120);
	battles::lose(*this);
	// boss refers to a unit of the battle, so its strength has to be read before the battle gives
	// way to the result.
	const std::string left = comController::addComma(boss.getHP());
	battles::goToResult(*this);
	tapUntil(*this, [&] { return shows("btn_castle"); });
	closeDialogs();
	tap("btn_castle");
	seePage(FooterPageID::castleTop);
	closeDialogs();
	EXPECT_EQ(MyUserData::getMyData()->calcApNow(), points - 5);
	EXPECT_EQ(textOf("txt_hp1"), left);
	EXPECT_NE(left, before);
}

WALK(Siege, ACastleHasGoneMeanwhile)
{
	openSiege(*this);
	// The page has already been loaded, so it still offers a castle that no longer stands on the
	// server. Joining must be turned down and the list renewed.
	changeWorld("siege.at_hand", "[]");
	changePlayer("notes.castles.1.hp", "0");
	tap("btn_join");
	seeText("この城はもう落ちています。");
	closeDialogs();
	// The renewed list begins with the raid boss, since the castle before it has been dropped.
	until([&] { return textOf("txt_castle1").starts_with("赤鬼の頭領"); }, "the list without it");
	tap("btn_member_1");
	seePage(FooterPageID::castleMembers);
	EXPECT_FALSE(shows("btn_member_1"));
	picture("members of a raid boss");
	tap("btn_join");
	seePage(FooterPageID::castleEnemy);
	EXPECT_FALSE(shows("btn_open")) << "only its finder's";
	picture("raid boss");
	scroll(*this);
	picture("attackers");
}

// --- a castle --------------------------------------------------------------------------------------------------------

WALK(Siege, ACastleFalls)
{
	// The others have points enough by then to be overtaken.
	clock::setUnixSeconds(server::calendar::getWeek(clock::getUnixSeconds()).end - 1800);
	openSiege(*this);
	const int rank = parseInt(getPlayer("pc.raid_ranking"));
	joinOwnCastle(*this);
	// The first attack on one's own castle is free.
	EXPECT_EQ(textOf("txt_bp1"), "0消費");
	picture("castle");
	// After a refused helper list the player stays with the castle, and the same button must work
	// a second time.
	refuseNext("getHelperList");
	tap("btn_sortie");
	closeDialogs();
	seconds(1);
	tap("btn_sortie");
	seconds(0.5);
	picture("sortie");
	seePage(FooterPageID::questHelpers);
	// The mode of a siege battle, which must already be chosen when the helpers are shown.
	EXPECT_EQ(SceneController::sharedController().getSelectBattleMode(), "4");
	tap("btn_select");
	warlords::placeHelper(*this);
	tap("btn_battlestart");
	battles::enter(*this);
	battles::win(*this);
	battles::goToResult(*this);
	tapUntil(*this, [&] { return shows("btn_castle"); });
	seeText("助っ人へのお礼");
	closeDialogs();
	seconds(1);
	picture("damage");
	EXPECT_EQ(textOf("txt_pts3"), "15,000");
	tap("btn_castle");
	seePage(FooterPageID::castleTop);

	seeText("40,000pt達成！");
	picture("reward");
	closeDialogs();
	// 38,400 and the 15,000 just won make 53,400. That passes the 40,000 of the reward announced
	// above.
	EXPECT_EQ(textOf("txt_reward1"), "53,400");
	tap("btn_log");
	EXPECT_EQ(textOf("txt_castle1"), "龍巻城");
	see("img_icon_win");
	tap("btn_member_2");
	seePage(FooterPageID::castleMembers);
	EXPECT_EQ(textOf("txt_num1"), "1回");
	EXPECT_EQ(textOf("txt_num2"), "15,000");
	back();
	seePage(FooterPageID::castleTop);
	// Coming back to the top page must not announce the reward again.
	EXPECT_FALSE(showsText("達成")) << "once";

	tap("btn_ranking");
	seePage(FooterPageID::castleRanking);
	seeText("53,400P");
	// Reads the last of the labels with this name, at index size minus one. A smaller number is a
	// better rank, so it must lie below the one from before the battle.
	EXPECT_LT(parseInt(textOf("dgtxt_num40", int(findAll("dgtxt_num40").size()) - 1)), rank);
}

WALK(Siege, CallsForHelpAndPays)
{
	changeWorld("siege.at_hand", R"([{"finder": "", "kind": 2, "attackers": [["", 30]]}])");
	makePlayer();
	// Set to the present moment, this leaves the player with fewer points than the 5 an attack
	// costs, which stops the sortie at the end.
	changePlayer("pc.ap_time", std::to_string(clock::getUnixSeconds()));
	openSiege(*this);
	joinOwnCastle(*this);
	tap("btn_open");
	tap("btn_guild_2");
	confirm(*this, "公開範囲を変更しました。");
	EXPECT_EQ(textOf("txt_castle6"), "ギルド");
	EXPECT_NE(getPlayer("notes.castles.1.attackers.20000001"), "null") << "a guild mate has come";
	// The second time the range widens from the guild to everyone. There is nothing wider, so the
	// button can no longer be touched.
	tap("btn_open");
	confirm(*this, "公開範囲を変更しました。");
	EXPECT_FALSE(see("btn_open").isTouchable());
	tap("btn_list");
	seeText("全体公開");

	joinOwnCastle(*this);
	tap("btn_change");
	seePage(FooterPageID::formation);
	tap("btn_back");
	seePage(FooterPageID::castleEnemy);
	EXPECT_EQ(textOf("txt_bp1"), "5消費");
	tap("btn_sortie");
	seconds(3);
	// The sortie must not lead on to the helpers; the player is kept on the castle's page.
	EXPECT_EQ(getPageID(), FooterPageID::castleEnemy) << "too few points";
	picture("recovery");
}

// --- rewards and rules -----------------------------------------------------------------------------------------------

WALK(Siege, RewardsAndRules)
{
	openSiege(*this);
	tap("btn_reward");
	seePage(FooterPageID::castleRewards);
	see("img_sumi");
	picture("points");
	tap("btn_reward2");
	picture("ranks");
	tap("btn_card1");
	see("btn_loupe");
	tap("btn_back");
	// The first way back is refused and ends in a dialog; the second must reach the top page.
	refuseNext("createRaidIndex");
	back();
	closeDialogs();
	back();
	seePage(FooterPageID::castleTop);

	tap("btn_explain");
	seePage(FooterPageID::castleRules);
	picture("rules");
	tap("btn_schedule");
	seeText("の開戦日程");
	picture("dates");
	tap("btn_battle_tips");
	picture("advice");
	tap("btn_schedule");
	tap("btn_sokko");
	seePage(FooterPageID::castleTop);
	openPage(FooterPageID::castleDetail);
	picture("kept free");
}
