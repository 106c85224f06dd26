// The guild war: its top page in each state of the league, the attack, the pages behind it, and the league's shows.
#include "tour/Walk.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/Camp/UnitAvatarMessageLayer.h"
#include "Classes/WithFooterScene/Common/Recovery/BPRecoveryLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/battle/Result/BattleResult.h"
#include "engine/base/Clock.h"
#include "server/Calendar.h"
#include "tour/Battles.h"
#include "tour/SocialSteps.h"
#include "tour/WarlordSteps.h"

namespace {

/// The top page takes input once it has looked for its dialogs.
void tapWar(Walk& walk)
{
	walk.tap("btn_kassen");
	walk.seePage(FooterPageID::guildWarTop);
	walk.seconds(1);
}

server::calendar::Period getToday()
{
	// The result follows the clock, so setting the clock past the end of a day changes which day
	// this returns.
	return server::calendar::getDay(clock::getUnixSeconds());
}

/// When members of both guilds have fought, and four hours are left.
void goToEvening()
{
	// 4 * 3600 is 14,400 seconds, which the page shows as 04:00:00.
	clock::setUnixSeconds(getToday().end - 4 * 3600);
}

/// To the top page, without the show of the league's start.
void openWar(Walk& walk)
{
	// The clock is set before home opens, so that home and the war's page start with the same
	// evening.
	goToEvening();
	walk.changeWorld("war.shows.league_initiation_flg", "0");
	walk.beginAtHome();
	tapWar(walk);
}

void openOpponent(Walk& walk)
{
	openWar(walk);
	walk.tap("btn_sortie");
	walk.seePage(FooterPageID::guildWarOpponent);
}

void scroll(Walk& walk)
{
	// The finger moves 670 units along the left edge, and the second after it gives the list time
	// to come to rest.
	walk.drag({14, 130}, {14, 800}, 40);
	walk.seconds(1);
}

void beginShow(Walk& walk, const std::string& flag)
{
	// Replaces the whole object, so that no other show comes in between: "display_ranking" gives
	// {"display_ranking": 1}. A change to a single flag, as in openWar, would leave the others as
	// they are.
	walk.changeWorld("war.shows", "{\"" + flag + "\": 1}");
	walk.beginAtHome();
	walk.tap("btn_kassen");
	walk.seePage(FooterPageID::guildWarTop);
}

constexpr Point middle{320, 480};

} // namespace

// --- the states of the league ----------------------------------------------------------------------------------------

WALK(GuildWar, Running)
{
	// Set before the combo, whose end is counted from now. openWar sets the same evening again, so
	// the ten minutes still lie ahead when the page opens.
	goToEvening();
	makePlayer();
	changePlayer("notes.war", R"({"combo": 3, "combo_end": "now+10m"})");
	openWar(*this);
	seeText("3コンボ発生中!");
	EXPECT_NE(textOf("txt_own5"), "0 P");
	picture("top");
	drag({14, 300}, {14, 560}, 40);
	picture("own part");
	for (const char* part : {"img_base2", "img_pnl_log", "img_pnl_schedule", "btn_more812"}) {
		scrollTo(*this, part);
		picture(part);
	}
	scrollTo(*this, "txt_guild31");
	// The amount is split over two labels, so they are joined before comparing.
	EXPECT_EQ(textOf("txt_guild3") + textOf("txt_guild31"), "登用札2枚") << "for the 20th victory";
	back();
	seePage(FooterPageID::home);
}

WALK(GuildWar, Before)
{
	// This number decides which form the top page takes. The walks here set 2 before the start, 3
	// when the battle is decided, 4 while waiting for an opponent and 12 when the guild stays out.
	changeWorld("war.top.league_entry_status", "2");
	openWar(*this);
	picture("top");
	scroll(*this);
	scroll(*this);
	see("img_match_pnl1");
	picture("below");
	for (int i = 0; i < 3; ++i)
		drag({14, 800}, {14, 130});
}

WALK(GuildWar, Won)
{
	changeWorld("war.top.league_entry_status", "3");
	changeWorld("war.top.guild_rankup", "1");
	makePlayer();
	// The points are kept under the number of the day. It may be read before openWar moves the
	// clock, because the evening belongs to the same day.
	changePlayer("notes.war.points." + std::to_string(getToday().number), "200000");
	openWar(*this);
	see("img_logo_win");
	picture("top");
	scroll(*this);
	picture("standing");
	scrollTo(*this, "img_pnl_record");
	picture("contribution");
	scrollTo(*this, "btn_exchange");
	tap("btn_exchange");
	seePage(FooterPageID::medalExchange);
}

