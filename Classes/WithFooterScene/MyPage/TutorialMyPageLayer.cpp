/*
 * Runs the home page as a guided stop of the tutorial, on one of two page numbers. Once the
 * ordinary page has been entered, its buttons are locked and a timed message step begins;
 * onEndMessage then repeats the step or moves on to the next scene. On presentPage step_ starts at
 * 1, so the message IDs are 770 and then 780 before the tutorial's end scene; welcomePage has the
 * single message 640.
 */
#include "Classes/WithFooterScene/MyPage/TutorialMyPageLayer.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/TutorialUtil.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

void TutorialMyPageLayer::onEnterTransitionDidFinish()
{
	MyPageLayer::onEnterTransitionDidFinish();
	step_ = getWithFooterSceneNowPageID() == presentPage ? 1 : 0;
	lockButtons();
	playMessage();
}

void TutorialMyPageLayer::lockButtons()
{
	// Everything is locked first and the present button freed afterwards; the other order would
	// lock it again.
	TutorialUtil::setButtonEnable(TutorialUtil::getActiveButton(UIWidgetUtil::getTopNode(this)), false);

	auto* const presents = getRootLayer()->getByName<Button>("btn_present_box");
	if (presents && getWithFooterSceneNowPageID() == presentPage) {
		// Only presentPage leaves this way open, marked with an area of the button's own size.
		UIWidgetUtil::enable(presents);
		if (const Ref<Widget> marker =
		        UIWidgetUtil::createMarkerArea(presents->getSize().width, presents->getSize().height))
			presents->addChild(marker);
	}
	const FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	const Widget* const panel = header ? header->getHeaderPanel("img_2_1") : nullptr;
	if (Widget* const name = panel ? panel->getByName("txt_name") : nullptr)
		name->setTouchable(false);
}

int TutorialMyPageLayer::getMessageID() const
{
	switch (getWithFooterSceneNowPageID()) {
	case welcomePage:
		return 640;
	case presentPage:
		return step_ == 0 ? 760 : step_ == 1 ? 770 : 780;
	default:
		return 0;
	}
}

void TutorialMyPageLayer::playMessage()
{
	static constexpr float up = 70, nothingToSay = 0.5f;
	if (getWithFooterSceneNowPageID() == welcomePage)
		if (Widget* const view = getRootLayer()->getByName("Scroll_layer"))
			view->setPositionY(view->getPositionY() + up);

	LOG_WARNING("Talk %d: the tutorial's talk window doesn't exist yet", getMessageID());
	scheduleOnce({this, &TutorialMyPageLayer::onEndMessage}, nothingToSay);
}

void TutorialMyPageLayer::onEndMessage()
{
	static constexpr int lastStep = 2;
	static constexpr TargetScenes afterWelcome{40};

	SceneController& scenes = SceneController::sharedController();
	if (getWithFooterSceneNowPageID() == welcomePage)
		scenes.setNextScene(afterWelcome);
	else if (getWithFooterSceneNowPageID() != presentPage)
		return;
	else if (step_ >= lastStep)
		scenes.setNextTutorialEndScene();
	else {
		++step_;
		playMessage();
	}
}
