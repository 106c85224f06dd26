// Exchanges, presents, login bonuses and items.
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "net/QVDataPool.h"
#include "net/ZKNetConnection.h"
#include "tour/DrawSteps.h"
#include "tour/SocialSteps.h"
#include "tour/Walk.h"

using draws::openMenu;
using draws::scrollToText;

WALK(Shops, Medals)
{
	beginAtHome();
	openFromMenu(*this, "btn_exchange", FooterPageID::medalExchange);
	picture("medals");
	// The first prize on the list has to be of rarity 4.
	EXPECT_EQ(dataPool().getInt("exchange_medal.list[0].rarity"), 4);
	tap("btn_select");
	seeText("交換後　：40個");
	picture("question");
	tap("btn_yes");
	seeText("と交換しました");
	tap("btn_ok");
	seeText("所持数:颯鼓大判 40個");
	see("img_finished");
	// The only one has been taken, so this tap must not open the question again.
	tap("btn_select"); // sold out
	EXPECT_FALSE(shows("btn_yes"));
	picture("sold out");
	tap("img_card_thumb");
	see<BusyouInfoLayer>();
	tap("btn_back");

	// The number picks among equally named buttons, counted from 0, so this is the second page.
	tap("btn_page", 1);
	seeText("蔵の鍵");
	tap("btn_page", 0);
	scrollToText(*this, "黒巌鬼十郎");
	tapBeside("btn_select", "黒巌鬼十郎");
	// With the 40 left from the first exchange, a price of 2,000 lacks 1,960. The question still
	// opens, and the exchange is turned down only after btn_yes.
	seeText("不足　1,960個");
	tap("btn_yes");
	seeText("颯鼓大判が不足しています。");
	picture("too few");
	tap("btn_ok");

	tap("btn_exchange_2");
	seeText("所持宴の花数:40輪");
	settle();
	picture("event");
	// A refused exchange must end in a dialog that closes and leaves the way back to the menu
	// open.
	refuseNext("doExchangeMedal");
	tap("btn_select", 1);
	tap("btn_yes");
	tap("btn_ok");
	back();
	seePage(FooterPageID::menu);
}

WALK(Shops, ManyPagesAndNone)
{
	// The amounts equal the running numbers, so a prize's text tells its place. At ten a page, 85
	// prizes fill nine pages, and the ninth begins with number 81.
	std::string prizes;
	for (int i = 1; i <= 85; ++i)
		prizes += format(R"(%s{"ID": %d, "item_id": 9, "item_type": 2, "item_vol": %d, "medal_num": 1})",
		                 i > 1 ? "," : "", i, i);
	changeWorld("shops.medal_goods", R"({"1": [)" + prizes + "]}");
	beginAtHome();
	openFromMenu(*this, "btn_exchange", FooterPageID::medalExchange);
	drag({540, 143}, {100, 143});
	seconds(1);
	picture("nine pages");
	EXPECT_FALSE(shows("img_arrow_R"));
	// After the drag along the row of pages, this place holds the last page's button.
	tap({520, 143});
	seeText("握り飯 ×81");
	tap("btn_exchange_2");
	picture("nothing on offer");

	// Goes straight into the pool, without a request. The page opened next shows it: 2 left,
	// written with three digits, at 1,500 points.
	dataPool().assign(ZKNetConnection::parseJson(
	    R"({"exchange": {"exchange_list": {"1": {"id": 101, "type": 21, "name": "武将", "cost": 1500, "limit_times": 2}}}})"));
	openPage(FooterPageID::featExchange);
	picture("for points");
	tapText("あと002回");
	seeText("武将を1500ポイントで交換します");
}

