/*
 * Turns the notices of news links into page changes of the hub. One table pairs notice names with
 * member functions and is walked once to subscribe and once to unsubscribe. Handlers that start
 * with follow or followWithNumber report the link through onFollowLink and schedule a second step,
 * which opens the page or starts a request whose callback is the next step. Numbers that came with
 * a notice wait in spPageID_ and endlessQuestID_ until that step reads them.
 */
#include "Classes/WithFooterScene/FooterSceneInfomationEventObserver.h"

#include "Classes/WithFooterScene/Common/MedalShops.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "engine/base/Notices.h"
#include "model/Records.h"
#include "net/DeviceAccess.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/QVDownloadManager.h"
#include "util/comController.h"

// The table is static and shared by all pages, so a row can't hold a finished Callback. It holds a
// function that makes one once the page is known.
struct FooterSceneInfomationEventObserver::Link {
	const char* notice;
	Callback<Object*> (*getHandler)(Self* page);
};

// Gives each member function a plain function of the same signature, so that handlers with and
// without an Object* parameter fit in one table.
template <auto member>
static Callback<Object*> handle(FooterSceneInfomationEventObserver* page)
{
	return {page, member};
}

// A new link needs just a row here, since subscribing and unsubscribing both read this table. A
// handler must call onFollowLink itself or through one of the follow functions, or the page never
// hears that a link was taken.
const FooterSceneInfomationEventObserver::Link FooterSceneInfomationEventObserver::links[] = {
    {"EVENT_INFO_SHOWPAGE_GACHA", handle<&Self::changePageGachaTop>},
    {"EVENT_INFO_SHOWPAGE_QUEST", handle<&Self::changePageQuest>},
    {"EVENT_INFO_SHOWPAGE_QUEST_GAIDEN", handle<&Self::changePageQuestGaiden>},
    {"EVENT_INFO_SHOWPAGE_DATATRANS", handle<&Self::changePageDataTransTop>},
    {"EVENT_INFO_SHOWPAGE_PUSHOPTION", handle<&Self::changePageOption>},
    {"EVENT_INFO_SHOWPAGE_UNION", handle<&Self::changePageUnionTop>},
    {"EVENT_INFO_SHOWPAGE_CASTLE", handle<&Self::changePageCastleTop>},
    {"EVENT_INFO_SHOWPAGE_CASTLE_REWARD", handle<&Self::changePageCastleReward>},
    {"EVENT_INFO_SHOWPAGE_SOKKO_REWARD", handle<&Self::changePageSokkoReward>},
    {"EVENT_INFO_SHOWPAGE_EXCHANGE", handle<&Self::changePageExchange>},
    {"EVENT_INFO_SHOWPAGE_TOKUSETU", handle<&Self::changePageTokusetu>},
    {"EVENT_INFO_SHOWPAGE_HOROMIK_REWARD", handle<&Self::changePageHoromikReward>},
    {"EVENT_INFO_SHOWPAGE_EVENT_RANKING_REWARD", handle<&Self::onFollowLink>}, // leads nowhere, but ends the news
    {"EVENT_INFO_SHOWPAGE_LOBI", handle<&Self::changePageLobi>},
    {"EVENT_INFO_SHOWPAGE_MILE_TOP", handle<&Self::changePageMileTop>},
    {"EVENT_INFO_SHOWPAGE_EVENT_MISSION_TOP", handle<&Self::onMissionTop>}};

void FooterSceneInfomationEventObserver::setInfomationEvent()
{
	for (const Link& link : links)
		notices::observe(link.notice, link.getHandler(this));
}

void FooterSceneInfomationEventObserver::removeInfomationEvent()
{
	// Page and notice name are enough to unsubscribe, so the handlers aren't built again.
	for (const Link& link : links)
		notices::ignore(this, link.notice);
}

// --- steps that all links share --------------------------------------------------------------------------------------

static constexpr float newsCloses = 0.1f;

// onFollowLink runs at once, while next runs 0.1 seconds later, so an override of onFollowLink has
// done its work before the page changes.
void FooterSceneInfomationEventObserver::follow(const char* handler, Step next)
{
	onFollowLink();
	LOG_INFO("%s", handler);
	scheduleOnce({this, next}, newsCloses);
}

void FooterSceneInfomationEventObserver::followWithNumber(const char* handler, const Object* number, int& kept,
                                                          Step next)
{
	// Without a number the link is dropped entirely: onFollowLink isn't called, kept stays as it
	// was and no step is scheduled.
	if (!number) {
		LOG_INFO("%s pSender null", handler);
		return;
	}
	onFollowLink();
	// A Step takes no arguments, so the number has to be in its member before the step runs. For
	// changePageTokusetu, kept is spPageID_, which changePageTokusetu2 passes to its request.
	kept = comController::getDictObjectInt(number);
	LOG_INFO("%s %d", handler, kept);
	scheduleOnce({this, next}, newsCloses);
}