WALK(GuildWar, LostInTheTopLeague)
{
	changeWorld("war.top.league_entry_status", "3");
	changeWorld("war.top.league_type", "1");
	changeWorld("war.shows", "{}");
	// The day has just begun, so nobody has fought and the log must be empty. openWar would set
	// the evening, when both guilds have, so its steps are taken singly here.
	clock::setUnixSeconds(getToday().begin);
	beginAtHome();
	tapWar(*this);
	see("img_logo_lose");
	picture("top");
	tap("btn_log");
	seeText("まだ戦いの記録はありません。");
	picture("no log");
}

WALK(GuildWar, Waiting)
{
	changeWorld("war.top.league_entry_status", "4");
	changeWorld("war.battles", "[]");
	openWar(*this);
	see("img_logo_wait");
	scrollTo(*this, "txt_next_time");
	seeText("マッチング待ち");
	scroll(*this);
	picture("below");
	EXPECT_FALSE(shows("img_pnl_reward"));
}

WALK(GuildWar, NotTakingPart)
{
	changeWorld("war.top.league_entry_status", "12");
	openWar(*this);
	seeText("現在は参戦していません。");
	EXPECT_FALSE(see("btn_log").isTouchable());
	picture("top");
}

WALK(GuildWar, TooYoungToFight)
{
	makePlayer();
	// One level below the 13 that the page asks for: the button is there but can't be used.
	changePlayer("pc.level", "12");
	changePlayer("pc.exp", "0");
	openWar(*this);
	EXPECT_FALSE(see("btn_sortie").isTouchable());
	seeText("レベル13から\n参戦できます");
	picture("not yet");
	scrollTo(*this, "txt_lv13");
	picture("no rewards yet");
}

WALK(GuildWar, EndsWhileItsPageIsOpen)
{
	openWar(*this);
	EXPECT_EQ(textOf("txt_timeleft"), "04:00:00");
	// A minute past the end, the countdown must stand at zero and not run on below it. Two frames
	// let the open page notice the new time.
	clock::setUnixSeconds(getToday().end + 60);
	frames(2);
	EXPECT_EQ(textOf("txt_timeleft"), "00:00:00");
	EXPECT_FALSE(shows("img_sortie_ballon"));
	picture("no combo");
	clock::setUnixSeconds({});
	back();
	seePage(FooterPageID::home);
}

WALK(GuildWar, OpensWithItsDialogs)
{
	changeWorld("war.top.rookie_cheer", R"({"cheer_flg": 1, "bp": 20, "item_list": [{"item_id": 9, "item_num": 2}]})");
	makePlayer();
	changePlayer("notes.war.news",
	             R"({"pc": {"daily_mission_flag": 1, "league_mission_flag": 1, "joins_mission_flag": 1},
		"guild": {"just_league_wins_bonus_id": 302, "just_league_wins_bonus_num": 1, "just_league_wins_bonus_type": 21,
		"just_joins_bonus": [{"item_id": 4, "item_num": 1, "item_type": 2, "battle_count": 5},
		{"item_id": 5, "item_num": 2, "item_type": 2, "battle_count": 10}]}})");
	openWar(*this);
	// The dialogs must come in this order: the two items of the cheer, the bonus for victories,
	// then one for each entry of just_joins_bonus, with 5 and 10 battles.
	for (const char* text : {"握り飯　2個", "18勝達成！", "5回達成！", "10回達成！"}) {
		seeText(text);
		settle();
		picture(text);
		tap("btn_ok");
		seconds(0.6);
	}
	// Works when no fifth dialog covers the footer.
	tap("btn_mypage");
	seePage(FooterPageID::home);
}

WALK(GuildWar, ALongGuildNameFits)
{
	makePlayer();
	// Twenty characters, as many as the settings page keeps of a name.
	changePlayer("notes.guild_settings", R"({"name": "天下に名だたる千本桜の花の下に集う者たち"})");
	beginShow(*this, "display_rankup_animation");
	tap("btn_skip");
	seconds(2.2);
	picture("in a show");
	tap(middle);
	seconds(1);
	for (const char* const label : {"txt_guild_name", "txt_own1"})
		EXPECT_LE(see(label).getSize().width * see(label).getScaleX(), 270) << label;
	picture("top");
}

