// The guild's pages: as its leader, as a member, and as a player who has none.
#include "Classes/TitleScene/LoginBonusScene.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaNewCardAnimeLayer.h"
#include "net/QVAPIHelper.h"
#include "tour/SocialSteps.h"

// Plays the guild's pages as a player would, from the home page on, and compares what they show
// with the stored data. Each walk starts with beginAtHome, directly or through
// comeToRecommendation. What changePlayer sets before that is in place when home opens; what it
// sets later stands for something that happens during the visit. Taps then go by widget name, and
// getPlayer reads the outcome back as text. Requests that the walk wants refused are named before
// the tap that sends them.
WALK(Guild, HomePage)
{
	beginAtHome();
	openFromMenu(*this, "btn_guildmenu", FooterPageID::guildTop);
	seconds(3);
	seeText("今日の合戦も勝ちましょう！");
	picture("camp");
	scrollTo(*this, "img_message");
	EXPECT_EQ(textOf("txt_member"), "13/20");
	// The leader gets the way to the settings. A plain member doesn't, which the walk of the
	// player without a guild checks after he has joined one.
	EXPECT_TRUE(shows("btn_setup"));
	EXPECT_FALSE(shows("btn_request2"));
	picture("information");
	scrollTo(*this, "img_rank");
	tap("btn_rank_A");
	EXPECT_EQ(textOf("txt_rank_1"), "2 回");
	picture("results");
	scrollTo(*this, "img_total");
	picture("foot");
}

WALK(Guild, LeadsToScheduleAndMap)
{
	beginAtHome();
	openFromMenu(*this, "btn_guildmenu", FooterPageID::guildTop);
	scrollTo(*this, "img_member_ranking");
	picture("the strongest");
	scrollTo(*this, "img_prize_0");
	tap("btn_record");
	seePage(FooterPageID::guildWarSchedule);
	tap("btn_mypage");
	openFromMenu(*this, "btn_invitedguild", FooterPageID::guildInvitations);
	tap("btn_select");
	scrollTo(*this, "btn_member_list");
	picture("another guild's buttons");
	tap("btn_member_list");
	seeText("鉄心");
	back();
	// On another guild's page this button must lead to that guild's map, not to the player's own
	// conquestMap.
	tap("btn_map");
	seePage(FooterPageID::otherConquestMap);
}

WALK(Guild, MembersAreRankedAndFiltered)
{
	beginAtHome();
	openMembers(*this);
	picture("members");
	tap("btn_sort");
	tapText("武運順");
	EXPECT_EQ(textOf("txt_index_parameter_1"), "武運");
	// The column follows the order of the list: by luck it holds percentages, while the list as it
	// opens holds the power that PowerIsTheSameEverywhere compares with the profile.
	EXPECT_TRUE(textOf("txt_contribution").ends_with("%"));
	tap("btn_sort_a3");
	EXPECT_LT(findAll("img_list_522").size(), 5u);
	picture("archers by luck");
}

WALK(Guild, LeaderAppointsExpelsAndHandsOver)
{
	beginAtHome();
	openMembers(*this);
	tapText("三日月");
	picture("a member");
	// The order matters: the member is appointed and dismissed as sub-leader before being
	// expelled, and the leadership is handed over last, because the player loses these powers with
	// it.
	tap("btn_entrust_subleader");
	confirm(*this, "ギルド副長に任命しました。");
	tap("btn_expulsion_sub");
	confirm(*this, "ギルド副長権限を解除しました。");
	tap("btn_guild_control");
	picture("leader's menu");
	tap("btn_expulsion");
	confirm(*this, "このギルドから除名しました。");
	// The expelled member's dialog stays open without this button, and has to be closed before the
	// list can be checked for the name.
	EXPECT_FALSE(shows("btn_thigh_skill"));
	tap("btn_close");
	EXPECT_FALSE(showsText("三日月"));
	EXPECT_EQ(textOf("txt_number_2"), "12");

	tapText("玄米茶");
	tap("btn_transfer_lesder");
	confirm(*this, "ギルド長権限を移譲しました。");
	tap("btn_close");
	tapText("蛍火"); // one sub-leader can do nothing to another
	see("btn_present");
	// By now the player is a sub-leader himself. The button above is looked for first, so that
	// these two are missing from an open dialog and not from one still to come.
	EXPECT_FALSE(shows("btn_guild_control") || shows("btn_transfer_lesder"));
}

