// The draw menu, the show, its result, and the pages around them.
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/Draw/GatyaPlayLayer.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaNewCardAnimeLayer.h"
#include "Classes/WithFooterScene/Gatya/Sheet/BonusSheetAnimLayer.h"
#include "tour/DrawSteps.h"
#include "tour/Walk.h"

#include <utility>

using namespace draws;
using Show = GatyaPlayLayer;

static constexpr Point middle{320, 480};

// Waits for a mode of the show. The layer is looked up anew for each check, so no reference to it
// is kept between frames.
static void reach(Walk& walk, Show::MODE mode)
{
	walk.until([&] { return walk.see<Show>().getMode() == mode; }, "a mode of the show");
}

// Goes through the three stops of the show, each of which lasts until a tap. A tap before its stop
// could be lost, so the mode is awaited first.
static void openDoors(Walk& walk)
{
	for (const Show::MODE wait : {Show::MODE_FIRST_WAIT, Show::MODE_SECOND_WAIT, Show::MODE_THIRD_WAIT}) {
		reach(walk, wait);
		walk.tap(middle);
	}
	reach(walk, Show::MODE_CARD_IN);
}

WALK(Draws, OneLegendFromTapToResult)
{
	// The weights go from the lowest rarity to the highest. With everything on the fifth, the draw
	// has to be a legend, however chance falls.
	changeWorld("draws.offers.1.odds", "[0, 0, 0, 0, 100]");
	beginAtHome();
	openMenu(*this);
	picture("menu");
	tap("btn_gacha1");
	seeText("所持数　1,200 輝石");
	picture("question");
	tap("btn_yes");
	reach(*this, Show::MODE_FIRST_WAIT);
	picture("gate");
	tap(middle);
	frames(12);
	picture("blossoms");
	reach(*this, Show::MODE_SECOND_WAIT);
	seconds(1);
	picture("screens");
	// The back key does here what a tap does: it opens the next door and doesn't leave the show.
	back();
	reach(*this, Show::MODE_THIRD_WAIT);
	picture("silver door");
	tap(middle);
	reach(*this, Show::MODE_CARD_IN);
	// A single card has nothing to skip to; the button belongs to the draw of eleven.
	EXPECT_FALSE(shows("btn_skip"));
	// Counted in frames from the beginning of this mode, so that the pictures show the same moment
	// in every run: "gold" at 60, "heralds" at 146.
	frames(60);
	picture("gold");
	frames(86);
	picture("heralds");
	tap(middle); // to the moment in which it turns, and no further
	EXPECT_EQ(see<Show>().getMode(), Show::MODE_CARD_IN);
	reach(*this, Show::MODE_ANIM_SINGLE_LAST);
	frames(10);
	picture("legend");
	tap(middle);

	seePage(FooterPageID::gachaResult);
	see("img_gacha_txt");
	settle();
	picture("review");
	tap("btn_no_write");
	picture("result");
	// 1,200 stones less the 30 that one draw costs.
	EXPECT_EQ(getPlayer("pc.real_money_point"), "1170");
	EXPECT_EQ(textOf("txt_info3"), "1,170輝石");
	tap("img_card");
	see<BusyouInfoLayer>();
	EXPECT_EQ(textOf("txt_lv3"), "-") << "only a card of his own knows how far the next level is";
}

WALK(Draws, RoomIsBoughtForTheNextOne)
{
	makePlayer();
	// As many cards as there is room for. This draw still goes through; the next one has to ask
	// for more room.
	changePlayer("pc.card_num_max", getPlayer("pc.card_num"));
	changePlayer("notes.draws.asked for review", "1");
	beginAtHome();
	openMenu(*this);
	tap("btn_gacha1");
	tap("btn_yes");
	watchShow(*this);
	seePage(FooterPageID::gachaResult);
	// Kept to compare later: the page gets a new number of stones, but its button mustn't move
	// under the player's finger.
	const Point place = placeOf("btn_onemome");
	tap("btn_onemome");
	tap("btn_expand");
	tap("btn_yes");
	seeText("武将枠を拡大しました");
	tap("btn_ok");
	// 1,200 less 30 for the draw and 100 for the room.
	EXPECT_EQ(textOf("txt_info3"), "1,070輝石");
	EXPECT_FALSE(showsText("1,170")) << "it blinks between bright and faint, not between two numbers";
	EXPECT_EQ(placeOf("btn_onemome"), place);
	tap("btn_onemome");
	seeText("所持数　1,070 輝石");
}

