// How the hub goes from one page to the next.
#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/ProgressLoadingLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Stage.h"
#include "model/ChapterListData.h"
#include "model/Records.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/SmartBeatManager.h"
#include "net/ZKNetConnection.h"

#include <algorithm>

/// Of the requests behind the door.
enum RequestTag { gachaTag = 110, loginTag = 120, questTag = 140, mapTag = 150 };

FooterSceneMainLayerBase* WithFooterScene::getPage() const
{
	// Null too while the hub has no page container yet. A leaving page has another tag, so it is
	// not found here.
	const Node* const pages = getChildByTag(pageContainer);
	return pages ? pages->getChildByTag<FooterSceneMainLayerBase>(pageTag) : nullptr;
}

bool WithFooterScene::isDoorLoadingPage(int pageID)
{
	// A page that needs data must be here and also have its case in fetchForWaitingPage. The
	// ranking has no case there: it gets the door, but no request.
	static constexpr int pages[] = {FooterPageID::home,        FooterPageID::questTop,
	                                FooterPageID::gachaTop,    FooterPageID::rankingTop,
	                                FooterPageID::conquestMap, FooterPageID::otherConquestMap};
	return std::ranges::find(pages, pageID) != std::end(pages);
}

void WithFooterScene::setPage(int pageID, Dictionary* param, bool firstSet)
{
	setPage(pageID, param, firstSet, isDoorLoadingPage(pageID));
}

void WithFooterScene::setPage(int pageID, Dictionary* param, bool firstSet, bool tipsLoad)
{
	if (isFading_ || !fade_) { // or the hub itself is still coming
		LOG_INFO("NOWFADE YES");
		return;
	}
	isFirstSet_ = firstSet;
	// Kept in members because behind the door the page is made long after this call has returned.
	// The reference keeps the parameters alive until then.
	pendingPageID_ = pageID;
	pendingParam_ = param;
	Stage::get().cancelTouches(); // a button that is held would act on a page that is leaving
	// A popup may have switched the key off, and popups go with the old page, so the new one must
	// not start without it.
	setBackKeyEnableFlag(true);
	LOG_INFO("FIRSTSET %d,TIPSLOAD %d", firstSet, tipsLoad);
	SmartBeatManager::addBreadCrumb(format("WithFooterScene setPage=%d", pageID));

	if (tipsLoad) {
		startDoorLoading();
	} else {
		isDoorLoading_ = false;
		fade_->setFadeMode(FooterSceneFade::curtain);
		if (!createBeginPageLayer(pageID, Ref(param)))
			replaceFirstPage();
	}
}

// --- behind the door -------------------------------------------------------------------------------------------------

void WithFooterScene::startDoorLoading()
{
	static constexpr int aboveAll = 1000000;

	// Set before the door has closed, so that no second setPage can replace the pending page while
	// the data is on its way.
	isFading_ = true;
	addInputBlockLayer(touchOrder::behindPopup);
	// With no page to hide there is no door, and the fetch starts at once.
	if (!isExistPrevLayer()) {
		isDoorLoading_ = false;
		return onHttpLoading();
	}
	// An old door waits a moment before it opens. Without this call door_ would be overwritten,
	// and the waiting timer would open the new door instead of the old one.
	onCloseDoor(); // of the page before, if it still waits to be opened
	isDoorLoading_ = true;
	const Ref<ProgressLoadingLayer> door = ProgressLoadingLayer::create();
	door->setOwner({this, &WithFooterScene::onDoorLoadingEvent});
	addChild(door, aboveAll);
	door_ = door;
}

void WithFooterScene::onDoorLoadingEvent(ProgressLoadingLayer*, ProgressLoadingEvent event)
{
	if (event == ProgressLoadingEvent::closed)
		onHttpLoading();
}

void WithFooterScene::onHttpLoading()
{
	// While the request runs, this also makes the footer drop its presses.
	isFooterConnecting_ = fetchForWaitingPage();
	if (!isFooterConnecting_)
		openWaitingPage();
}

