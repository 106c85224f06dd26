// The conquest map: moving about on it, governing castles, and its scripts up to the next map.
#include "tour/Walk.h"

#include "Classes/WithFooterScene/RegionMap/MapLayer.h"
#include "Classes/WithFooterScene/RegionMap/RegionMapLayer.h"
#include "Classes/WithFooterScene/WithFooterScene.h"

namespace {

constexpr Point middle{320, 508};

// Opens the map from the home page. What is changed in the world has to be changed before this
// call, which starts the client.
RegionMapLayer& openMap(Walk& walk)
{
	walk.changeWorld("war.shows.league_initiation_flg", "0");
	walk.beginAtHome();
	walk.tap("btn_kassen");
	walk.seconds(1);
	walk.tap("btn_map");
	walk.seePage(FooterPageID::conquestMap);
	return walk.see<RegionMapLayer>();
}

/// The same for a player who has seen the guild's last occupation.
RegionMapLayer& openWatchedMap(Walk& walk)
{
	walk.changeWorld("territory.last", "{}");
	return openMap(walk);
}

// Enlarges an area. The castles are tapped where they stand on the screen, so this has to come
// before tapCastle.
void enterArea(Walk& walk, int area)
{
	walk.tap(format("img_area_name_%d", area));
	walk.see("txt_area");
}

void tapCastle(Walk& walk, int area, int castle)
{
	walk.tap(walk.see<RegionMapLayer>().getCastle(area, castle)->getArmature()->toWorld({}));
}

// Gives points to a castle: the first "yes" answers whether to govern it, the button picks the
// amount, the second "yes" confirms.
void spend(Walk& walk, int area, int castle, const char* button)
{
	tapCastle(walk, area, castle);
	walk.tap("btn_yes");
	walk.tap(button);
	walk.tap("btn_yes");
}

// Leaves one castle of the whole map to be governed and governs it, so that the script for a
// completed map begins.
void governTheLastCastle(Walk& walk)
{
	// More than any castle takes.
	std::string used = R"({"1": [0, 150, 200])";
	// Area 2 adds , "2": [999, 999, 999, 999, 999] and so on up to the last area. The object is
	// closed only when it is handed over. In area 1 the leading 0 leaves a castle open.
	for (int area = 2; area <= CastleTable::areaCount; ++area)
		used += format(R"(, "%d": [999, 999, 999, 999, 999])", area);
	walk.changeWorld("territory.used", used + "}");
	openWatchedMap(walk);
	enterArea(walk, 1);
	spend(walk, 1, 1, "btn_pts3");
}

/// Taps on until the text shows; with a name, takes a picture before each tap.
void watchUntil(Walk& walk, std::string_view text, const std::string& name = {})
{
	// A script that hangs ends the loop after 60 rounds, and seeText below then fails with the
	// missing text.
	for (int taps = 0; taps < 60; ++taps) {
		walk.seconds(name.empty() ? 1 : 3.2);
		if (walk.showsText(text))
			break;
		if (!name.empty())
			walk.picture(format("%s %d", name.c_str(), taps));
		// The back key is pressed on purpose while a script plays: it must change nothing. Outside
		// a script it would leave the area, hence the condition.
		if (walk.see<RegionMapLayer>().isPlayEvent())
			walk.back(); // is off
		// A ranking has to be closed with its button. Otherwise the tap goes near the left edge,
		// where it just moves the script on.
		walk.tap(walk.shows("btn_ok") && walk.shows("scroll_9_ranking") ? walk.placeOf("btn_ok") : Point{20, 500});
	}
	walk.seeText(text);
}

/// Input is free and the back key on.
void leave(Walk& walk)
{
	walk.until([&] { return !walk.see<RegionMapLayer>().isPlayEvent(); }, "the script's end");
	// With an area enlarged, the first press of the back key leads to the whole map, and it takes
	// a second one to leave it.
	if (!walk.showsText("地域を選択してください")) {
		walk.back();
		walk.seeText("地域を選択してください");
	}
	walk.back();
	walk.seePage(FooterPageID::guildWarTop);
}

} // namespace