WALK(GuildWar, BalloonsKeepClearOfTheTiles)
{
	openWar(*this);
	// At least one balloon has to be there, or the loop below might find nothing to measure.
	see<UnitAvatarMessageLayer>();
	// The room for balloons, from 48 inside btn_map to 48 inside btn_explain, in world coordinates
	// so that nodes with different parents can be compared.
	const float left = see("btn_map").toWorld({48, 0}).x, right = see("btn_explain").toWorld({-48, 0}).x;
	for (int second = 0; second < 30; ++second, seconds(1))
		for (const Ref<Node>& node : getNodes())
			if (const auto* const balloon = as<UnitAvatarMessageLayer>(node)) {
				// The area may begin left or right of the balloon's own origin: with the origin at
				// 300, an area.x of -90 and a width of 180, it reaches from 210 to 390.
				const float from = balloon->toWorld({}).x + balloon->getArea().x;
				EXPECT_TRUE(from >= left && from + balloon->getArea().width <= right) << from;
			}
}

// --- the attack ------------------------------------------------------------------------------------------------------

WALK(GuildWar, Sortie)
{
	openOpponent(*this);
	seconds(1);
	picture("opponent");
	const std::string first = textOf("txt_player1"), foot = textOf("txt_power1");
	tap("txt_player1");
	EXPECT_EQ(textOf("txt_heika"), foot) << "his profile has the same deck";
	tap("btn_close");
	tap("btn_enemy_cahnge_0");
	// The name is read once the page is the opponent's again, since && stops before it otherwise.
	// A changed name then tells the new opponent from the old.
	until([&] { return getPageID() == FooterPageID::guildWarOpponent && textOf("txt_player1") != first; },
	      "another opponent");

	// The first attack fails for want of helpers. After its dialog the page must be usable again,
	// so that the second attack gets through.
	refuseNext("getHelperList");
	tap("btn_attack_full");
	closeDialogs();
	seconds(1);
	getRobot().tap(placeOf("btn_attack_full"));
	getRobot().back(); // counts neither while the helpers are fetched, nor in the show
	until([&] { return !shows("img_balloon1"); }, "the show");
	seconds(0.8);
	picture("face to face");
	// Pressed at this point, the key must not bring back the opponent: the helpers come next.
	back();
	seePage(FooterPageID::questHelpers);
	EXPECT_EQ(SceneController::sharedController().getSelectBattleMode(), "5");
}

WALK(GuildWar, AVictoryCounts)
{
	makePlayer();
	// One short of 20, so that the victory below also brings the bonus dialog that the top page
	// opens with.
	changePlayer("pc.match_wins", "19");
	openWar(*this);
	const std::string before = textOf("txt_own5");
	tap("btn_sortie");
	seePage(FooterPageID::guildWarOpponent);
	const std::string rival = textOf("txt_player1");
	tap("btn_attack_normal");
	seePage(FooterPageID::questHelpers);
	// Going back and attacking again makes sure that the first attempt leaves nothing behind that
	// blocks the second.
	back();
	seePage(FooterPageID::guildWarOpponent);
	tap("btn_attack_normal");
	seePage(FooterPageID::questHelpers);
	picture("helpers");
	tap("btn_select");
	warlords::placeHelper(*this);
	picture("formation");
	tap("btn_battlestart");
	battles::enter(*this);
	battles::win(*this);
	battles::goToResult(*this);
	EXPECT_EQ(getPlayer("pc.bp"), "40");
	seeText("助っ人にお礼を伝えますか？");
	tap("btn_no");
	until([&] { return see<BattleResult>().isBaseButtonUsable() && shows("btn_sokko"); }, "buttons", 40);
	picture("result");
	// Read here because the page is gone afterwards: the guild's score must be found on the top
	// page, and the player's own points in the log.
	const std::string own = textOf("txt_pts9"), score = textOf("txt_pts12");

	tap("btn_sokko");
	seeText("20勝達成！");
	closeDialogs();
	// Equality with the result isn't enough: the score must also differ from the one before the
	// battle.
	EXPECT_NE(score + " P", before);
	EXPECT_EQ(textOf("txt_own5"), score + " P");
	tap("btn_log");
	picture("in the log");
	EXPECT_EQ(textOf("txt_log11"), "信太郎");
	EXPECT_EQ(textOf("txt_log15"), rival);
	EXPECT_EQ(textOf("txt_gp1"), own);
	// The first entry is the player's own victory, and he can't cheer himself.
	EXPECT_FALSE(see("btn_cheer").isTouchable());
}