WALK(Guild, Applicants)
{
	makePlayer();
	// One applicant for each case: the first is approved, the second withdraws, and the third is
	// left for the button that deletes all.
	changePlayer("notes.applicants", R"(["20000017", "20000018", "20000020"])");
	beginAtHome();
	openFromMenu(*this, "btn_candidate", FooterPageID::guildMembers);
	picture("applicants");
	EXPECT_EQ(textOf("txt_index_parameter_1"), "攻撃");
	tapText("風来坊");
	tap("btn_approve");
	confirm(*this, "ギルド加入希望を承認しました。");
	EXPECT_FALSE(showsText("風来坊"));
	// Thirteen members and the new one. Numbers come back from getPlayer as bare digits, strings
	// with their quotes, hence the raw literals elsewhere.
	EXPECT_EQ(getPlayer("guild.member_num"), "14");

	tapText("こはる");
	// The stored list loses her while the page still shows her, so the approval must be answered
	// with an error and not let her in.
	changePlayer("notes.applicants", R"(["20000020"])"); // she has gone meanwhile
	tap("btn_approve");
	confirm(*this, "申請が見つかりません。");
	tap("btn_close");
	tap("btn_deleat");
	confirm(*this, "現在保留中の申請全てを削除しました。");
	seeText("加入希望のプレイヤーはいません");
	picture("none");
}

WALK(Guild, Scouting)
{
	beginAtHome();
	openFromMenu(*this, "btn_guildmenu", FooterPageID::guildTop);
	scrollTo(*this, "btn_member_invite");
	tap("btn_member_invite");
	seePage(FooterPageID::guildScouted);
	picture("scouted");
	tapBeside("btn_select", "独眼");
	tap("btn_542_btn_invite_off");
	confirm(*this, "勧誘(スカウト)を解除しました。");
	tap("btn_close");
	EXPECT_FALSE(showsText("独眼"));

	tap("btn_tab_invite2");
	tapBeside("btn_select", "こはる");
	tap("btn_solicit");
	confirm(*this, "千本桜に勧誘(スカウト)しました。");
	tap("btn_close");
	// The one withdrawn above is gone, and the new one stands at the end. The stored list is
	// compared as text, so it has to be written without spaces.
	EXPECT_EQ(getPlayer("notes.scouted"), R"(["20000021","20000018"])");

	tap("btn_tab_invite3");
	typeInto(*this, "img_input_pnl", "いない人");
	picture("search");
	tap("btn_search1");
	seeText("該当データなし");
	tap("btn_ok");
	typeInto(*this, "img_input_pnl", "旅");
	tap("btn_search1");
	seeText("旅鴉");
	back();
	see("btn_search1");
	back();
	seePage(FooterPageID::guildTop);
}

WALK(Guild, Settings)
{
	beginAtHome();
	openFromMenu(*this, "btn_guildmenu", FooterPageID::guildTop);
	scrollTo(*this, "btn_setup");
	tap("btn_setup");
	seePage(FooterPageID::guildSettings);
	// The text has 23 characters and the stored name keeps 20: ten numerals, the two of %s, the
	// blossom as one, and seven more. The %s must come through as plain text and not be taken for
	// a format.
	typeInto(*this, "img_input_guild_name", "一二三四五六七八九十%s🌸三四五六七八九十余り");
	tap("btn_mood_0");
	tap("btn_time_0");
	picture("picker");
	tap("btn_time_4");
	EXPECT_EQ(textOf("txt_btn_time", 0), "20:00〜20:30");
	EXPECT_EQ(textOf("txt_btn_time", 1), "23:00〜23:30");
	picture("changed");
	tap("btn_quest");
	seeText("設定が変更されています。");
	// Declining keeps the player on the page with his changes, which the rest of the walk
	// completes and saves.
	tap("btn_no");

	scrollTo(*this, "btn_complete");
	tap("btn_recruit_2");
	std::string message;
	for (int i = 0; i < 14; ++i)
		message += "いざ出陣！";
	typeInto(*this, "img_input_guild_message", message);
	picture("foot");
	tap("btn_complete");
	seeText("ギルドの設定を変更しました。");
	tap("btn_ok");
	EXPECT_EQ(getPlayer("guild.name"), R"("一二三四五六七八九十%s🌸三四五六七八九")");
	EXPECT_EQ(getPlayer("guild.battle_join_timezone"), R"("3,4")");
	tap("btn_cancel");
	seePage(FooterPageID::guildTop);
	picture("a long name");

	scrollTo(*this, "btn_quit");
	tap("btn_quit");
	confirm(*this, "を退団し、");
	// The application is sent by a direct call, without a page; settle() comes before the check so
	// that the reply has been handled.
	QVAPIHelper::callGuildJoin("1001", {}, {}, -1);
	settle();
	EXPECT_EQ(getPlayer("notes.application.guild"), R"("1001")") << "it isn't closed any more";
}

