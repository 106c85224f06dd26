// The warlord menu and its lists: details, picture book, sale, present, boons.
#include "Classes/WithFooterScene/Busyou/Castle/CastleUnitSprite.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Common/Cards/BusyouUtil.h"
#include "Classes/WithFooterScene/Common/Profile/DeckInfoLayer.h"
#include "Classes/WithFooterScene/Common/SortDialog2.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "engine/scene/Sprite.h"
#include "net/KamoronExt.h"
#include "tour/DrawSteps.h"
#include "tour/SocialSteps.h"
#include "tour/Walk.h"
#include "tour/WarlordSteps.h"
#include "util/FileResource.h"

using namespace warlords;

WALK(Warlords, ListKeepsFilterAndOrder)
{
	beginAtHome();
	tap("btn_busho");
	seePage(FooterPageID::warlordTop);
	// The banners arrive some time after the menu, so the picture waits for one of their textures.
	until([] { return bool(textures::find(FileResource::getRotateBanner("update/banner/bnr_103.png"))); },
	      "the banners", 600);
	picture("menu");
	tap("btn_possess");
	waitForList(*this);
	picture("list");
	tap("btn_page_1");
	findTile(*this, 1);

	// The list is built anew after a filter or an order is chosen. Reading it before it is ready
	// would give the name from the old one.
	tap("btn_sort_a3");
	waitForList(*this);
	tap("btn_sort_b1");
	picture("orders");
	tapText("攻撃力の高い順");
	until([&] { return !find<SortDialog2>(); }, "the end of the orders");
	waitForList(*this);
	// This changes which figure the tiles show. The choice must last like the filter and the
	// order, so the same label is looked for after the restart.
	tap("btn_status_change");
	seeText("武将戦力");
	// The list is in falling order of attack, so the first name is the strongest.
	const std::string strongest = textOf("txt_name");
	tap("btn_back");

	restart();
	open(*this, "btn_possess", FooterPageID::warlordList);
	waitForList(*this);
	EXPECT_EQ(textOf("txt_sort"), "攻撃力の高い順");
	EXPECT_EQ(textOf("txt_name"), strongest);
	EXPECT_FALSE(shows("btn_page_1")) << "the archers fit on one page";
	seeText("武将戦力");
}

WALK(Warlords, DetailsZoomAndFavourite)
{
	beginAtHome();
	open(*this, "btn_possess", FooterPageID::warlordList);
	tapTile(*this, 1);
	until([&] { return !shows("txt_loading"); }, "the large picture");
	picture("details");
	drag({320, 150}, {320, 850});
	seconds(1);
	picture("skills and stories");
	drag({320, 150}, {320, 850});
	// The refused tap must not change the mark on the client. If it did, the second tap would take
	// the mark away again and the stored value would not be 1.
	refuseNext("setFavorite");
	tap("btn_favorite");
	closeDialogs();
	tap("btn_favorite");
	seeText("お気に入り武将に登録しました。");
	closeDialogs();
	tap("btn_back");
	see("img_favorite");
	EXPECT_EQ(getPlayer("pc.cards.1.favorite"), "1");

	tapTile(*this, 3);
	tap("btn_hime");
	seconds(1);
	picture("a princess moves");
	tap("btn_hime");
	tap("btn_evolution");
	seePage(FooterPageID::evolveWithBase);
	seeText("深森さつき");
}

WALK(Warlords, ACardWithoutMasterIsBlank)
{
	// The player is made here and not left to beginAtHome, because his card must be changed before
	// the client loads it.
	makePlayer();
	changePlayer("pc.cards.38.card_id", "999999");
	changePlayer("pc.cards.38.gra_id", "999999");
	for (const char* const line : {"DL ERROR", "DLエラー"}) // of the picture that the server hasn't got
		allowWarning(line);
	beginAtHome();
	open(*this, "btn_possess", FooterPageID::warlordList);
	findTile(*this, 38);
	seconds(2);
	picture("among the others");
	tapTile(*this, 38);
	see<BusyouInfoLayer>();
	picture("blank");
	tap("btn_back");
	EXPECT_FALSE(find<BusyouInfoLayer>());
}