WALK(GuildWar, AttacksThatDontStart)
{
	makePlayer();
	changePlayer("pc.bp", "10");
	openWar(*this);
	changeWorld("war.battles", "[]");
	tap("btn_sortie");
	seeText("対戦できる相手がいません。");
	closeDialogs();

	// Kept before the clock moves: once it is past the end, getToday() would give the next day.
	const std::int64_t end = getToday().end;
	changeWorld("war.battles", "[0]");
	clock::setUnixSeconds(end - 170);
	tap("btn_sortie");
	seePage(FooterPageID::guildWarOpponent);
	// The warning comes with less than three minutes left, here 170 seconds. The refusal keeps the
	// attack from leading away, because the next steps need the same page.
	refuseNext("getHelperList");
	tap("btn_attack_normal");
	seeText("まもなく終戦");
	closeDialogs();

	clock::setUnixSeconds(end + 60);
	tap("btn_attack_normal");
	seeText("今回の颯鼓戦は終了しました。");
	closeDialogs();
	// Back to the last moment of the war: with 10 points left, the full attack must offer to
	// refill them.
	clock::setUnixSeconds(end);
	tap("btn_attack_full");
	see<BPRecoveryLayer>();
	back();
	seconds(1);
	EXPECT_EQ(getPageID(), FooterPageID::guildWarOpponent);
}

WALK(GuildWar, LeftBeforeTheReply)
{
	openOpponent(*this);
	const Point attack = placeOf("btn_attack_normal");
	getRobot().tap(attack);
	// Changes the page straight after the tap, before the reply can come. When it does, it must
	// neither move the hub nor open anything over the menu.
	getHub().setPage(FooterPageID::menu);
	seePage(FooterPageID::menu);
	seconds(3);
	EXPECT_EQ(getHub().getPosition(), Point{});
	back();
	seePage(FooterPageID::home);
}

WALK(GuildWar, EndlessLeague)
{
	changeWorld("war.top.league_type", "2");
	makePlayer();
	// Three victories so far, so the page announces the bonus for the fourth.
	changePlayer("pc.union_win_streak", "3");
	openOpponent(*this);
	seeText("4連勝ボーナス300Ｐ");
	see("img_mask1");
	EXPECT_FALSE(shows("btn_attack_full"));
	EXPECT_EQ(textOf("txt_power1", 1), "6,414") << "the foot soldiers, without the fallen one";
	EXPECT_EQ(textOf("txt_power2", 1), "0");
	picture("a streak");

	back();
	seeText("連勝は終了します。");
	// The first attempt to end the series is refused and must leave the 3 untouched; the second
	// goes through and sets it to 0.
	refuseNext("battleConfirm");
	tap("btn_yes");
	closeDialogs();
	EXPECT_EQ(getPlayer("pc.union_win_streak"), "3");
	back();
	tap("btn_yes");
	seeText("連勝を終了しました。");
	tap("btn_ok");
	seePage(FooterPageID::guildWarTop);
	EXPECT_EQ(getPlayer("pc.union_win_streak"), "0");
}

WALK(GuildWar, AnInterruptedSeriesGoesOnAfterARestart)
{
	changeWorld("war.top.league_type", "2");
	makePlayer();
	changePlayer("pc.union_win_streak", "3");
	openOpponent(*this);
	// Restarts with an opponent still open. Saying yes at the login must lead straight back to
	// him, with the streak of 3 kept.
	restartAtTitle();
	tap("btn_start");
	seeText("戦闘中の無限颯鼓戦があります。");
	tap("btn_yes");
	seePage(FooterPageID::guildWarOpponent);
	seeText("4連勝ボーナス300Ｐ");
	seeText("5消費");
	EXPECT_FALSE(shows("btn_attack_full"));
}