WALK(Guild, LogWithCheerAndBlessing)
{
	beginAtHome();
	tap("btn_guildlog");
	seePage(FooterPageID::guildLog);
	picture("log");
	tap("btn_splendid");
	seeText("三日月さんを祝福しました。");
	tap("btn_ok");
	EXPECT_FALSE(see("btn_splendid").isTouchable());
	tap("btn_cheer");
	seeText("応援を受けた権兵衛さんの戦Pが1pt回復しました！");
	tap("btn_ok");
	tapText("小夜");
	EXPECT_EQ(textOf("txt_user_level"), "Lv.31");
	tap("btn_close");
	// The log was opened from home, yet this button leads to the guild's page, where the cheer
	// must appear as a message.
	tap("btn_back");
	seePage(FooterPageID::guildTop);
	seeText("権兵衛さんを応援しました！");
}

WALK(Guild, APlayerWithoutOneSearchesJoinsAndLeaves)
{
	makePlayer("fresh");
	beginAtHome();
	openFromMenu(*this, "btn_guildmenu", FooterPageID::guildTop);
	picture("no guild");
	tap("btn_search");
	seePage(FooterPageID::guildSearch);
	typeInto(*this, "img_input_pnl1", "どこにもない");
	tap("btn_search1");
	seeText("該当ギルドはありません");
	picture("nothing found");
	back();
	typeInto(*this, "img_input_pnl2", "7001");
	tap("btn_search_id");
	tap("btn_select");
	seePage(FooterPageID::otherGuildTop);
	seconds(2);
	picture("another guild");
	tap("btn_request");
	// This guild wants its leader's approval, so the application gives no membership yet. The
	// guild found further down takes him at once.
	confirm(*this, "加入にはギルド長の承認が");
	EXPECT_EQ(getPlayer("pc.guild_id"), R"("")");

	back();
	tap("btn_search");
	tap("btn_style1");
	// Of the four taps, the first and the third count: btn_time2 is the second morning, and
	// btn_time5 would be a third time.
	for (const char* const time : {"btn_time1", "btn_time2", "btn_time4", "btn_time5"})
		tap(time); // the second morning and a third time are refused
	picture("conditions");
	tap("btn_search2");
	EXPECT_EQ(textOf("txt_guild_1"), "鷹の巣");
	EXPECT_EQ(findAll("btn_select").size(), 1u);
	tap("btn_select");
	tap("btn_request");
	confirm(*this, "鷹の巣に加入しました。");
	seePage(FooterPageID::guildTop);
	seeText("さんがギルドに加入しました");

	scrollTo(*this, "btn_quit");
	EXPECT_FALSE(shows("btn_setup"));
	tap("btn_quit");
	confirm(*this, "鷹の巣を退団し、");
	scrollTo(*this, "txt_member");
	// Whoever leaves isn't left without a guild: he gets a new one with himself as its one member.
	EXPECT_EQ(textOf("txt_member"), "1/20");
	scrollTo(*this, "img_lobby");
	seeText("新たなギルドの作成が完了しました。");
	// Fails when both are there at once; the text or the picture alone may show.
	EXPECT_FALSE(showsText("今期こそ天下を取るぞ。") && shows("img_chat_member_0"));
	picture("on his own");
}

