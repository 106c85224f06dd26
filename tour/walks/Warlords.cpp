// The warlord menu and its lists: details, picture book, sale, present, boons.
#include "Classes/WithFooterScene/Busyou/BusyouInfoLayer.h"
#include "Classes/WithFooterScene/Busyou/Select/BusyouSelectUIWidget.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/layer/DeckInfoLayer.h"
#include "net/QVAPIHelper.h"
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
	until([] { return bool(textures::find(FileResource::getRotateBanner("update/banner/bnr_103.png"))); },
	      "the banners", 600);
	picture("menu");
	tap("btn_possess");
	seconds(1.5);
	picture("list");
	tap("btn_page_1");
	findTile(*this, 1);

	tap("btn_sort_a3");
	seconds(0.3);
	tap("btn_sort_b1");
	picture("orders");
	tapText("攻撃力の高い順");
	seconds(0.3);
	tap("btn_status_change");
	seeText("武将戦力");
	const std::string strongest = textOf("txt_name");
	tap("btn_back");

	restart();
	open(*this, "btn_possess", FooterPageID::warlordList);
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
	makePlayer();
	changePlayer("pc.cards.38.card_id", "999999");
	beginAtHome();
	open(*this, "btn_possess", FooterPageID::warlordList);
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
	seconds(1);
	see("img_bushou_info7");
	picture("book");
	tap("btn_sort_b1");
	tapText("LE〜LE++");
	tapTile(*this, 101);
	see<BusyouInfoLayer>();
	EXPECT_FALSE(shows("btn_favorite"));
	EXPECT_EQ(textOf("txt_lv1"), "1");
}

WALK(Warlords, SaleBringsWhatItSaid)
{
	beginAtHome();
	open(*this, "btn_sell", FooterPageID::warlordSale);
	seconds(0.3);
	tap("btn_ok");
	seeText("武将が選択されていません。");
	tap("btn_ok");
	for (const int card : {22, 23, 38})
		tapTile(*this, card);
	const std::string price = textOf("txt_money");
	picture("chosen");

	refuseNext("delCard");
	tap("btn_ok");
	seeText("進化済みの武将が含まれています。");
	picture("question");
	tap("btn_yes");
	seeText("できません。");
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_select_busho_in"), "3");

	tap("btn_ok");
	tap("btn_yes");
	seeText("銅銭 " + price + " を獲得しました。");
	tap("btn_ok");
	EXPECT_EQ(textOf("txt_money"), "0");
	EXPECT_EQ(getPlayer("pc.card_num"), std::to_string(CardData::getCardDataCount()));
	EXPECT_FALSE(CardRules::getPcCard(38));
}

WALK(Warlords, PresentToAMember)
{
	beginAtHome();
	QVAPIHelper::callGuildTop({}, {}, -1);
	QVAPIHelper::callfriendProfile("20000002", {}, {}, -1);
	settle();
	openPage(FooterPageID::warlordPresent);
	tapTile(*this, 38);
	tap("btn_select");
	seeText("さんにプレゼントします。");
	picture("question");
	tap("btn_yes");
	seeText("本当によろしいですか？");
	tap("btn_yes");
	seeText("プレゼントを贈りました。");
	tap("btn_ok");
	seePage(FooterPageID::guildTop);
	EXPECT_FALSE(CardRules::getPcCard(38));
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
}

WALK(Warlords, ANewPlayerHasNothingToSell)
{
	makePlayer("fresh");
	beginAtHome();
	open(*this, "btn_sell", FooterPageID::warlordSale);
	seconds(0.3);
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
	open(*this, "btn_banner", FooterPageID::gachaTop);
}

WALK(Warlords, MaterialsDontFightAndTheHighestRankSparkles)
{
	beginAtHome();
	open(*this, "btn_possess", FooterPageID::warlordList);
	tapTile(*this, 56);
	until([&] { return !shows("txt_loading"); }, "the large picture");
	seeText("所持奥義なし");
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
}

WALK(Warlords, ASpecialPageShowsACardAtItsBest)
{
	beginAtHome();
	QVAPIHelper::callGetSpPage(3, {}, {}, -1);
	settle();
	openPage(FooterPageID::specialPage);
	picture("page");
	tap("btn_OK_03");
	see("img_maxlv");
	picture("at its best");
	tap("btn_back");
	EXPECT_FALSE(find<BusyouInfoLayer>());
}

WALK(Warlords, ADeckStripOpensDetails)
{
	beginAtHome();
	const auto strip =
	    DeckInfoLayer::createWithCardDataArray(Array::create({CardData::create(1), CardData::create(2)}));
	strip->setPosition(0, 750);
	getHub().getPopupContainer()->addChild(strip);
	tap("img_card2");
	EXPECT_EQ(see<BusyouInfoLayer>().getCardData()->getID(), 2);
	tap("btn_back");
	EXPECT_FALSE(find<BusyouInfoLayer>());
}
