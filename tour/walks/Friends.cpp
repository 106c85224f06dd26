// Comrades, the search for players, and invitations.
#include "Classes/WithFooterScene/Friend/InviteCodeLayer.h"
#include "tour/SocialSteps.h"
#include "util/comController.h"

WALK(Friends, AddsAndDrops)
{
	beginAtHome();
	openFromMenu(*this, "btn_friend", FooterPageID::friendList);
	picture("comrades");
	tapBeside("btn_select", "三日月");
	tap("btn_friend_cancel");
	confirm(*this, "フレンドから削除しました。");
	EXPECT_FALSE(showsText("三日月"));
	// One of three comrades is gone. The stranger added below brings the number back to 3.
	EXPECT_EQ(textOf("txt_friend2"), "2");

	tap("btn_tab_recommend");
	tap("btn_select");
	picture("a stranger");
	tap("btn_friend_add");
	confirm(*this, "フレンドに登録しました。");
	EXPECT_EQ(getPlayer("pc.friend_num"), "3");
	// The limit now equals the number of comrades, so the next stranger has to be refused.
	changePlayer("pc.friend_num_max", "3");
	tap("btn_tab_list");
	tap("btn_tab_recommend");
	tap("btn_select");
	tap("btn_friend_add");
	seeText("フレンド人数が上限に達しています。");
}

WALK(Friends, Searches)
{
	makePlayer("fresh");
	beginAtHome();
	openFromMenu(*this, "btn_friend", FooterPageID::friendList);
	picture("none");
	tap("btn_tab_search");
	picture("search");
	// Both searches run with empty fields, and each must answer with the message rather than
	// change the page.
	for (const char* const button : {"btn_search1", "btn_search2"}) {
		tap(button);
		seeText("該当するプレイヤーが");
		tap("btn_ok");
	}
	typeInto(*this, "img_input_pnl1", "夜");
	tap("btn_search1");
	seePage(FooterPageID::friendsByName);
	seeText("十六夜");
	back();
	typeInto(*this, "img_input_pnl2", "20000008");
	tap("btn_search2");
	seePage(FooterPageID::friendByCode);
	EXPECT_EQ(textOf("txt_name"), "鬼瓦");
	EXPECT_EQ(textOf("txt_busho_lv"), "60");
	picture("by code");
}

WALK(Friends, FindsHimselfByHisLeader)
{
	makePlayer();
	// The second deck is led by card 6, so the search must show that card's figures and not those
	// of the first deck's leader.
	changePlayer("pc.current_deck", "1");
	beginAtHome();
	openFromMenu(*this, "btn_friend", FooterPageID::friendList);
	tap("btn_tab_search");
	typeInto(*this, "img_input_pnl2", "10000001");
	tap("btn_search2");
	seePage(FooterPageID::friendByCode);
	EXPECT_EQ(textOf("txt_busho_lv"), getPlayer("pc.cards.6.lvl"));
	// The label groups its digits, so the plain number of the record is brought into the same form
	// first.
	EXPECT_EQ(textOf("txt_parameter_2"), comController::addComma(std::stoi(getPlayer("pc.cards.6.hp"))));
}

WALK(Friends, Invitations)
{
	beginAtHome();
	openFromMenu(*this, "btn_invitation", FooterPageID::inviteCode);
	picture("code");
	scrollTo(*this, "btn_search");
	typeInto(*this, "img_input_pnl", "20000001");
	picture("foot");
	// The same code is sent twice without being typed again: the first time it is accepted, the
	// second time it counts as already entered.
	for (const char* const answer : {"招待コードを受け付けました。", "すでに入力されています。"}) {
		tap("btn_input");
		seeText(answer);
		tap("btn_ok");
	}
	tap("btn_tab_reward");
	seePage(FooterPageID::inviteInfo);
	seeText("3人目");
	picture("rewards");
	scrollTo(*this, "btn_search2");
	picture("rewards, foot");
	tap("btn_search2");
	seePage(FooterPageID::friendSearch);
}

WALK(Friends, ShareTextsNameCodeAndPresent)
{
	beginAtHome();
	openFromMenu(*this, "btn_invitation", FooterPageID::inviteCode);
	const std::string text = InviteCodeLayer::getMessageData(13).text;
	EXPECT_NE(text.find("\n招待コード「" + textOf("txt_mycode") + "」"), std::string::npos) << text;
	EXPECT_NE(text.find("銀の登用札"), std::string::npos) << text;
	// No tag or placeholder that opens with '<' may be left in a text that is shared as plain
	// words.
	EXPECT_EQ(text.find('<'), std::string::npos) << text;
}