bool WithFooterScene::fetchForWaitingPage()
{
	const Callback<> success(this, &WithFooterScene::onHttpLoadingSuccess);
	const Callback<> error(this, &WithFooterScene::onHttpLoadingError);
	// Coming back from these pages needs no new request. The test works because nowPageID_ still
	// holds the page being left; it changes only in createBeginPageLayer.
	const bool comesBack = (pendingPageID_ == FooterPageID::questTop && nowPageID_ == FooterPageID::questHelpers &&
	                        SceneController::sharedController().getBattleMode() == BattleModeCode::quest) ||
	                       (pendingPageID_ == FooterPageID::conquestMap && nowPageID_ == FooterPageID::conquestRewards);
	if (comesBack)
		return false;

	if (pendingPageID_ == FooterPageID::home) {
		if (isFirstSet_) // whoever opens the hub there has logged in
			return false;
		QVAPIHelper::callLogin(success, error, loginTag);
		return true;
	}

	OptionalText chapter;
	switch (pendingPageID_) {
	case FooterPageID::questTop:
		// The wish for the side stories is only read here, not taken, because the maker of the
		// page still needs it. If chapter 0 is not enabled, the request names no chapter.
		if ((nowPageID_ == FooterPageID::endlessRewards || nowPageID_ == FooterPageID::endlessRanking ||
		     startGaiden_) &&
		    ChapterListData::isChapterEnable(0))
			chapter = "0";
		QVAPIHelper::callGetQuestList("", chapter, success, error, questTag);
		break;
	case FooterPageID::gachaTop:
		QVAPIHelper::callGachaInfo(success, error, gachaTag);
		break;
	case FooterPageID::conquestMap:
		QVAPIHelper::callMapIndex(success, error, mapTag);
		break;
	case FooterPageID::otherConquestMap:
		QVAPIHelper::callMapOther(Records::getText(pendingParam_, "guild_id"), success, error, mapTag);
		break;
	default:
		return false;
	}
	// Hidden while the first page has no data. onHttpLoadingSuccess shows it again, or
	// replaceFirstPage after an error.
	if (isFirstSet_)
		header_->setVisibleHeader(false);
	return true;
}

void WithFooterScene::onHttpLoadingSuccess()
{
	isFooterConnecting_ = false;
	if (ZKNetConnection::getInstance().requestTag != loginTag)
		header_->setVisibleHeader(true);
	openWaitingPage();
}

void WithFooterScene::openWaitingPage()
{
	// The door already covers the change, so no curtain is wanted. The mode must be set before the
	// new page starts the fade.
	fade_->setFadeMode(FooterSceneFade::none);
	// The extra reference keeps the parameters alive if the new page calls setPage and so replaces
	// pendingParam_. A page that can't be made is handled like a failed request.
	if (!createBeginPageLayer(pendingPageID_, Ref(pendingParam_)))
		onHttpLoadingError();
}

void WithFooterScene::onHttpLoadingError()
{
	// isFading_ must be false before replaceFirstPage, whose setPage would otherwise be refused.
	isFooterConnecting_ = isFading_ = false;
	onCloseKeyboard();
	endDoorLoading();
	replaceFirstPage();
}

void WithFooterScene::replaceFirstPage()
{
	// A hub without a page would leave the player with nothing but the footer.
	if (isExistPrevLayer())
		return;
	header_->setVisibleHeader(true);
	header_->updateLayer(); // the home page, which fills it, waits for its login
	// With a new login, or the notices of the last one would come again; and without it if that fails.
	const bool wasHome = pendingPageID_ == FooterPageID::home;
	// Suppose the quest page fails first: home is tried with a login, then without one. If that
	// fails as well, the condition is false and the attempts end.
	if (!wasHome || !isFirstSet_)
		setPage(FooterPageID::home, nullptr, wasHome);
}

void WithFooterScene::endDoorLoading()
{
	static constexpr float delay = 0.1f;
	// Does nothing when no door is closed, so it can be called at the end of every change.
	if (std::exchange(isDoorLoading_, false))
		scheduleOnce({this, &WithFooterScene::onCloseDoor}, delay);
}

