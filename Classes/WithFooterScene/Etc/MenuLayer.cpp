/*
 * Runs the menu from a table. The place of a row in the table is the tag of its button; a tap
 * looks the row up and opens its target at once, or sends the row's request and opens on success.
 * Entering builds the layout first, since the buttons, the balloons and the animation all work on
 * group_, then sets the header and starts the animation. What the balloons show comes from the
 * data pool; nothing is requested for them here.
 */
#include "Classes/WithFooterScene/Etc/MenuLayer.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/MedalShops.h"
#include "Classes/WithFooterScene/Common/Profile/GuildUserDetailLayer.h"
#include "Classes/WithFooterScene/Common/Profile/UserDirectionPopupLayer.h"
#include "Classes/WithFooterScene/Etc/CreditLayer.h"
#include "Classes/WithFooterScene/Etc/HelpLayer.h"
#include "Classes/WithFooterScene/Etc/InfomationLayer.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layouts.h"
#include "model/CardDataZukan.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

/// A button, and what it opens: at once, or after a request.
struct MenuLayer::Entry {
	const char* button;
	// Called directly when there is no request, otherwise as its success callback.
	void (MenuLayer::*open)();
	// Null for rows that need no data, or that send their own request from open.
	void (*request)(const Callback<>& onSuccess, const Callback<>& onError) = nullptr;
	// Set just for the news and the exchange, which log the failure.
	void (MenuLayer::*fail)() = nullptr;
};

// Makes a plain function of an endpoint and its tag, so that the table can hold a simple pointer.
// It fits endpoints that take success, error and tag and nothing else; one with a further
// argument, like the profile's player id, needs a method of its own.
template <auto& endpoint, int tag>
static void ask(const Callback<>& onSuccess, const Callback<>& onError)
{
	endpoint(onSuccess, onError, tag);
}

using Api = QVAPIHelper;

// Rows may be moved or added freely, because the tags are dealt out from the table on entering.
// The name must be that of a button in the layout.
const MenuLayer::Entry MenuLayer::entries[] = {
    {"btn_guildmenu", &Self::open<FooterPageID::guildTop>, ask<Api::callGuildTop, -1>},
    {"btn_candidate", &Self::openCandidates, ask<Api::callGuildListRequest, 10001>},
    {"btn_invitedguild", &Self::open<FooterPageID::guildInvitations>, ask<Api::callGuildScoutingGuilds, 0>},
    {"btn_news", &Self::openNews, ask<Api::callCheckInfo, -1>, &Self::checkInfoError},
    {"btn_status", &Self::askProfile},
    {"btn_skillup", &Self::askSkills},
    {"btn_rewardlist", &Self::openPresentBox, ask<Api::callPresentList, -1>},
    {"btn_loginbonus", &Self::open<FooterPageID::loginBonus>, ask<Api::callLoginBonusInfo, -1>},
    {"btn_exchange", &Self::askExchange, ask<Api::callExchangeMedalShopList, -1>, &Self::exchangeHttpError},
    {"btn_friend", &Self::open<FooterPageID::friendList>, ask<Api::callFriendGetFriendList, -1>},
    {"btn_invitation", &Self::open<FooterPageID::inviteCode>, ask<Api::callInviteInfo, -1>},
    {"btn_eventgame", &Self::openEventGame},
    {"btn_ranking", &Self::open<FooterPageID::rankingTop>},
    {"btn_reference", &Self::open<FooterPageID::pictureBook>},
    {"btn_datainherit", &Self::open<FooterPageID::transferTop>},
    {"btn_option", &Self::open<FooterPageID::options>},
    {"btn_help", &Self::openHelp},
    {"btn_copylight", &Self::openCredits},
    {"btn_message", &Self::open<FooterPageID::inbox>, ask<Api::callGetMessageList, 0>},
    {"btn_guildsearch", &Self::open<FooterPageID::guildSearch>},
    {"btn_hopeguild", &Self::open<FooterPageID::guildWishes>, ask<Api::callGetGuildCond, 0>},
    {"btn_mile", &Self::open<FooterPageID::mileTop>, ask<Api::callExchangeMileIndex, 0>},
    {"btn_item", &Self::open<FooterPageID::items>, ask<Api::callCreateItemList, 0>},
    {"btn_mission", &Self::open<FooterPageID::missionTop>, ask<Api::callAchievement, 0>},
};

