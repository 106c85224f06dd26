// The eight rankings, their filters and pickers, and an event's rewards.
#include "tour/Walk.h"

#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "engine/base/Clock.h"
#include "engine/ui/ScrollView.h"
#include "server/Calendar.h"
#include "tour/SocialSteps.h"

namespace {

// Goes through the home page itself, so changes to the player or the world must be made before
// this call.
void openMenu(Walk& walk)
{
	walk.beginAtHome();
	openFromMenu(walk, "btn_ranking", FooterPageID::rankingTop);
}

void openRanking(Walk& walk, std::string_view text, int page)
{
	// Drags until the text is there and stands higher than 150, at most three times. One at 120
	// gets another drag, one at 160 is tapped at once. The text is looked up only after showsText
	// has found it. The drags run along x = 6, at the very edge of the page.
	for (int tries = 0; tries < 3 && !(walk.showsText(text) && walk.findText(text)->toWorld({}).y > 150); ++tries) {
		walk.drag({6, 200}, {6, 600}, 40);
		walk.seconds(1);
	}
	walk.tapText(text);
	walk.seePage(page);
}

void choose(Walk& walk, std::string_view filter, std::string_view choice)
{
	walk.tap(filter);
	walk.tap(choice);
}

} // namespace

WALK(Rankings, AllEight)
{
	openMenu(*this);
	picture("menu");
	// Taken from the same clock as the game's, so the titles fit whatever week the walk is played
	// in.
	const std::string week = server::calendar::getNameOfWeek(clock::getUnixSeconds());
	// Each entry holds the menu's text, the page and the full title. The space before ランキング
	// matters: "総戦力 ランキング" has it and must offer no btn_sort, "個人ランキング" lacks it and must offer
	// one.
	const std::tuple<const char*, int, std::string> rankings[] = {
	    {"天下戦ランキング", FooterPageID::tenkaRanking, "天下戦 " + week + " ギルドランキング"},
	    {"颯鼓戦ランキング", FooterPageID::guildWarRanking, "颯鼓戦 " + week + " ギルドランキング"},
	    {"攻城戦ランキング", FooterPageID::castleRanking, "攻城戦 " + week + " 個人ランキング"},
	    {"ほろ記クエストランキング", FooterPageID::endlessRanking, "果てなき戦 ランキング"},
	    {"イベントランキング", FooterPageID::eventRanking, "花集めの宴 個人ランキング"},
	    {"プレイヤーレベルランキング", FooterPageID::experienceRanking, "プレイヤーレベル ランキング"},
	    {"武将名鑑ランキング", FooterPageID::pictureBookRanking, "武将名鑑 ランキング"},
	    {"総戦力ランキング", FooterPageID::powerRanking, "総戦力 ランキング"}};
	for (const auto& [button, page, title] : rankings) {
		openRanking(*this, button, page);
		seeText(title);
		see("img_rank_own");
		// Those with one figure a player have no other type to choose.
		EXPECT_EQ(shows("btn_sort"), title.find(" ランキング") == title.npos) << title;
		picture(button);
		back();
		seePage(FooterPageID::rankingTop);
	}
}

WALK(Rankings, Filters)
{
	openMenu(*this);
	openRanking(*this, "颯鼓戦ランキング", FooterPageID::guildWarRanking);
	EXPECT_FALSE(see("btn_sort2").isTouchable()) << "not within one region";
	tap("btn_sort1");
	picture("regions");
	back();
	tap("btn_all");
	seeText("地域：全体");

	tap("btn_sort");
	picture("types");
	// A refused type must leave the guilds' list and its title in place. The same choice is then
	// made again and goes through.
	refuseNext("ankingPlayer");
	tap("btn_32");
	closeDialogs();
	seeText("ギルドランキング");
	choose(*this, "btn_sort", "btn_32");
	seeText("個人ランキング");
	choose(*this, "btn_sort2", "btn_self");
	seeText("範囲：自分基準");
	picture("around the player");
	tap("img_pnl_prof1");
	see<GuildUserDetailLayer>();
	tap("btn_close");

	// Another class has no place for the player, so the range must change from his own
	// surroundings to the top 100 by itself.
	choose(*this, "btn_sort3", "btn_class_ss");
	seeText("天下布石");
	seeText("範囲：TOP100");
	picture("another class");
	// Region and class together leave no one here, so the text for an empty list appears and the
	// player's own row goes.
	choose(*this, "btn_sort1", "btn_own");
	seeText("ランキングデータがありません。");
	EXPECT_FALSE(shows("img_rank_own"));
	picture("empty");
	tap("btn_sort3");
	picture("classes");
	tap("btn_close");
	back();
	seePage(FooterPageID::rankingTop);
	// The filters outlive the page: the class chosen before must still be set when the ranking is
	// opened again.
	openRanking(*this, "颯鼓戦ランキング", FooterPageID::guildWarRanking);
	seeText("階級:SS");
	choose(*this, "btn_sort3", "btn_class_own");
	choose(*this, "btn_sort", "btn_31");
	// The panels have the same name in both types; with guilds listed, a tap leads to a guild's
	// page instead of a player's profile.
	tap("img_pnl_prof1", 1);
	seePage(FooterPageID::otherGuildTop);
	picture("a guild");
}