void WithFooterScene::onCloseDoor()
{
	// Also called directly by startDoorLoading, so a timer that is still running must be stopped.
	unschedule({this, &WithFooterScene::onCloseDoor});
	if (door_)
		door_->finishLoading();
}

// --- the new page ----------------------------------------------------------------------------------------------------

bool WithFooterScene::createBeginPageLayer(int pageID, Dictionary* param)
{
	beforePageID_ = nowPageID_;

	SceneController& scenes = SceneController::sharedController();
	if (pageID == FooterPageID::castleTop && scenes.isTutorialStatusCastleWithFooterScene()) {
		// True although no page was made: the lesson takes over, and the caller must not fall back
		// to home. nowPageID_ keeps its old value.
		scenes.setNextScene(TargetScenes::castleLesson);
		return true;
	}
	if (pageID == FooterPageID::guildWarTop && scenes.isTutorialStatusDorvelWithFooterScene()) {
		scenes.setNextScene(TargetScenes::guildWarLesson);
		return true;
	}

	// With a box type other than 0 the page made is boxGacha, and it is told that number, while
	// nowPageID_ keeps the boxGachaChoice that was asked for.
	const bool isChosen = pageID == FooterPageID::boxGachaChoice && dataPool().getInt("box_gacha_info.box_type") != 0;
	const bool isCreated = createPageLayer(isChosen ? int(FooterPageID::boxGacha) : pageID, param);
	nowPageID_ = pageID;
	return isCreated;
}

bool WithFooterScene::createPageLayer(int pageID, Dictionary* param)
{
	LOG_INFO("WithFooterScene::createPageLayer()%d", pageID);
	const std::vector<Ref<Node>> popups = getPopupContainer()->getChildren(); // before the new page adds its own
	const Ref<FooterSceneMainLayerBase> page = makePage_(pageID, *this);
	if (!page) {
		LOG_WARNING("createPageLayer nextlayer is NULL");
		return false;
	}
	// The hub and both numbers are set before init, which may use them. The parameters come only
	// after it, so init can't count on them.
	page->setWithFooterScene(this);
	page->setWithFooterSceneNowPageID(pageID);
	page->setWithFooterSceneBeforePageID(isFooterChange_ ? int(FooterPageID::home) : beforePageID_);
	page->init();
	page->setParam(param);
	page->setOpacity(0);
	page->setVisible(false);

	Node* const pages = getChildByTag(pageContainer);
	if (FooterSceneMainLayerBase* const old = getPage()) {
		// From here getPage finds the new page. The old one lies above it until prevFadeEnd
		// removes it.
		old->setTag(leavingPageTag);
		old->setZOrder(1);
		leavingPopups_.assign(popups.begin(), popups.end());
		isFading_ = true; // before the page enters, which may ask for another one at once
		addInputBlockLayer(touchOrder::behindPopup);
		pages->addChild(page, 0, pageTag);
		fade_->startFadeOut();
	} else {
		// The first page has nothing to fade from, so it is shown at once and the work of
		// nextFadeEnd is done here.
		pages->addChild(page, 0, pageTag);
		page->setOpacity(255);
		page->setVisible(true);
		isFading_ = false;
		onCloseKeyboard();
		endDoorLoading();
	}
	return true;
}

void WithFooterScene::prevFadeEnd()
{
	getChildByTag(pageContainer)->removeChildByTag(leavingPageTag);
	// Holds only popups from before the new page was made, so the new page's own stay. Those
	// closed in the meantime are skipped.
	for (const Weak<Node>& popup : std::exchange(leavingPopups_, {})) // nobody is left to close them
		if (popup)
			popup->removeFromParent();
	if (FooterSceneMainLayerBase* const page = getPage()) {
		page->setOpacity(255);
		page->setVisible(true);
	}
	updateFooter();
	fade_->startFadeIn();
}

void WithFooterScene::nextFadeEnd()
{
	// From here setPage is accepted again, although a door may still be shut for a tenth of a
	// second.
	isFading_ = false;
	onCloseKeyboard();
	endDoorLoading();
	LOG_INFO("WithFooterScene::nextFadeEnd()");
}