// --- coming and going ------------------------------------------------------------------------------------------------

void MenuLayer::onEnterTransitionDidFinish()
{
	FooterSceneInfomationEventObserver::onEnterTransitionDidFinish();
	const Ref<LayoutGroup> group = ui::addLayout(*this, "11_1_1_etc_menu");
	group_ = group;
	// The index goes along as the tag that onPushEntry reads: "btn_news" gets 3.
	for (int i = 0; i < int(std::size(entries)); ++i)
		UIWidgetUtil::setButtonSelector(group, entries[i].button, {this, &MenuLayer::onPushEntry}, i);
	showBalloons();

	FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	header->backPageID = FooterPageID::home;
	header->setHeaderLayer(HeaderPanel::menu);
	header->updateLayer();

	initAnime();
	setInfomationEvent();
}

void MenuLayer::onExit()
{
	// Undoes the entering in reverse: the events were set last and go first, the base class comes
	// last.
	removeInfomationEvent();
	FooterSceneInfomationEventObserver::onExit();
}

// --- the balloons ----------------------------------------------------------------------------------------------------

void MenuLayer::showBalloons()
{
	static constexpr int fewMembers = 5;
	const QVDataPool& pool = dataPool();
	const bool isReview = pool.isReview() > 0;

	for (const char* const label : {"txt_balloon1", "txt_balloon2", "txt_balloon3"})
		UIWidgetUtil::setFont(group_, label, 1);
	// With 5 members the balloon stays as the layout has it, with 6 it goes. Nothing here turns it
	// on.
	if (pool.getInt("guild.member_num") > fewMembers)
		UIWidgetUtil::setVisible(group_, "img_balloon1", false);
	showNumber("img_balloon2", "txt_balloon2", "guild_request_count");
	showNumber("img_balloon3", "txt_balloon3", "guild_scouted_count");

	blink("img_balloon6", !isReview && pool.getInt("is_new_info") == 1);
	// Under review the news button is dead and the invitation hidden; the news balloon was kept
	// off just above.
	if (isReview) {
		UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(group_, "btn_news"));
		UIWidgetUtil::setVisible(group_, "btn_invitation", false);
	}
	updateMainLayerView();
	for (const char* const unused : {"img_balloon5", "img_balloon7", "btn_fame"})
		UIWidgetUtil::setVisible(group_, unused, false);

	// getZukanNum returns the cards owned and writes the number of all cards into its argument, so
	// it has to run before that number is made into text. 12 of 340 reads "(12/340)".
	int all = 0;
	std::string owned, total;
	UIWidgetUtil::intToStringComma(CardDataZukan::getZukanNum(all), owned);
	UIWidgetUtil::intToStringComma(all, total);
	UIWidgetUtil::setLabel(group_, "txt_lv", "(" + owned + "/" + total + ")");

	UIWidgetUtil::setVisible(group_, "btn_hopeguild", pool.isRecommendedActive());
	// The other way round than the rest: here 0 makes it blink.
	blink("img_balloon9", pool.getInt("guild_cond.is_watched") == 0);
	blink("img_balloon10", pool.getInt("pc.achievement_balloon") != 0);
}

void MenuLayer::showNumber(const char* balloon, const char* label, const char* path)
{
	const int number = dataPool().getInt(path);
	// Zero hides the balloon; its label is written all the same.
	UIWidgetUtil::setVisible(group_, balloon, number != 0);
	UIWidgetUtil::setLabel(group_, label, number);
}

void MenuLayer::blink(const char* name, bool isNew)
{
	// May find nothing: updateMainLayerView is public and can come when there is no layout, and
	// openNews takes "img_balloon6" out for good.
	Widget* const balloon = group_ ? group_->getByName(name) : nullptr;
	if (!balloon)
		return;
	// A balloon can be set again while it blinks; without this a second blink would run on top of
	// the first, and a hidden one would go on blinking.
	balloon->stopAllActions();
	balloon->setVisible(isNew);
	if (isNew)
		balloon->runAction(UIWidgetUtil::createBlinkAction());
}

