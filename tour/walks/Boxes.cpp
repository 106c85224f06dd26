// Draws from a box.
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"
#include "model/CardDataZukan.h"
#include "tour/DrawSteps.h"
#include "tour/Walk.h"

using namespace draws;

// Goes from the home page to the box. pageID is what has to open: the choice of a box for a player
// who has none yet, or the box itself once notes.box is set.
static void openBox(Walk& walk, int pageID)
{
	// Marks the question with btn_no_write as already put, so that it doesn't lie over the result
	// after the first draw.
	walk.changePlayer("notes.draws.asked for review", "1");
	openMenu(walk);
	scrollTo(walk, "btn_boxgacha");
	walk.tap("btn_boxgacha");
	walk.seePage(pageID);
}

WALK(Boxes, ChooseDrawAndReset)
{
	beginAtHome();
	openBox(*this, FooterPageID::boxGachaChoice);
	picture("choice");
	tap("btn_gacha_custom");
	tap("btn_yes");
	tap("btn_ok");
	seePage(FooterPageID::boxGacha);
	picture("box");
	tap("btn_help1");
	seeText("箱ガチャとは？");
	closeDialogs();
	tap("btn_busholist");
	seePage(FooterPageID::gachaCardList);
	seeText("残り3枚");
	picture("cards");
	back();

	// Read before the draw, because the box's size belongs to the server's data. What is checked
	// later is the difference, exactly the 11 cards drawn.
	const int before = BoxGachaStock::getLeftGachaBox();
	tap("btn_gacha_11");
	seeText("消費数  300 個");
	tap("btn_yes");
	watchShow(*this);
	seePage(FooterPageID::boxGachaResult);
	picture("result");
	EXPECT_EQ(BoxGachaStock::getLeftGachaBox(), before - 11);
	scrollTo(*this, "btn_return_top");
	picture("foot of the result");
	see("btn_gacha_11");
	tap("btn_box_reset");
	picture("reset");
	tap("btn_yes");
	tap("btn_ok");
	// After a reset the old result is no longer on the way back: the choice opens, and the back
	// key leads from there to the draw menu.
	seePage(FooterPageID::boxGachaChoice);
	back();
	seePage(FooterPageID::gachaTop);
}

WALK(Boxes, ContentsAndKeys)
{
	beginAtHome();
	// Set before the box is opened, which then skips the choice. With 18 uses noted, 2 are left,
	// the next text to be seen.
	changePlayer("notes.box", R"({"type": 2, "by item": 18})");
	openBox(*this, FooterPageID::boxGacha);
	scrollTo(*this, "btn_gacha_13");
	seeText("あと 2 回使えます");
	picture("keys");
	scrollTo(*this, "btn_detail");
	picture("contents");
	tap("btn_detail");
	see<BusyouInfoLayer>();
	tap("btn_back");
	scrollTo(*this, "btn_gacha_23");
	picture("buttons");

	// The refused draw comes first and mustn't use anything up: the counter afterwards still
	// offers both remaining uses. Taking them leads to the last text, that no more are possible.
	refuseNext("playBoxGacha", 3107);
	tap("btn_gacha_22");
	tap("btn_yes");
	seeText("「宝蔵」は終了しました");
	closeDialogs();
	tap("btn_gacha_23");
	EXPECT_EQ(textOf("dgtxt_tickets"), "2");
	tap("btn_ok");
	watchShow(*this);
	seePage(FooterPageID::boxGachaResult);
	EXPECT_EQ(getPlayer("pc.item.16"), "15");
	scrollTo(*this, "btn_gacha_13");
	seeText("もう使えません");
}

WALK(Boxes, EmptyBoxOffersReset)
{
	// Without copies of any card the box has nothing to give, so the tap brings a message in place
	// of the show.
	changeWorld("draws.box_copies", "{}");
	beginAtHome();
	changePlayer("notes.box", R"({"type": 1})");
	openBox(*this, FooterPageID::boxGacha);
	tap("btn_gacha_11");
	seeText("箱ガチャの中に武将がいません");
	picture("empty");
}

WALK(Boxes, OwnBox)
{
	beginAtHome();
	openBox(*this, FooterPageID::boxGachaChoice);
	scrollToText(*this, "選べます");
	tapBeside("btn_gacha_custom", "選べます");
	seePage(FooterPageID::boxGachaCustom);
	tap("btn_choice", 0);
	tap("btn_choice", 1); // one too many
	// The first tap has filled the only place, and the second must neither add a card nor push the
	// number below 0.
	EXPECT_EQ(textOf("txt_remain"), "あと 0枚");
	picture("choosing");
	// The rows' buttons share their names, so a card is found by its own name, and the tap goes to
	// a point at a fixed distance from that text. The row has to be scrolled into view first.
	const auto choose = [&](std::initializer_list<int> cards) {
		for (const int card : cards) {
			const std::string name = CardDataZukan(card).getNameClose();
			scrollToText(*this, name);
			tap(findText(name)->toWorld({366, -90}));
		}
	};
	// Four cards leave one place open, so btn_custom_ok is answered with the request to choose.
	// The fifth, 502, completes the box.
	choose({101, 201, 402, 202});
	scrollTo(*this, "btn_custom_ok");
	tap("btn_custom_ok");
	seeText("武将を選択してください");
	closeDialogs();
	choose({502});
	tap("btn_custom_ok");
	picture("confirmation");
	tap("btn_close");
	tap("btn_custom_ok");
	tap("btn_yes");
	seePage(FooterPageID::boxGacha);
	// The server gets the cards in the order of the taps, beginning with 501 from the first
	// btn_choice. Closing the confirmation once has lost none of them.
	EXPECT_EQ(getPlayer("notes.box.chosen"), "[501,101,201,402,202,502]");
}