// Plays the show for the four rarities below the legend, which has a walk of its own. A shorter
// list simply has no weight for the higher ones.
WALK(Draws, EachRarityHasItsShow)
{
	beginAtHome();
	openMenu(*this);
	for (const char* const odds : {"[100]", "[0, 100]", "[0, 0, 100]", "[0, 0, 0, 100]"}) {
		changeWorld("draws.offers.1.odds", odds);
		// The first draw starts from the menu, the later ones from the result before, so the
		// change of odds has to reach a draw that is repeated as well.
		tap(getPageID() == FooterPageID::gachaTop ? "btn_gacha1" : "btn_onemome");
		tap("btn_yes");
		openDoors(*this);
		reach(*this, Show::MODE_ANIM_SINGLE_LAST);
		frames(10);
		picture("card");
		tap(middle);
		seePage(FooterPageID::gachaResult);
	}
}

WALK(Draws, ElevenWithBonusSkipped)
{
	changeWorld("draws.offers.2.odds", "[0, 40, 40, 20, 0]");
	beginAtHome();
	openMenu(*this);
	scrollTo(*this, "btn_omake");
	picture("offers");
	tap("btn_omake");
	seeText("取得確率 50％");
	picture("bonus items");
	closeDialogs();
	// Several offers have a btn_gacha1, so the text beside it picks the right one.
	tapBeside("btn_gacha1", "おまけ付き");
	tap("btn_yes");
	reach(*this, Show::MODE_FIRST_WAIT);
	openDoors(*this);
	// With several cards the show stops at a card and waits. Skipping from there leads to the
	// summary, past the cards that are left.
	reach(*this, Show::MODE_CARD_WAIT);
	tap("btn_skip");
	reach(*this, Show::MODE_SUMMARY);
	picture("summary");
	tap(middle);
	seePage(FooterPageID::gachaResult);
	picture("result");
	scrollTo(*this, "btn_onemome");
	picture("once more");
	// The price for another eleven, not the one for a single card.
	EXPECT_EQ(textOf("txt_figure"), "300輝石");
}

WALK(Draws, FriendshipAndTheFreeOne)
{
	beginAtHome();
	openMenu(*this);
	tap("btn_tab_free");
	picture("free tab");
	tap("btn_gacha1");
	seeText("を10回実行します");
	tap("btn_yes");
	reach(*this, Show::MODE_FIRST_WAIT);
	watchShow(*this);
	seePage(FooterPageID::gachaResult);
	EXPECT_EQ(getPlayer("pc.friendship_point"), "3300");
	back();
	seePage(FooterPageID::gachaTop);
	// Returning from the result must not throw the player back to the first tab.
	seeText("10回につき"); // the tab is remembered

	scrollToText(*this, "みんなの登用");
	tapBeside("btn_gacha1", "みんなの登用");
	tap("btn_yes");
	watchShow(*this);
	seePage(FooterPageID::gachaResult);
	EXPECT_FALSE(showsText("本ガチャの販売は終了しました。")) << "it comes back tomorrow";
	picture("no more today");
	tap("btn_mypage");
	seePage(FooterPageID::home);
	// The home page has its own sign for the free draw, which must go as soon as that is used up.
	EXPECT_FALSE(showsText("1日1回無料！"));
	picture("no free draw at home");
}