// --- the pages behind the top ----------------------------------------------------------------------------------------

WALK(GuildWar, LogCheerAndChat)
{
	goToEvening();
	makePlayer();
	// Room is left below the limit of 50, so that cheering a member can be seen to give one point:
	// 30/50 becomes 31/50.
	changePlayer("pc.bp", "30");
	openWar(*this);
	tap("btn_guild_chat");
	seconds(1);
	picture("chat");
	tap("btn_log");
	picture("log tab");
	const std::string member = textOf("txt_log11"), deed = textOf("txt_log13");
	tap("btn_detail");
	EXPECT_EQ(textOf("txt_log13"), deed);
	picture("detail");
	tap("btn_ok");
	scroll(*this);
	scroll(*this);
	tap("btn_more");
	seePage(FooterPageID::guildWarLog);
	picture("log");
	seeText("30/50");
	tap("btn_cheer");
	seeText(member + "さん");
	seeText("31/50");
	closeDialogs();
	back();
	seePage(FooterPageID::guildWarTop);

	seconds(1);
	scrollTo(*this, "btn_appeal");
	tap("btn_appeal");
	seeText("援軍要請");
	closeDialogs();
	// The call for help can be sent once; the button stays, but takes no more taps.
	EXPECT_FALSE(see("btn_appeal").isTouchable());
}

WALK(GuildWar, ABeginnersFirstWordRefreshesTheGuild)
{
	makePlayer();
	changePlayer("pc.rookie", "5");
	openWar(*this);
	tap("btn_guild_chat");
	const int before = parseInt(textOf("dgtxt_rp"));
	say(*this, "はじめまして！");
	seeText("戦P");
	picture("refreshed");
	EXPECT_EQ(parseInt(textOf("dgtxt_rp")), before + 10);
	EXPECT_FALSE(shows("img_header_time")) << "one clock is enough";
}

WALK(GuildWar, LeadsToOtherPages)
{
	openWar(*this);
	// The first pair is written out because the type of the others is deduced from it.
	for (const auto& [button, page] : {std::pair{"txt_guild_name", FooterPageID::guildTop},
	                                   {"btn_column_rank", FooterPageID::guildMembers},
	                                   {"btn_guildlog", FooterPageID::guildLog},
	                                   {"btn_ranking", FooterPageID::guildWarRanking},
	                                   {"btn_timezone", FooterPageID::guildSettings},
	                                   {"btn_commander", FooterPageID::guildWarSchedule},
	                                   {"btn_guild", FooterPageID::otherGuildTop}}) {
		scrollTo(*this, button);
		tap(button);
		seePage(page);
		tapWar(*this);
	}
}

WALK(GuildWar, TheRivalsSchedule)
{
	openWar(*this);
	tap("txt_enemy1");
	seePage(FooterPageID::otherGuildTop);
	scrollTo(*this, "btn_record");
	tap("btn_record");
	seePage(FooterPageID::otherGuildWarSchedule);
	seeText("千本桜");
	// Choosing is for the own schedule; the rival's can merely be read.
	EXPECT_FALSE(shows("btn_yes"));
	scroll(*this);
	picture("its end");
	back();
	seePage(FooterPageID::otherGuildTop);
	back();
	// The way back goes over the rival's page to the own guild's, which must have loaded its own
	// figures again.
	seePage(FooterPageID::guildTop);
	scrollTo(*this, "txt_first");
	EXPECT_EQ(textOf("txt_first"), "5") << "the own guild's victories, not the rival's";
	picture("the own results");
}

WALK(GuildWar, RulesAndSchedule)
{
	openWar(*this);
	tap("btn_explain");
	seePage(FooterPageID::guildWarRules);
	picture("rules");
	tap("btn_tenka");
	picture("top league");
	tap("btn_battle_tips");
	picture("tips");
	tap("btn_schedule");
	picture("leagues");
	tap("btn_detail_03");
	seePage(FooterPageID::guildWarSchedule);
	tap("btn_yes", 1);
	EXPECT_TRUE(see("btn_yes", 1).isFocused());
	EXPECT_TRUE(getPlayer("notes.war.vanguard").ends_with(":1}"));
	picture("schedule");
	scroll(*this);
	// The place is kept as a point, and the tap goes to that point and not to a name, so that the
	// walk itself doesn't scroll the list.
	const Point last = placeOf("btn_yes", 2);
	tap(last);
	EXPECT_EQ(placeOf("btn_yes", 2), last); // the list stays where it is
	back();
	seePage(FooterPageID::guildWarRules);

	changeWorld("war.battles", "[]");
	tap("btn_detail_01");
	seeText("現在、颯鼓戦に参戦していません");
	settle();
	picture("no schedule");
	back();
	tap("btn_battle_tips");
	tap("btn_chat");
	seePage(FooterPageID::guildWarTop);
	EXPECT_TRUE(see("btn_guild_chat").isFocused());
}