WALK(Rankings, ThePlayersDeedsCountAndTheListScrolls)
{
	makePlayer();
	changePlayer("notes.siege_points", "9000000");
	openMenu(*this);
	openRanking(*this, "攻城戦ランキング", FooterPageID::castleRanking);
	EXPECT_EQ(textOf("txt_status1"), "9,000,000P");
	drag({6, 300}, {6, 780}, 40);
	drag({6, 300}, {6, 780}, 40);
	seconds(1);
	// After two drags the first number found is the sixth place or a later one, so the list has
	// truly moved.
	EXPECT_GE(parseInt(textOf("dgtxt_num40")), 6);
	as<ScrollView>(&see("scroll_ranking"))->jumpToPercent(100);
	frames(2);
	picture("the last");
	// The last number found belongs to the last row, and the list ends with place 100.
	EXPECT_EQ(textOf("dgtxt_num40", int(findAll("dgtxt_num40").size()) - 1), "100");
	choose(*this, "btn_sort", "btn_64");
	seeText("前回1戦個人獲得Pランキング");
	seeText("12,900P"); // the last siege is not moved by this one
}

WALK(Rankings, ARefusedOneLeavesTheMenu)
{
	openMenu(*this);
	refuseNext("getPlayerRaidRanking");
	// Tapped directly, because openRanking would wait for a page that doesn't come. The menu must
	// keep its own buttons and open the ranking on the next try.
	tapText("攻城戦ランキング");
	seeText("できません。");
	closeDialogs();
	EXPECT_EQ(getPageID(), FooterPageID::rankingTop);
	see("btn_back");
	see("btn_mypage");
	openRanking(*this, "攻城戦ランキング", FooterPageID::castleRanking);
}

WALK(Rankings, TheWarIsForGuilds)
{
	makePlayer("fresh");
	openMenu(*this);
	openRanking(*this, "颯鼓戦ランキング", FooterPageID::guildWarRanking);
	seeText("天下布石");
	// Even in the list of players he has no row of his own without a guild, though others'
	// profiles open as usual.
	choose(*this, "btn_sort", "btn_32");
	seeText("個人ランキング");
	EXPECT_FALSE(shows("img_rank_own"));
	picture("without a guild");
	tap("img_pnl_prof1");
	see<GuildUserDetailLayer>();
	picture("a stranger");
}

WALK(Rankings, OfSeveralEndlessQuests)
{
	changeWorld("login.always.st.scenario_data.902",
	            R"({"ID": 902, "is_endless": 1, "section_name": "ほろ記　雪の陣"})");
	// Three are listed and two get a button. 902 comes last in this list but first in the picker,
	// so the first btn_ranking must lead to it.
	changeWorld("login.always.ranking_endless_quests", "[901, 101, 902]");
	openMenu(*this);
	tapText("ほろ記クエストランキング");
	EXPECT_EQ(findAll("btn_ranking").size(), 2U) << "the regular quest has none";
	picture("picker");
	back();
	// Leaves time for a page change that mustn't happen: the key closes the picker and nothing
	// else.
	seconds(0.5);
	EXPECT_EQ(getPageID(), FooterPageID::rankingTop);
	tapText("ほろ記クエストランキング");
	tap("btn_ranking");
	seePage(FooterPageID::endlessRanking);
	seeText("雪の陣 ランキング"); // the newest stands first
}

WALK(Rankings, OfAnEventWithItsRewards)
{
	beginAtHome();
	tapBanner(*this, "SP_PAGE");
	seePage(FooterPageID::specialPage);
	picture("event");
	tap("btn_OK_05");
	seePage(FooterPageID::eventRankingRewards);
	tap("btn_reward2");
	seeText("イベントランキング報酬(ギルド)");
	settle();
	picture("rewards");
	// Rewards and ranking are both reached from the event's page, so the key has to lead back
	// there and not home.
	back();
	seePage(FooterPageID::specialPage);
	tap("btn_OK_04");
	seePage(FooterPageID::eventRanking);
	choose(*this, "btn_sort", "btn_71");
	seeText("花集めの宴 ギルドランキング");
	picture("guilds");
}