WALK(Shops, Miles)
{
	beginAtHome();
	openMenu(*this);
	tap("btn_mile");
	seePage(FooterPageID::mileTop);
	seeText("あと残り680Pで侍大将に昇格");
	picture("miles");
	scrollTo(*this, "btn_more");
	picture("latest");
	tap("btn_more");
	seePage(FooterPageID::mileLog);
	picture("log");
	back();
	tap("btn_mile_exchange");
	seePage(FooterPageID::mileExchange);
	picture("exchange");
	tap("btn_select");
	// One exchange uses up one of the five allowed, and the items left are checked with the server
	// below.
	seeText("5回→4回");
	tap("btn_yes");
	tap("btn_ok");
	EXPECT_EQ(getPlayer("pc.item.15"), "270");

	// Rank 1 is the highest, so the page must say so instead of naming points to the next. The
	// menu is opened again to let the change show.
	changePlayer("pc.mile_rank", "1");
	changePlayer("pc.now_mile", "5000");
	openMenu(*this);
	tap("btn_mile");
	seeText("最高の位");
	tap("btn_mile_exchange");
	tap("btn_exchange_0");
	tap("btn_select");
	EXPECT_FALSE(shows("btn_yes"));
	picture("platinum closed");
}

WALK(Shops, Presents)
{
	beginAtHome();
	tap("btn_present_box");
	seePage(FooterPageID::presentBox);
	picture("box");
	tapText("お詫びの品");
	EXPECT_EQ(getPlayer("pc.real_money_point"), "1210");

	// A card has to wait while there is no room for it.
	changePlayer("pc.card_num_max", getPlayer("pc.card_num"));
	// Takes what fits and leaves the card behind. Once the limit is raised to 999, a second round
	// empties the box, and the button can no longer be touched.
	tap("btn_receive_all");
	seeText("受け取り完了");
	tap("btn_ok");
	seeText("武将枠がいっぱい");
	picture("one is left");
	changePlayer("pc.card_num_max", "999");
	tap("btn_receive_all");
	tap("btn_x");
	seeText("受け取れる報酬はありません");
	EXPECT_FALSE(see("btn_receive_all").isTouchable());
	picture("empty");
	tap("btn_receive_log");
	picture("log");
	seeText("里程の報酬");
	see("img_finished");

	// The log is emptied on the server. Leaving for home and coming back makes the page ask for it
	// again.
	changePlayer("notes.present_log", "[]");
	tap("btn_mypage");
	seePage(FooterPageID::home);
	tap("btn_present_box");
	tap("btn_receive_log");
	seeText("受け取った報酬はありません");
}

WALK(Shops, LoginBonuses)
{
	beginAtHome();
	// After 33 days, the page with the sum shows the bonus for day 30 besides the total.
	changePlayer("notes.login.days", "33");
	openFromMenu(*this, "btn_loginbonus", FooterPageID::loginBonus);
	tap("img_frame_0", 1);
	picture("detail");
	tap("btn_ok");
	picture("the days");
	tap("btn_next");
	seeText("累計ログイン日数：33日");
	seeText("30日目のログインボーナス");
	picture("the sum");
	tap("btn_next");
	seePage(FooterPageID::menu);
	// Once shown, the bonus is gone from the pool.
	EXPECT_TRUE(dataPool().getArray("login_bonus")->isEmpty());

	// With an empty list there is nothing to show, so the tap must leave the player in the menu.
	answerNext("LoginBonus", R"({"error_code": 0, "login_bonus": []})");
	tap("btn_loginbonus");
	seconds(2);
	seePage(FooterPageID::menu);
	openPage(FooterPageID::totalLoginBonus);
	seeText("loginbonus 1");
	picture("the bare list");
}

WALK(Shops, Items)
{
	beginAtHome();
	openFromMenu(*this, "btn_item", FooterPageID::items);
	picture("items");
	// A short tap opens nothing here; holding the picture opens the detail.
	tap("img_thumb");
	EXPECT_FALSE(shows("txt_detail"));
	hold("img_thumb");
	EXPECT_EQ(textOf("txt_item_num"), "240個");
	settle();
	picture("detail");
	tap("btn_close");
	tap("temp", 1);
	seeText("陣太鼓");
	tap("btn_sort_a2");
	EXPECT_EQ(findAll("img_thumb").size(), 4u);
	back();

	// The page is left and opened again, so that it shows the emptied store.
	changePlayer("pc.item", "[]");
	tap("btn_item");
	seeText("所持しているアイテムがありません");
	settle();
	picture("none");
}