WALK(Draws, TicketsAreCounted)
{
	beginAtHome();
	openMenu(*this);
	// The mark on the tab counts more than the tickets of this offer, of which there are 8.
	EXPECT_EQ(textOf("txt_tab_ticket_marker"), "10");
	tap("btn_tab_ticket");
	tap("btn_gacha1");
	EXPECT_EQ(textOf("dgtxt_tickets"), "8");
	// The count begins at the most that is possible, so it can only go down.
	EXPECT_FALSE(see("btn_right").isTouchable());
	tap("btn_left");
	tap("btn_left");
	picture("count");
	tap("btn_ok");
	see<Show>();
	// Two steps down from 8 make 6 tickets, which leaves 2.
	EXPECT_EQ(getPlayer("pc.item.4"), "2");
}

WALK(Draws, TooFewTicketsFallBackToStones)
{
	changeWorld("draws.offers.5.point", "40");
	// One ticket more than the 8 that the player has, so the offer asks for 40 stones instead.
	changeWorld("draws.offers.5.ticket_use_num", "9");
	beginAtHome();
	openMenu(*this);
	tap("btn_tab_ticket");
	tap("btn_gacha1");
	seeText("消費数　40 輝石");
	tap("btn_yes");
	see<Show>();
	// Paying with stones leaves the tickets alone.
	EXPECT_EQ(getPlayer("pc.item.4"), "8");
}