void MenuLayer::updateMainLayerView()
{
	blink("img_balloon4", dataPool().getInt("direct_skill.can_levelup") == 1);
}

// --- the tiles spring up ---------------------------------------------------------------------------------------------

static constexpr char layoutName[] = "11_1_1_etc_menu.ExportJson";

void MenuLayer::initAnime()
{
	static constexpr float delay = 1 / 3.f;
	// AnimeEnd alone turns touches on again. The layout therefore needs an "anim1" that reports
	// its end, or the menu stays dead.
	group_->setTouchEnabled(false);
	layouts::play(layoutName, "ready");
	scheduleOnce({this, &MenuLayer::AnimeStart}, delay);
}

void MenuLayer::AnimeStart()
{
	layouts::play(layoutName, "anim1", {this, &MenuLayer::AnimeEnd});
}

void MenuLayer::AnimeEnd()
{
	group_->setTouchEnabled(true);
}

// --- the buttons -----------------------------------------------------------------------------------------------------

void MenuLayer::onPushEntry(Widget* button)
{
	// The tag is used as an index as it is, so bind this handler just to buttons tagged by the
	// loop on entering.
	const Entry& entry = entries[button->getTag()];
	ui::playTap();
	// With a request the page opens when the answer is there; if it fails, the menu stays and the
	// row's fail method, if it has one, is called.
	if (entry.request)
		entry.request({this, entry.open}, {this, entry.fail});
	else
		(this->*entry.open)();
}

void MenuLayer::openCandidates()
{
	const Ref<Dictionary> param = Dictionary::create();
	// The same parameter as in MessageTableView::onJoinRequests, which opens the same page.
	param->set("list_type", 1);
	setFooterPage(FooterPageID::guildMembers, param);
}

void MenuLayer::openPresentBox()
{
	const Ref<Dictionary> param = Dictionary::create();
	param->set("page_id", FooterPageID::menu); // the way back
	setFooterPage(FooterPageID::presentBox, param);
}

void MenuLayer::openNews()
{
	// The news count as seen from here on. The balloon is gone until the layout is built anew and
	// showBalloons looks at the pool again.
	if (Widget* const balloon = group_->getByName("img_balloon6"))
		balloon->removeFromParent();
	InfomationLayer::create()->show();
}

void MenuLayer::checkInfoError()
{
	LOG_WARNING("MenuLayer::checkInfoError");
}

void MenuLayer::askProfile()
{
	// Needs the player's own id, which the table's requests cannot carry; so the row has no
	// request and this method sends it.
	Api::callfriendProfile(MyUserData::getMyData()->playerID(), {this, &MenuLayer::openProfile}, {}, 0);
}

void MenuLayer::openProfile()
{
	GuildUserDetailLayer::show(GuildUserDetailLayer::own);
}

void MenuLayer::askSkills()
{
	// Asked before the request, so a locked player gets the dialog without a call to the server.
	if (UserDirectionPopupLayer::isLocked())
		UserDirectionPopupLayer::showLockDialog();
	else
		Api::callDirectIndex({this, &MenuLayer::openSkills}, {}, 0);
}

void MenuLayer::openSkills()
{
	UserDirectionPopupLayer::showOwn();
}

void MenuLayer::askExchange()
{
	// The second of two requests. The table's has brought the list of shops, this one brings the
	// prizes of the first; the page opens after both, and a failure of either ends in
	// exchangeHttpError.
	callFirstShopPrizeList({this, &MenuLayer::open<FooterPageID::medalExchange>},
	                       {this, &MenuLayer::exchangeHttpError});
}

void MenuLayer::exchangeHttpError()
{
	LOG_WARNING("exchangeHttpError");
}

void MenuLayer::openEventGame()
{
	SceneController::sharedController().setNextScene(TargetScenes::speedRace);
}

void MenuLayer::openHelp()
{
	HelpLayer::create()->show();
}

void MenuLayer::openCredits()
{
	CreditLayer::create()->show();
}