WALK(Guild, AnApplicationIsApproved)
{
	beginAtHome();
	openFromMenu(*this, "btn_invitedguild", FooterPageID::guildInvitations);
	tapBeside("btn_select", "黒鉄組");
	tap("btn_pass");
	tap("btn_yes");
	tap("btn_request");
	confirm(*this, "加入にはギルド長の承認が");
	tap("btn_mypage");
	EXPECT_EQ(textOf("txt_guild_name"), "千本桜") << "the leader hasn't seen it yet";

	// A time of 1 makes the application an old one. Going to the menu and back home then brings
	// the news that it was approved.
	changePlayer("notes.application.at", "1");
	tap("btn_other");
	tap("btn_mypage");
	seeText("ギルドの移籍が完了しました。");
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_guild_name"), "黒鉄組");
	tap("btn_chat");
	seeText("信太郎さんがギルドに加入しました");
	EXPECT_FALSE(showsText("今日の合戦も勝ちましょう！"));
}

/// Waits for a show, and taps until it is over.
template <class Show>
static void tapThrough(Walk& walk)
{
	// Without this wait the loop could look before the show has begun, find nothing and end at
	// once.
	walk.see<Show>();
	// At most 30 taps, a second apart, so a show that doesn't end can't hold up the walk for ever.
	// The show is looked up anew before each tap, since the last one may have closed it.
	for (int taps = 0; taps < 30 && walk.find<Show>(); ++taps) {
		walk.seconds(1);
		walk.getRobot().tap(Point{320, 20});
	}
}

WALK(Guild, TheNextDaysNotices)
{
	makePlayer("fresh");
	changePlayer("notes.guild", R"("1003")");
	beginAtHome();
	changePlayer("notes.login.day", "1");
	// With the league type 2 and the opponent below, this makes an interrupted series that the
	// login asks about. Saying no must bring the 2 down to 0.
	changePlayer("pc.union_win_streak", "2");
	changePlayer("notes.war.opponent.id", R"("20000008")");
	changeWorld("war.top.league_type", "2");
	restartAtTitle();
	tap("btn_start");
	tapThrough<LoginBonusScene>(*this);
	tap("btn_close"); // the welcome to beginners
	seeText("戦Pが10回復しました。");
	tap("btn_ok");
	tapThrough<GachaNewCardAnimeLayer>(*this);
	closeDialogs();
	EXPECT_EQ(getPlayer("pc.union_win_streak"), "0") << "asked whether to go on with his series, he said no";
}

WALK(Guild, PowerIsTheSameEverywhere)
{
	beginAtHome();
	const std::string place = textOf("txt_number_rank");
	openMembers(*this);
	for (int row = 0; row < 4; ++row) {
		const std::string name = textOf("txt_player_name", row), power = textOf("txt_contribution", row);
		// Comparing the two conditions checks both directions: with place "3", the player's name
		// must be in row 2, counted from 0, and in no other of the four rows.
		EXPECT_EQ(name == "信太郎", std::to_string(row + 1) == place);
		tap("txt_player_name", row);
		EXPECT_EQ(textOf("txt_user_atk"), power) << name;
		tap("btn_close");
	}
}

WALK(Guild, RefusalsChangeNothing)
{
	beginAtHome();
	openFromMenu(*this, "btn_guildmenu", FooterPageID::guildTop);
	scrollTo(*this, "btn_quit");
	refuseNext("Guild/leave");
	tap("btn_quit");
	confirm(*this, "できません。");
	EXPECT_FALSE(shows("btn_ok"));
	EXPECT_EQ(getPlayer("guild.name"), R"("千本桜")");

	tap("btn_setup");
	tap("btn_time_1");
	back(); // the picker stays, and so does the page behind it
	tap("btn_time_4");
	scrollTo(*this, "btn_complete");
	// Set before the tap, because it is the next matching request that gets refused.
	refuseNext("changeSetting");
	tap("btn_complete");
	seeText("できません。");
	tap("btn_ok");
	EXPECT_FALSE(showsText("ギルド設定変更完了"));
	tap("btn_quest");
	seeText("変更を破棄して");
	// Whichever button the question has, agreeing drops the changes and leads on.
	tap(shows("btn_yes") ? "btn_yes" : "btn_ok");
	seePage(FooterPageID::questTop);
}