WALK(Warlords, PictureBook)
{
	beginAtHome();
	open(*this, "btn_reference", FooterPageID::pictureBook);
	waitForList(*this);
	see("img_bushou_info7");
	picture("book");
	tap("btn_sort_b1");
	tapText("LE〜LE++");
	tapTile(*this, 101);
	see<BusyouInfoLayer>();
	// The book shows a card as such and not one of the player's own, so there is nothing to mark
	// and the level is 1.
	EXPECT_FALSE(shows("btn_favorite"));
	EXPECT_EQ(textOf("txt_lv1"), "1");
	tap("btn_back");

	refuseNext("getCardCollectionRanking");
	tap("btn_ranking");
	seeText("できません。");
	closeDialogs();
	tap("btn_ranking");
	seePage(FooterPageID::pictureBookRanking);
	tap("btn_sort2");
	tap("btn_self");
	tap("btn_mypage");
	open(*this, "btn_reference", FooterPageID::pictureBook);
	waitForList(*this);
	// The requests so far are thrown away, so the last one afterwards belongs to the ranking. It
	// must ask for his own position, as chosen before he left the page.
	getServer().takeRequests();
	tap("btn_ranking");
	EXPECT_TRUE(getServer().takeRequests().back().find("position=self") != std::string::npos) << "as he chose";
}

WALK(Warlords, SaleBringsWhatItSaid)
{
	beginAtHome();
	open(*this, "btn_sell", FooterPageID::warlordSale);
	waitForList(*this);
	tap("btn_ok");
	seeText("武将が選択されていません。");
	tap("btn_ok");
	for (const int card : {22, 23, 38})
		tapTile(*this, card);
	// The price is read before the sale, because the message afterwards must name the same sum and
	// the field then goes back to 0.
	const std::string price = textOf("txt_money");
	picture("chosen");

	refuseNext("delCard");
	tap("btn_ok");
	seeText("進化済みの武将が含まれています。");
	picture("question");
	tap("btn_yes");
	seeText("できません。");
	tap("btn_ok");
	// A refused sale keeps the three cards chosen, so it can be tried again at once.
	EXPECT_EQ(textOf("txt_select_busho_in"), "3");

	tap("btn_ok");
	tap("btn_yes");
	seeText("銅銭 " + price + " を獲得しました。");
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_money"), "0");
	// The server's count and the client's must agree after the sale; either could have forgotten
	// to take the three off.
	EXPECT_EQ(getPlayer("pc.card_num"), std::to_string(CardData::getCardDataCount()));
	EXPECT_FALSE(CardRules::getPcCard(38));
}

WALK(Warlords, PresentToAMember)
{
	beginAtHome();
	openMembers(*this);
	// The first round goes back without giving anything, and the second stays on the page. The way
	// must still work after a change of mind.
	for (const bool givesUp : {true, false}) {
		tapText("三日月");
		tap("btn_present");
		seePage(FooterPageID::warlordPresent);
		if (givesUp) {
			back();
			seePage(FooterPageID::guildMembers);
		}
	}
	tapTile(*this, 38);
	tap("btn_select");
	seeText("さんにプレゼントします。");
	picture("question");
	// A gift can't be taken back by the giver here, and two questions have to be answered with yes
	// before it goes.
	tap("btn_yes");
	seeText("本当によろしいですか？");
	tap("btn_yes");
	seeText("プレゼントを贈りました。");
	tap("btn_ok");
	seePage(FooterPageID::guildTop);
	EXPECT_FALSE(CardRules::getPcCard(38));

	tap("btn_mypage");
	seePage(FooterPageID::home);
	EXPECT_EQ(getPlayer("pc.trade_left_num"), "2") << "the same day brings no more";
	// With the stored day set to 0, the next login counts as the first of a new day.
	changePlayer("notes.login.day", "0");
	restartAtTitle();
	tap("btn_start");
	// The new day is noted during the login. Reading the number of gifts before that would still
	// give 2.
	until([&] { return getPlayer("notes.login.day") != "0"; }, "the next day's login");
	EXPECT_EQ(getPlayer("pc.trade_left_num"), "3");
}

WALK(Warlords, BoonList)
{
	beginAtHome();
	tapBanner(*this, "EXTRA_LIST");
	seePage(FooterPageID::boonWarlords);
	seeText("LE++");
	picture("boons");
	tap("btn_detail");
	tap("btn_back");
	tap("btn_sort_a2");
	seeText("黒巌夜叉姫");
	tap("btn_help");
	seeText("知運倍率とは");
	picture("help");
}