WALK(GuildWar, Rewards)
{
	openWar(*this);
	scrollTo(*this, "btn_reward2");
	tap("btn_reward2");
	seePage(FooterPageID::guildWarRewards);
	tap("btn_class3");
	seeText("90個");
	picture("class S");
	tapBeside("btn_card1", "白峰氷雨");
	picture("a card");
	tap("btn_back");
	for (const char* part : {"ranks", "players", "counts"}) {
		scroll(*this);
		picture(part);
	}
	back();
	seePage(FooterPageID::guildWarTop);
}

// --- the shows -------------------------------------------------------------------------------------------------------

WALK(GuildWar, LeagueStarts)
{
	beginShow(*this, "league_initiation_flg");
	tap(middle); // too early
	// The name is worked out from the same clock that the show uses, so the walk holds in whatever
	// week it runs.
	seeText(server::calendar::getNameOfWeek(clock::getUnixSeconds()));
	seconds(1);
	picture("start");
	tap(middle);
	see("btn_sortie");
}

WALK(GuildWar, TopLeagueStarts)
{
	changeWorld("war.top.league_type", "1");
	beginShow(*this, "league_initiation_flg");
	seconds(3.5);
	picture("start");
	tap(middle);
	see("btn_sortie");
}

WALK(GuildWar, EndlessLeagueStartsOnItsOwnPage)
{
	changeWorld("war.top.league_type", "2");
	openWar(*this);
	openPage(FooterPageID::leagueStart);
	// The key must not end the show, which still has to run and close with a tap.
	back();
	seconds(4);
	picture("start");
	tap(middle);
	see("btn_sortie");
}

WALK(GuildWar, RanksUp)
{
	beginShow(*this, "display_rankup_animation");
	seconds(0.7);
	picture("before");
	tap("btn_skip");
	seconds(2.2);
	picture("after");
	tap(middle);
	see("btn_sortie");
}

WALK(GuildWar, FinalRanking)
{
	makePlayer();
	changePlayer("pc.season_union_point", "99000");
	beginShow(*this, "display_ranking");
	refuseNext("rankingGuild");
	// Looks the show up anew at each call and gives null while there is none, which is what until
	// waits on.
	const auto getShow = [&] { return getHub().getPopupContainer()->getChildByTag<Armature>(10); };
	until(getShow, "the show");
	for (const auto& [stage, lastSkip] : {std::pair{"anim1_1", 47}, {"anim2_1", 47}, {"anim3", 82}, {"anim4_1", 52}}) {
		// ASSERT ends the walk here. With the wrong stage playing, the loop below would wait for a
		// frame that may not come.
		ASSERT_EQ(getShow()->getMovement(), stage);
		// Taps until the stage has reached the given frame, then lets 14 more pass for the
		// picture; the tap after that calls up the next stage.
		while (getShow()->getFrame() < lastSkip)
			getRobot().tap(middle);
		frames(14);
		picture(stage);
		getRobot().tap(middle);
	}
	seeText("できません。");
	closeDialogs();
	see("btn_sortie");
}

WALK(GuildWar, FinalRankingOfTheTopLeague)
{
	changeWorld("war.top.league_type", "1");
	beginShow(*this, "display_ranking");
	seconds(2.4);
	picture("own rank");
	// The show goes on to the ranking without a tap, which takes longer than the usual wait.
	until([&] { return getPageID() == FooterPageID::tenkaRanking; }, "the ranking", 40);
	tapWar(*this);
	picture("top");
	scrollTo(*this, "btn_reward2");
	tap("btn_reward2");
	seeText("ギルドランキング報酬(階級)");
	scrollTo(*this, "img_pnl_reward5");
	picture("rewards");
}