WALK(Draws, RefusalsLeaveTheMenuUsable)
{
	beginAtHome();
	openMenu(*this);
	// Pairs a code of the server with the words that the player has to read. After each refusal
	// the same button must work again, or the next round couldn't start.
	for (const auto& [code, words] :
	     {std::pair(604, "必要輝石不足"), {600, "「天下ガチャ」は終了しました"}, {1, "できません。"}}) {
		refuseNext("playGacha", code);
		tap("btn_gacha1");
		tap("btn_yes");
		seeText(words);
		closeDialogs();
	}
	// Three refused draws have cost nothing.
	EXPECT_EQ(getPlayer("pc.real_money_point"), "1200");

	// A reply without cards, and one with a card that the player doesn't have.
	allowWarning("nosort_cards = 0");
	for (const std::string cards : {"", R"({"id": 9999, "rarity": 77})"}) {
		// The first round gives an empty list of cards, the second a single card with an unknown
		// id and rarity. In both cases the show has to reach its result, and the menu must open
		// again.
		answerNext("playGacha",
		           R"({"error_code": 0, "pc": {"#gacha_result": {"gacha_id": 1, "nosort_cards": [)" + cards + "]}}}");
		tap("btn_gacha1");
		tap("btn_yes");
		watchShow(*this);
		seePage(FooterPageID::gachaResult);
		back();
		seePage(FooterPageID::gachaTop);
	}
}

WALK(Draws, ImpatienceDrawsOnce)
{
	beginAtHome();
	changePlayer("notes.draws.asked for review", "1");
	openMenu(*this);
	const int cards = parseInt(getPlayer("pc.card_num"));
	tap("btn_gacha1");
	// The place is read once, because the button is gone after the first tap, while the taps go
	// on.
	const Point yes = placeOf("btn_yes");
	// Taps the same spot in every frame until the show or the result is there, like a player who
	// doesn't wait for the server.
	onFrame = [&] {
		if (!find<Show>() && getPageID() != FooterPageID::gachaResult)
			getRobot().tap(yes);
	};
	see<Show>();
	// The taps end before the show is watched, since watchShow does its own.
	onFrame = {};
	watchShow(*this);
	seePage(FooterPageID::gachaResult);
	// Just one draw of 30 was paid; a second would have left 1140.
	EXPECT_EQ(getPlayer("pc.real_money_point"), "1170");
	EXPECT_EQ(parseInt(getPlayer("pc.card_num")), cards + 1);
}

WALK(Draws, AStepIsNotDrawnOutOfTurn)
{
	beginAtHome();
	openMenu(*this);
	scrollToText(*this, "一の段は");
	// Changed on the server after the menu has loaded, so the client still offers the first step
	// although it is already done.
	changePlayer("notes.draws.step 70", "1");
	tapBeside("btn_gacha1", "一の段は");
	tap("btn_yes");
	seeText("は終了しました");
	EXPECT_EQ(getPlayer("pc.real_money_point"), "1200");
}

WALK(Draws, StepsAndFever)
{
	beginAtHome();
	changePlayer("notes.draws.asked for review", "1");
	openMenu(*this);
	scrollToText(*this, "一の段は");
	tapBeside("btn_gacha1", "一の段は");
	tap("btn_yes");
	watchShow(*this);
	seePage(FooterPageID::gachaResult);
	scrollTo(*this, "btn_onemome");
	// "Once more" must not repeat the first step but offer the second.
	EXPECT_EQ(textOf("txt_03"), "二段ガチャ 二の段");

	back();
	seePage(FooterPageID::gachaTop);
	scrollToText(*this, "いつもの2倍");
	tapBeside("btn_gacha1", "いつもの2倍");
	tap("btn_yes");
	watchShow(*this);
	see("img_fever_pop");
	settle();
	picture("fever");
	// btn_close is still to be tapped after the back key, so that key alone doesn't bring the
	// player back to the result.
	back();
	tap("btn_close");
	seePage(FooterPageID::gachaResult);
}

WALK(Draws, LuckyBagGoesBackToItsPage)
{
	beginAtHome();
	changePlayer("notes.draws.asked for review", "1");
	openMenu(*this);
	scrollToText(*this, "500輝石");
	picture("special offers");
	tapBeside("btn_busholist", "500輝石");
	seePage(FooterPageID::gachaCardList);
	back();
	seePage(FooterPageID::gachaTop);
	scrollToText(*this, "500輝石");
	tapBeside("btn_gacha1", "500輝石");
	seePage(FooterPageID::specialPage);
	tap("btn_OK_01");
	tap("btn_yes");
	watchShow(*this);
	seePage(FooterPageID::gachaResult);
	scrollTo(*this, "btn_onemome");
	picture("once more");
	back();
	// The draw began on the offer's own page, so the way back from the result leads there and not
	// to the menu.
	seePage(FooterPageID::specialPage);
}

WALK(Draws, PaidStonesHaveTheirOwnPage)
{
	beginAtHome();
	openMenu(*this);
	scrollTo(*this, "btn_gacha_kiseki");
	tap("btn_gacha_kiseki");
	seePage(FooterPageID::specialPage);
	picture("the page");
	// The button here first asks, and the question names the paid stones separately.
	tap("btn_OK_01");
	seeText("消費有償輝石数");
	picture("the question");
}

WALK(Draws, RatesAndCards)
{
	beginAtHome();
	openMenu(*this);
	tap("btn_busholist");
	seePage(FooterPageID::gachaCardList);
	picture("rates");
	EXPECT_EQ(textOf("txt_le"), "3.000 %");
	// The offer has no cards of this rarity, which is shown as a dash and not as a rate of zero.
	EXPECT_EQ(textOf("txt_n"), "-");
	tap("btn_detai");
	see<BusyouInfoLayer>();
	tap("btn_back");
	seePage(FooterPageID::gachaCardList);
	scrollToText(*this, "SSR武将");
	picture("cards");
	back();

	// A short list hangs below the rates, and a card that stands twice has a rate each.
	seePage(FooterPageID::gachaTop);
	// The same card stands here twice, with 1.5 and 2.5, so rates can't be looked up by card
	// alone. The last entry has a negative id and no rate.
	answerNext("catalogList", R"({"error_code": 0, "pc": {"help_text": ["一", ""], "gacha_catalog_list": [
		{"card_id": 101, "rate": 1, "rate_str": "1.5"}, {"card_id": 101, "rate": 2, "rate_str": "2.5"}, {"card_id": -4}]}})");
	tap("btn_busholist");
	seePage(FooterPageID::gachaCardList);
	EXPECT_EQ(textOf("txt_probability", 0), "1.5");
	EXPECT_EQ(textOf("txt_probability", 1), "2.5");
	// Heights grow upwards, so the smaller y is the lower place.
	EXPECT_LT(placeOf("tex_title").y, placeOf("txt_le").y);
}