// There is no delay here: the action is handed over in the same call, right after onFollowLink.
void FooterSceneInfomationEventObserver::followAction(const char* action)
{
	onFollowLink();
	spPageBehavior->onAction(action, 0, "");
}

// Differs from setFooterPage in the last argument, true, given to setPage. If the hub is gone,
// nothing happens.
void FooterSceneInfomationEventObserver::openWithDoor(int pageID)
{
	if (WithFooterScene* const hub = getWithFooterScene())
		hub->setPage(pageID, nullptr, false, true);
}

// --- links -----------------------------------------------------------------------------------------------------------

void FooterSceneInfomationEventObserver::changePageQuestGaiden2()
{
	// The plain quest link opens the same questTop, so this flag is all that tells the two apart.
	// It has to be set before the page is opened.
	if (WithFooterScene* const hub = getWithFooterScene())
		hub->setStartGaiden(true);
	openWithDoor(FooterPageID::questTop);
}

void FooterSceneInfomationEventObserver::changePageUnionTop2()
{
	QVAPIHelper::callUnionBattle({this, &Self::changePageUnionTop3}, {});
}

void FooterSceneInfomationEventObserver::changePageCastleTop2()
{
	QVAPIHelper::callCreateRaidIndex({this, &Self::changePageCastleTop3}, {}, -1);
}

void FooterSceneInfomationEventObserver::changePageCastleReward2()
{
	QVAPIHelper::callRaidReward({this, &Self::changePageCastleReward3}, {}, -1);
}

void FooterSceneInfomationEventObserver::changePageCastleReward3()
{
	const QVDataPool& pool = dataPool();
	// Both values must be 1 for the rewards to open. With is_level_reached 1 and location_state 0,
	// for example, the link falls back to the castle's top page, which sends its own request first
	// and opens in changePageCastleTop3.
	if (pool.getInt("is_level_reached") == 1 && pool.getInt("location_state") == 1)
		openWithDoor(FooterPageID::castleRewards);
	else
		changePageCastleTop2();
}

void FooterSceneInfomationEventObserver::changePageSokkoReward2()
{
	QVAPIHelper::callUnionRewards({this, &Self::changePageSokkoReward3}, {}, -1);
}

void FooterSceneInfomationEventObserver::changePageExchange2()
{
	QVAPIHelper::callExchangeMedalShopList({this, &Self::changePageExchange3}, {}, -1);
}

void FooterSceneInfomationEventObserver::changePageExchange3()
{
	// Second of two requests in a row. It starts in the callback of the shop list, and only its
	// own callback opens the exchange page.
	callFirstShopPrizeList({this, &Self::changePageExchange4});
}

void FooterSceneInfomationEventObserver::changePageTokusetu(Object* pageID)
{
	followWithNumber("changePageTokusetu", pageID, spPageID_, &Self::changePageTokusetu2);
}

void FooterSceneInfomationEventObserver::changePageTokusetu2()
{
	QVAPIHelper::callGetSpPage(spPageID_, {this, &Self::onHttpSuccessSpPage}, {}, 0);
}

void FooterSceneInfomationEventObserver::changePageHoromikReward(Object* questID)
{
	followWithNumber("changePageHoromikReward", questID, endlessQuestID_, &Self::changePageHoromikReward2);
}

void FooterSceneInfomationEventObserver::changePageHoromikReward2()
{
	// Unlike the other requests here, this one also fills the second callback: that way leads to
	// the quest page with the gaiden flag set, instead of to the rewards.
	QVAPIHelper::callEndlessReward(endlessQuestID_, {this, &Self::changePageHoromikReward3},
	                               {this, &Self::changePageQuestGaiden2}, -1);
}

void FooterSceneInfomationEventObserver::changePageLobi2()
{
	LOG_INFO("changePageLobi2");
	const QVDownloadManager& downloads = QVDownloadManager::getInstance();
	const Dictionary* const version = downloads.getVersionData();
	// Without a lobi_app_scheme in the version data nothing is opened, although onFollowLink has
	// already run when the link came through changePageLobi.
	if (const auto scheme = comController::getDictParamString(version, "lobi_app_scheme"))
		KamoronExt::DeviceAccess::onLobiButton(*scheme, downloads.getLobiWebUrl(),
		                                       Records::getText(version, "lobi_package_name"));
}