WALK(Guild, Offers)
{
	beginAtHome();
	openFromMenu(*this, "btn_invitedguild", FooterPageID::guildInvitations);
	picture("offers");
	tap("btn_accept");
	EXPECT_EQ(getPlayer("pc.scout_flag"), "0");
	tapBeside("btn_select", "月下の宴");
	picture("an offer");
	tap("btn_pass");
	tap("btn_yes");
	tap("btn_request");
	seeText("加入申請を行いますか？");
	tap("btn_no");

	tap("btn_mypage");
	openFromMenu(*this, "btn_invitedguild", FooterPageID::guildInvitations);
	EXPECT_FALSE(showsText("月下の宴"));
	// The offer turned down above is gone, so this first button now belongs to the other guild.
	// Accepting an offer makes the player a member at once, without approval.
	tap("btn_select");
	tap("btn_join");
	confirm(*this, "勧誘(スカウト)を受諾しました。");
	seePage(FooterPageID::guildTop);
	EXPECT_EQ(textOf("txt_guild_name"), "黒鉄組");
	seeText("今夜も攻めていこう。");
}

WALK(Guild, WishesAreSavedOnLeaving)
{
	beginAtHome();
	openFromMenu(*this, "btn_hopeguild", FooterPageID::guildWishes);
	tap("btn_mood_3");
	tap("btn_time_1");
	tap("btn_time_0");
	tap("btn_time_1_0");
	picture("condition");
	tap("btn_both");
	picture("wishes");
	// Leaving the page is what sends the wishes. A refusal must keep the player here, and the
	// second attempt, no longer refused, must save and let him go.
	refuseNext("setGuildCond");
	tap("btn_mypage");
	closeDialogs();
	EXPECT_EQ(getPageID(), FooterPageID::guildWishes);
	back();
	seePage(FooterPageID::menu);
	EXPECT_EQ(getPlayer("guild_cond"), R"({"battle_join_timezone":"0,2","is_and":1,"is_watched":1,"wish_mood":4})");
}

WALK(Guild, PagesWithoutARoad)
{
	beginAtHome();
	openPage(FooterPageID::guildWarRecord);
	EXPECT_EQ(textOf("txt_total_rank1"), "0");
	picture("no record");
	tap("btn_ok");
	seePage(FooterPageID::guildTop);
	// The page shows what the last reply brought: opened without one it had a 0, and after this
	// call it has a record.
	QVAPIHelper::callGuildUnionLog("1001", {}, {}, -1);
	settle();
	openPage(FooterPageID::guildWarRecord);
	seeText("00:00〜23:59");
	picture("record");
	openPage(FooterPageID::guildScoutSearch);
	typeInto(*this, "img_input_pnl", "旅");
	tap("btn_search1");
	seeText("旅鴉");
	QVAPIHelper::callGuildRecommendedPlayerSearch({}, {}, -1);
	settle();
	openPage(FooterPageID::recommendedPlayers);
	seeText("宵待");
	picture("recommended players");
	openPage(FooterPageID::guildDetailSearch);
	picture("conditions alone");
	tap("btn_change2");
	tap("btn_recommend");
	seePage(FooterPageID::guildList);
	picture("recommended guilds");
}

/// Logs in on a day with a recommendation, and goes through the notices before it.
static void comeToRecommendation(Walk& walk, const char* sample)
{
	walk.makePlayer(sample);
	walk.beginAtHome();
	walk.changePlayer("notes.recommend_at", "1");
	walk.changePlayer("notes.greeted", "0");
	// With no other notices left, going to the menu and back home brings up the recommendation.
	walk.changeWorld("login.notices", "{}");
	walk.tap("btn_other");
	walk.tap("btn_mypage");
	walk.see("btn_detail");
	walk.settle();
	walk.picture("recommendation");
}

WALK(Guild, RecommendsAPlayer)
{
	comeToRecommendation(*this, "seasoned");
	tap("btn_detail");
	see("btn_solicit");
	tap("btn_close");
	// Here the name belongs to a button of the recommendation: it must lead to the recommended
	// players, not to the menu.
	tap("btn_other");
	seePage(FooterPageID::guildScoutRecommended);
	seeText("風来坊");
}

WALK(Guild, RecommendsAGuild)
{
	comeToRecommendation(*this, "fresh");
	seeText("あなたにおすすめのギルドがあります。");
	tap("btn_detail");
	seePage(FooterPageID::otherGuildTop);
	tap("btn_mypage");
	seePage(FooterPageID::home);
}