WALK(Draws, BlessingAndBanner)
{
	// The banner doesn't open a page but scrolls the menu to an offer, which has to change the tab
	// as well.
	changeWorld(
	    "draws.banners",
	    R"([{"banner_file": "update/banner/bnr_103.png", "banner_action": "GACHA_TOP_SCROLL", "banner_param": 3}])");
	beginAtHome();
	openMenu(*this);
	tap("btn_banner");
	seeText("10回につき");
	// Lets the banner's own scrolling end, so that it doesn't work against the next one.
	seconds(1.5);
	scrollTo(*this, "btn_splendid");
	tap("btn_splendid");
	seeText("さんを祝福しました");
	closeDialogs();
	picture("reports");
	EXPECT_EQ(getPlayer("pc.friendship_point"), "4310");
	tap("link_button");
	see<GuildUserDetailLayer>();
}

WALK(Draws, SheetIsStampedAndCompleted)
{
	using Sheet = BonusSheetAnimLayer;

	beginAtHome();
	// Seven of nine fields are stamped, so the draw below finds a sheet that is nearly full.
	changePlayer("notes.draws", R"({"asked for review": 1, "stamps": [1, 1, 1, 1, 0, 1, 1, 0, 1]})");
	openMenu(*this);
	const int presents = parseInt(getPlayer("present.available_num"));
	scrollTo(*this, "btn_bonussheet");
	tap("btn_bonussheet");
	picture("sheet");
	back();
	seePage(FooterPageID::gachaTop);
	tapBeside("btn_gacha1", "満願の報酬");
	tap("btn_yes");
	watchShow(*this);
	// The order of these stops is part of the check: the stamp, its reward, the reward for
	// completion, and the next sheet.
	for (const Sheet::Mode wait :
	     {Sheet::waitsAfterStamp, Sheet::waitsAtReward, Sheet::waitsAtCompletionReward, Sheet::waitsForNextSheet}) {
		until([&] { return see<Sheet>().getMode() == wait; }, "a mode of the sheet");
		picture("stamped");
		back();
		tap(middle);
	}
	tap("btn_close2");
	seePage(FooterPageID::gachaResult);
	// Two presents more: one for the field and one for the completed sheet, matching the two stops
	// at a reward.
	EXPECT_EQ(parseInt(getPlayer("present.available_num")), presents + 2);
	back();
	seePage(FooterPageID::gachaTop);
}

WALK(Draws, AnnouncementsAtHomeEndByThemselves)
{
	beginAtHome();
	tap("btn_present_box");
	seePage(FooterPageID::presentBox);
	// Set while another page is open, so that the return to the home page brings it. The second
	// name leads out of its folder, and the layer has to reach its end all the same.
	changeWorld("login.no_notice.ad", R"([{"anim_name": "new_card_spring"}, {"anim_name": "../outside"}])");
	tap("btn_mypage");
	see<GachaNewCardAnimeLayer>();
	tap("btn_skip");
	tap("btn_skip");
	EXPECT_FALSE(shows("btn_skip"));
	tap(middle);
	// Looked for with find, which may come back empty, whereas see would wait for the layer.
	EXPECT_FALSE(find<GachaNewCardAnimeLayer>());
}

WALK(Draws, AnnouncementAndPack)
{
	beginAtHome();
	scrollTo(*this, "img_banner");
	tap("img_banner");
	seePage(FooterPageID::cardPackInfo);
	picture("pack");
	tap("btn_OK_02");
	scrollTo(*this, "btn_OK_05");
	picture("evolutions");
	tap("btn_OK_05");
	see<GachaNewCardAnimeLayer>();
	seconds(4);
	picture("announcement");
	tap(middle);
	tap("btn_gacha");
	seePage(FooterPageID::gachaTop);
	// The button leads to another page, and the announcement lying over it has to go too.
	EXPECT_FALSE(find<GachaNewCardAnimeLayer>());
}
