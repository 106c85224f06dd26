/*
 * Gives the hub's pages their common way to the hub, its header and the back key. The hub is set
 * from outside and held weakly, so page changes and header work quietly do nothing once it is
 * gone. What a page has put into the header is recognised by walking up from the callback's target
 * to the page.
 */
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/ProgressLayer.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

bool FooterSceneMainLayerBase::init()
{
	if (!TintLayer::init())
		return false;
	// Separate from backKeyEnable_, which keyBackClicked tests for itself and which allowBackKey
	// changes.
	setBackKeyEnabled(true);
	return true;
}

void FooterSceneMainLayerBase::setWithFooterScene(WithFooterScene* hub)
{
	withFooterScene_ = hub;
}

WithFooterScene* FooterSceneMainLayerBase::getWithFooterScene() const
{
	return withFooterScene_.get();
}

void FooterSceneMainLayerBase::setFooterPage(int pageID, Dictionary* param)
{
	if (withFooterScene_)
		withFooterScene_->setPage(pageID, param);
}

Widget* FooterSceneMainLayerBase::showHeader(std::string_view panel, std::optional<int> backPageID)
{
	const WithFooterScene* const hub = getWithFooterScene();
	FooterSceneHeader* const header = hub ? hub->getHeader() : nullptr;
	if (!header)
		return nullptr;
	// The parameter is optional because 0 is a real page, the one where the back key offers to end
	// the application. Passing 0 therefore replaces the way back, and only an absent value keeps
	// it.
	header->backPageID = backPageID.value_or(header->backPageID);
	header->setHeaderLayer(panel);
	header->updateLayer();
	return header->getHeaderPanel(panel);
}

void FooterSceneMainLayerBase::showProgress(std::string_view text)
{
	static constexpr int aboveThePage = 10000;
	// The tag is the only handle on the overlay; no pointer is kept, and removeProgress finds it
	// by the same number.
	addChild(ProgressLayer::create(text, ProgressLayer::animation), aboveThePage, progressTag);
}

void FooterSceneMainLayerBase::removeProgress()
{
	removeChildByTag(progressTag);
}

// --- what the page has set in the header -----------------------------------------------------------------------------

bool FooterSceneMainLayerBase::isOwn(const Object* target) const
{
	// A target that is no Node skips the loop and counts as foreign. A button in a row of the
	// page's table is found by climbing from button to row to table to page; a node already
	// detached from the page is not.
	for (const Node* node = as<const Node>(target); node; node = node->getParent())
		if (node == this)
			return true;
	return false;
}

void FooterSceneMainLayerBase::resetBackButtonCallback()
{
	FooterSceneHeader* const header = withFooterScene_ ? withFooterScene_->getHeader() : nullptr;
	// The next page may already have set its own callback when this one leaves. Clearing without
	// the test would leave that page with a dead back button.
	if (header && isOwn(header->backButtonCallback.getTarget()))
		header->backButtonCallback = {};
}

void FooterSceneMainLayerBase::resetCardMaxUpCallback()
{
	FooterSceneHeader* const header = withFooterScene_ ? withFooterScene_->getHeader() : nullptr;
	if (header && isOwn(header->cardMaxUpCallback.getTarget()))
		header->cardMaxUpCallback = {};
}

// --- the back key ----------------------------------------------------------------------------------------------------

void FooterSceneMainLayerBase::keyBackClicked()
{
	const auto say = [](const char* what) { LOG_INFO("FooterSceneMainLayerBase::keyBackClicked() %s", what); };
	const Dictionary* const player = dataPool().getDictionary("pc");

	say("Start");
	// The first condition that holds ends the chain, so a blocked key logs one reason. A missing
	// "pc" record counts as tutorial and blocks the key too. A page whose number was never set has
	// -1, not 0, and so takes the header's way.
	if (!backKeyEnable_)
		say("backKeyEnable=false");
	else if (!player || comController::getDictParamInt(player, "is_tutorial") != 0)
		say("チュートリアル中");
	else if (DialogLayer::isShowedPopup())
		say("ポップアップ表示中");
	else if (!WithFooterScene::getBackKeyEnable())
		say("WithFooterScene上で無効");
	else if (UIWidgetUtil::isShowedKamoStudioBasePopup())
		say("dialoglayer以外のポップアップ表示中");
	else if (nowPageID_ == 0)
		DialogLayer::createEndDialog()->show();
	else if (withFooterScene_)
		withFooterScene_->getHeader()->pressBack();
}
