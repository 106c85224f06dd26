// What a player sees of the calendar: a midnight, and the end of a week and a month.
#include "tour/Walk.h"

#include "Classes/TitleScene/LoginBonusScene.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "engine/base/Clock.h"
#include "engine/ui/TableView.h"
#include "tour/DrawSteps.h"
#include "tour/SocialSteps.h"
#include "tour/TutorialSteps.h"

namespace {

// Gives up after 80 taps, half a second apart, without failing. The caller has to look for what it
// expects afterwards.
void tapUntil(Walk& walk, Point place, const std::function<bool()>& test)
{
	for (int taps = 0; taps < 80 && !test(); ++taps) {
		walk.getRobot().tap(place);
		walk.seconds(0.5);
	}
}

// Between making the player and opening his home page, the draws are noted as announced, so that
// the note is in place when the page opens.
void enter(Walk& walk)
{
	walk.makePlayer();
	walk.changePlayer("notes.draws.announced", "1");
	walk.beginAtHome();
}

/// A new day begins there with its bonus, friendship and the news.
void goHomeAfterMidnight(Walk& walk)
{
	constexpr Point next{320, 20};
	// The steps keep the order in which the pages come: the bonus, the friendship points, the
	// news, then any dialogs left. A step left out would make the next look for something still
	// covered.
	walk.tap("btn_mypage");
	walk.see<LoginBonusScene>();
	// Taps near the edge until the scene can no longer be found; how many pages the bonus has
	// doesn't matter.
	tapUntil(walk, next, [&] { return !walk.find<LoginBonusScene>(); });
	walk.seeText("友情ポイント獲得");
	walk.tap("btn_ok");
	walk.see<InfomationLayer>();
	walk.back();
	walk.closeDialogs();
}

/// Through the last contest's result and this one's opening to the page with that button.
void enterNext(Walk& walk, const char* tab, const char* button, const std::string& contest)
{
	constexpr Point middle{320, 480};
	// The first tap on the tab leads to the last contest's ranking, the second to the new one's
	// opening. Both shows are tapped through in the middle until something of the page behind them
	// appears.
	walk.tap(tab);
	tapUntil(walk, middle, [&] { return walk.shows("scroll_ranking"); });
	walk.seeText("如月の四の陣");
	walk.picture("the " + contest + "'s last ranking");
	walk.tap(tab);
	walk.seconds(3);
	walk.picture(contest + " opens");
	tapUntil(walk, middle, [&] { return walk.shows(button); });
	walk.seconds(1);
	walk.picture(contest);
}

} // namespace

WALK(Seasons, AMidnight)
{
	const std::int64_t midnight = clock::toUnixSeconds({2027, 3, 11}); // before a Thursday
	// Starting one second early puts the player in the old day. The clock is then set to midnight
	// itself, the first second of the new one.
	clock::setUnixSeconds(midnight - 1);
	enter(*this);
	picture("before");
	clock::setUnixSeconds(midnight);
	goHomeAfterMidnight(*this);
	picture("after");
	// A new start on the same day must lead home without opening the news again.
	restartAtTitle();
	tap("btn_start");
	seePage(FooterPageID::home);
	seconds(2);
	EXPECT_FALSE(find<InfomationLayer>()) << "once a day";
}

WALK(Seasons, AGuideThatTakesWeeks)
{
	// A Monday, and one week in seconds, 604800. The guide is begun a minute before the first,
	// taken up again at it, and finished a week later after a restart.
	const std::int64_t monday = clock::toUnixSeconds({2027, 3, 15}), week = 7 * 24 * 60 * 60;
	clock::setUnixSeconds(monday - 60);
	makePlayer("newcomer");
	changePlayer("pc.tutorial_id", "601"); // before the choice of a guild
	beginAtTitle();
	tutorial::resume(*this);
	clock::setUnixSeconds(monday);
	// The step from 601 to 602 is taken with the clock already in the new week, without a restart
	// in between.
	tutorial::followUntil(*this, [&] { return getPlayer("pc.tutorial_id") == "602"; });
	clock::setUnixSeconds(monday + week);
	restartAtTitle();
	tutorial::resume(*this);
	tutorial::followToTheEnd(*this);
	EXPECT_NE(getPlayer("notes.guild"), "null");
}

WALK(Seasons, TheEndOfAWeekAndAMonth)
{
	// This midnight ends February as well as a week, so both contests turn over in the same
	// second.
	const std::int64_t midnight = clock::toUnixSeconds({2027, 3, 1}); // before a Monday
	clock::setUnixSeconds(midnight - 1);
	// With no shows set, the tabs lead straight to the pages of the running contests. The shows
	// are set further down, just before the clock is moved.
	changeWorld("siege.shows", "{}");
	changeWorld("war.shows", "{}");
	enter(*this);
	tap("btn_etc");
	seeText("38,400");
	tap("btn_kassen");
	seeText("如月の四の陣");
	picture("the war's last second");

	changeWorld("siege.shows", R"({"display_ranking": 1, "raid_initiation_flg": 1})");
	changeWorld("war.shows", R"({"league_initiation_flg": 1})");
	clock::setUnixSeconds(midnight);
	goHomeAfterMidnight(*this);
	tap("btn_present_box");
	seePage(FooterPageID::presentBox);
	// At most five drags, with a second's pause after each, which the loop's last clause makes.
	// The loop ends quietly when the text isn't found, so the look after it decides.
	for (int i = 0; i < 5 && !showsText("攻城戦の順位の報酬"); ++i, seconds(1))
		drag({200, 300}, {200, 800}, 40);
	seeText("攻城戦の順位の報酬");
	picture("presents");
	const std::string waiting = getPlayer("present.available_num");
	tapText("攻城戦の順位の報酬");
	seconds(1);
	EXPECT_NE(getPlayer("present.available_num"), waiting);
	const TableView& list = see<TableView>();
	// An offset greater than the top one shows that the list is still scrolled down.
	EXPECT_GT(list.getOffset(), list.getTopOffset()) << "taking one leaves the list where it was";

	enterNext(*this, "btn_etc", "btn_join", "siege");
	// The 38,400 points of the old week are gone; the new contest counts from nothing.
	EXPECT_EQ(textOf("txt_reward1"), "0");
	enterNext(*this, "btn_kassen", "btn_sortie", "war");
	seeText("弥生の一の陣");
	tap("btn_mypage");
	seePage(FooterPageID::home);
	openFromMenu(*this, "btn_mile", FooterPageID::mileTop);
	picture("miles");
}

WALK(Seasons, FarFromJapanAllDatesAgree)
{
	moveTo("America/New_York"); // where this Sunday has 23 hours
	const std::int64_t midnight = clock::toUnixSeconds({2027, 3, 15});
	clock::setUnixSeconds(midnight - 1);
	enter(*this);
	// The week must run from Monday to Sunday by Japan's calendar, although the device's own clock
	// is in New York. One second later the label moves on to the 15th through the 21st.
	seeText("03/08(月)〜03/14(日)");
	clock::setUnixSeconds(midnight);
	goHomeAfterMidnight(*this);
	seeText("03/15(月)〜03/21(日)");
	picture("a new week");
	draws::openMenu(*this);
	seeText("3月31日(水)23:59まで");
	picture("draws");
}