WALK(ConquestMap, ReplaysAndGoverns)
{
	openMap(*this);
	// The last occupation hasn't been watched here, so the map begins with its replay before it
	// can be used.
	watchUntil(*this, "小夜さんが朝凪城を統治しました！");
	closeDialogs();
	seeText("580 / 710");
	picture("area");

	tapCastle(*this, 3, 3);
	seeText("武蔵野城を統治しますか");
	picture("question");
	tap("btn_yes");
	picture("points");
	tap("btn_pts2");
	seeText("640→590");
	tap("btn_yes");
	watchUntil(*this, "640→590", "progress");
	closeDialogs();

	spend(*this, 3, 3, "btn_pts4");
	watchUntil(*this, "関東地域統治の報酬", "governed");
	tap("btn_close");
	seeText("4地域統治の報酬");
	closeDialogs();
	see("img_complete");
	picture("peace");
	// 640 points, less 50 for btn_pts2 and 80 for btn_pts4, leave 510. Those 130 together are just
	// what is lacking in "580 / 710", so the second gift governs the castle.
	EXPECT_EQ(getPlayer("pc.map_point"), "510");
	leave(*this);
}

WALK(ConquestMap, FlicksAndRewards)
{
	const MapLayer& view = *openWatchedMap(*this).getMapView();
	picture("world");
	for (int area = 1; area <= CastleTable::areaCount; ++area) {
		enterArea(*this, area);
		picture(format("area %d", area));
		back();
		seeText("地域を選択してください");
	}

	enterArea(*this, 6);
	// A quick drag by 300 to the right, which the map follows, so the x of the point in its middle
	// falls.
	drag(middle - Point{150, 0}, middle + Point{150, 100}, 8);
	const float released = view.getMapKamorPoint().x;
	seconds(2);
	// The map has to glide on after the finger has gone: released at 1000, it must be below 950
	// two seconds later.
	EXPECT_LT(view.getMapKamorPoint().x, released - 50);
	EXPECT_EQ(textOf("txt_area"), "近畿地域");

	tap("btn_rewardlist");
	seePage(FooterPageID::conquestRewards);
	picture("rewards");
	tap("btn_card");
	tap("btn_back");
	back();
	seePage(FooterPageID::conquestMap);
	leave(*this);
}

WALK(ConquestMap, CompletesTheMap)
{
	// The limit on maps isn't touched here, so completing this one leads to a second round.
	governTheLastCastle(*this);
	watchUntil(*this, "地域を選択してください", "complete");
	EXPECT_EQ(textOf("txt_round"), "2周目");
	picture("next map");
	leave(*this);
}

WALK(ConquestMap, CompletesTheLastMap)
{
	makePlayer();
	// There is no map after the first, so the same script ends with the sign that everything is
	// complete, and the round stays at 1.
	changePlayer("map", R"({"limit_map_number": 0})");
	governTheLastCastle(*this);
	watchUntil(*this, "地域を選択してください");
	see("img_all_complete");
	EXPECT_EQ(textOf("txt_round"), "1周目");
	picture("all complete");
	leave(*this);
}

WALK(ConquestMap, ReplaysTwoMapsAndAMissingCastle)
{
	// Names a castle that the map doesn't have. The replay has to pass over it and still reach its
	// end.
	changeWorld("territory.last.castle", "14");
	makePlayer();
	changePlayer("map", R"({"current_map_number": 2, "last_occupy_map_number": 2})");
	openMap(*this);
	watchUntil(*this, "統治が進行しました");
	closeDialogs();
	// current_map_number counts from 0, so 2 is shown as the third round.
	EXPECT_EQ(textOf("txt_round"), "3周目");
	EXPECT_EQ(getPlayer("pc.last_occupy_map_number"), "2");
	leave(*this);
}