WALK(Warlords, ANewPlayerHasNothingToSell)
{
	makePlayer("fresh");
	beginAtHome();
	open(*this, "btn_sell", FooterPageID::warlordSale);
	waitForList(*this);
	// The filter leaves none of the few cards, and the list must say so.
	tap("btn_sort_a5");
	seeText("該当する武将がいません");
	picture("empty");
	open(*this, "btn_formation", FooterPageID::formation);
	EXPECT_FALSE(shows("btn_atozonae"));
	picture("formation");
}

WALK(Warlords, TheBannerLeadsToTheDraws)
{
	beginAtHome();
	tap("btn_busho");
	seePage(FooterPageID::warlordTop);
	refuseNext("getGachaInfo");
	// The reference is taken before the tap, so the same button can be asked right afterwards
	// whether it is locked.
	const Widget& banner = see("btn_banner");
	getRobot().tap(placeOf("btn_banner")); // the door stays shut under the dialog: nothing settles
	EXPECT_FALSE(banner.isTouchable());
	seeText("できません。");
	tap("btn_ok");
	// Once the error is answered, the banner must take touches again; otherwise this second tap
	// would lead nowhere.
	tap("btn_banner");
	seePage(FooterPageID::gachaTop);
}

WALK(Warlords, MaterialsDontFightAndTheHighestRankSparkles)
{
	beginAtHome();
	open(*this, "btn_possess", FooterPageID::warlordList);
	tapTile(*this, 56);
	// The details open before their large picture is there, and a picture taken earlier would show
	// the loading text.
	until([&] { return !shows("txt_loading"); }, "the large picture");
	seeText("所持奥義なし");
	// A material has no strength of its own and can't be trained, so the figure is 0 and the
	// button is absent.
	EXPECT_EQ(textOf("txt_bushopower"), "0");
	EXPECT_FALSE(shows("btn_powerup"));
	picture("a material");
	tap("btn_back");
	see<KiraIcon>();
	picture("list");
	tapTile(*this, 55);
	until([&] { return !shows("txt_loading"); }, "the large picture");
	seconds(0.5);
	picture("sparkles");
	tap("btn_loupe");
	picture("zoomed");
}

WALK(Warlords, ASpecialPageShowsACardAtItsBest)
{
	beginAtHome();
	draws::openMenu(*this);
	draws::scrollTo(*this, "btn_gacha_kiseki");
	tap("btn_gacha_kiseki");
	seePage(FooterPageID::specialPage);
	tap("btn_OK_03");
	see("img_maxlv");
	picture("at its best");
	tap("btn_back");
	EXPECT_FALSE(find<BusyouInfoLayer>());
}

WALK(Warlords, ADeckStripOpensDetails)
{
	beginAtHome();
	// The strip is made from two cards and hung into the popup container, as no page has to be
	// opened for it.
	const auto strip =
	    DeckInfoLayer::createWithCardDataArray(Array::create({CardData::create(1), CardData::create(2)}));
	strip->setPosition(0, 750);
	getHub().getPopupContainer()->addChild(strip);
	tap("img_card2");
	// The second picture must open the second card, not the first one of the strip.
	EXPECT_EQ(see<BusyouInfoLayer>().getCardData()->getID(), 2);
	tap("btn_back");
	EXPECT_FALSE(find<BusyouInfoLayer>());
}

/// No page has these figures; here they stroll over a field.
WALK(Warlords, BesiegersStrollAndCall)
{
	beginAtHome();
	const auto ground = Sprite::create(downloadWritablePath() + "/systemscenes/6_2_1_busho_formation/621_img_bg.jpg");
	ground->setPosition(320, 480);
	// The field is added before the figures, so that they stand on top of it.
	getHub().getPopupContainer()->addChild(ground);
	// One figure for each position type from 0 to 4. Its pictures, name offset and position are
	// set before it starts to move.
	for (int area = 0; area < 5; ++area) {
		const auto man = CastleUnitSprite::create();
		man->setAnimeData(BusyouUtil::getJsonData("GraphicData_battleUnit.json"), 0, 0);
		man->setNameOffset(120);
		man->setPosType(area);
		man->playAction();
		getHub().getPopupContainer()->addChild(man);
	}
	seeText("先鋒");
	// The calls come while the figures stroll, so this waits for one and the picture then shows
	// it.
	seeText("一番乗りだ！");
	picture("besiegers");
}