WALK(ConquestMap, Refusals)
{
	openWatchedMap(*this);
	tap("btn_help");
	picture("help");
	closeDialogs();
	enterArea(*this, 5);
	MapLayer& view = *see<RegionMapLayer>().getMapView();
	const Point castle = view.getCoordinate(see<RegionMapLayer>().getCastle(5, 1)->getArmature());
	// The anchor is the map point shown at middle, so the castle comes to lie under btn_help. With
	// the button at (600, 900) the anchor would be the castle less (280, 392), which puts the
	// castle that far right of and above the middle.
	view.setMapAnchorPointWithPos(castle + middle - placeOf("btn_help")); // where the bar hides it
	tap("btn_help");
	seeText("統治地図の遊び方");
	closeDialogs();
	view.setMapAnchorPointWithPos(castle);
	// The two refusals strike at different steps: this one when the castle is tapped, the next
	// when the gift has been confirmed. After either one the map has to stay usable.
	refuseNext("getContributionList");
	tapCastle(*this, 5, 1);
	closeDialogs();
	refuseNext("Map/occupy");
	spend(*this, 5, 1, "btn_pts1");
	closeDialogs();

	changePlayer("pc.map_point", "0");
	tapCastle(*this, 5, 1);
	tap("btn_yes");
	// Without points even the smallest amount can't be chosen, but the way back remains.
	EXPECT_FALSE(see("btn_pts1").isTouchable());
	tap("btn_back");
	closeDialogs();
	leave(*this);
}

WALK(ConquestMap, NotNow)
{
	makePlayer();
	changePlayer("map", R"({"can_occupy": 0})");
	openWatchedMap(*this);
	// A longer sentence than usual, as areas can only be looked at. It contains the one that
	// leave() waits for, so that works here too.
	seeText("拡大したい地域を選択してください");
	enterArea(*this, 5);
	tapCastle(*this, 5, 1);
	see("btn_ok");
	picture("why not");
	closeDialogs();
	leave(*this);
}

WALK(ConquestMap, LeftInTheMiddleOfAScript)
{
	governTheLastCastle(*this);
	seconds(3); // it waits for a tap
	// The page is changed from code, in the middle of a script that waits for a tap.
	getHub().setPage(FooterPageID::menu);
	seePage(FooterPageID::menu);
	// Whatever the script has opened must go with its page, or it would lie over the next one and
	// take the tap on btn_kassen.
	EXPECT_EQ(getHub().getPopupContainer()->getChildrenCount(), 0);
	tap("btn_kassen");
	seePage(FooterPageID::guildWarTop);
}

WALK(ConquestMap, ChangedMeanwhile)
{
	openWatchedMap(*this);
	enterArea(*this, 5);
	tapCastle(*this, 5, 1);
	tap("btn_yes");
	tap("btn_pts1");
	// From here to the "yes" the walk plays another member, who governs the castle while this
	// player still looks at the question.
	const std::string points = getPlayer("map.castle_used_point");
	changePlayer("map.castle_used_point", replaceAll(points, "[0,60,", "[0,180,"));
	changePlayer("map.last_occupy_area_id", "5");
	changePlayer("map.last_occupy_castle_id", "1");
	changePlayer("map.last_occupy_dialog_text", R"("先を越されました")");
	// The gift comes too late: it is refused, and the map then shows what has happened meanwhile.
	tap("btn_yes");
	seeText("すでに統治されています");
	closeDialogs();
	watchUntil(*this, "先を越されました");
	closeDialogs();

	// A reply may order a reload of the map. The player then stands before the whole map again,
	// though area 5 was enlarged.
	answerNext(
	    "getContributionList",
	    R"({"error_code": 0, "is_map_reload": 1, "reload_dialog_title": "更新", "reload_dialog_text": "地図が変わりました"})");
	tapCastle(*this, 5, 2);
	seeText("地図が変わりました");
	tap("btn_ok");
	seeText("地域を選択してください");
}

WALK(ConquestMap, OfAnotherGuild)
{
	changeWorld("war.shows.league_initiation_flg", "0");
	beginAtHome();
	tap("btn_kassen");
	seconds(1);
	tap("txt_enemy1");
	seePage(FooterPageID::otherGuildTop);
	tap("btn_map");
	seePage(FooterPageID::otherConquestMap);
	seeText("拡大したい地域を選択してください");
	// Another guild's map is for looking: it has no rewards, and a tap on a castle tells about its
	// points without asking to govern it.
	EXPECT_FALSE(shows("btn_rewardlist"));
	picture("world");
	enterArea(*this, 8);
	tapCastle(*this, 8, 3);
	seeText("統治情報確認");
	picture("who has given");
}
