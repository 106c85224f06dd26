/*
 * Plays the guide's talks on the home page and then moves on. The ID of the open page decides
 * which talk comes, whether the present box can be pressed and what follows. On the present page
 * playMessage and onEndMessage take turns, with step_ counting the talks, until the tutorial ends;
 * the welcome page has one talk and goes on to the contests.
 */
#include "Classes/Tutorial/Pages/TutorialMyPageLayer.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialMessage.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

void TutorialMyPageLayer::onEnterTransitionDidFinish()
{
	MyPageLayer::onEnterTransitionDidFinish();
	// The step must be set before playMessage, which picks the talk by it. From 1, the present
	// page plays 770, then 780 at step 2.
	step_ = getWithFooterSceneNowPageID() == FooterPageID::tutorialPresentHome ? 1 : 0;
	lockButtons();
	playMessage();
}

void TutorialMyPageLayer::lockButtons()
{
	TutorialUtil::lockScreen(this);

	auto* const presents = getRootLayer()->getByName<Button>("btn_present_box");
	// After the full lock, the present box is opened again on this page alone. The marker becomes
	// the button's child, so its position counts in the button's own space.
	if (presents && getWithFooterSceneNowPageID() == FooterPageID::tutorialPresentHome) {
		UIWidgetUtil::enable(presents);
		if (const Ref<Widget> marker =
		        UIWidgetUtil::createMarkerArea(presents->getSize().width, presents->getSize().height)) {
			marker->setPosition(0, 0);
			presents->addChild(marker);
		}
	}
	// The name stands in the header's panel and is made untouchable separately. Header, panel or
	// label may be missing; then this is skipped.
	const FooterSceneHeader* const header = getWithFooterScene()->getHeader();
	const Widget* const panel = header ? header->getHeaderPanel(HeaderPanel::home) : nullptr;
	if (Widget* const name = panel ? panel->getByName("txt_name") : nullptr)
		name->setTouchable(false);
}

int TutorialMyPageLayer::getMessageID() const
{
	switch (getWithFooterSceneNowPageID()) {
	case FooterPageID::tutorialWelcomeHome:
		return 640;
	case FooterPageID::tutorialPresentHome:
		return step_ == 0 ? 760 : step_ == 1 ? 770 : 780;
	default:
		return 0;
	}
}

void TutorialMyPageLayer::playMessage()
{
	static constexpr float up = 70, abovePresents = 190;
	// The shift is added to the current position, so a second run would move the view by 140. That
	// doesn't happen within one visit, as only the present page plays a further talk.
	if (getWithFooterSceneNowPageID() == FooterPageID::tutorialWelcomeHome)
		if (Widget* const view = getRootLayer()->getByName("Scroll_layer"))
			view->setPositionY(view->getPositionY() + up);

	const int id = getMessageID();
	const Ref<TutorialMessage> talk = TutorialMessage::createWithID(id);
	// An ID of 0, from a page without a talk of its own here, gets the story window; the others
	// get the small one.
	talk->setViewKind(id == 0 ? TutorialMessage::storyWindow : TutorialMessage::smallWindow);
	if (getWithFooterSceneNowPageID() == FooterPageID::tutorialPresentHome)
		talk->setPositionY(abovePresents);
	// The window kind, place and callback are all set before start.
	talk->setEndCallback({this, &TutorialMyPageLayer::onEndMessage});
	getWithFooterScene()->addChild(talk, TutorialMessage::aboveAll);
	talk->start();
}

void TutorialMyPageLayer::onEndMessage()
{
	// After the talk of step 1 the step becomes 2 and one more talk plays; when that ends, the
	// tutorial does too. On pages other than these two, the end of the talk changes nothing.
	static constexpr int lastStep = 2;

	SceneController& scenes = SceneController::sharedController();
	if (getWithFooterSceneNowPageID() == FooterPageID::tutorialWelcomeHome)
		scenes.setNextScene(TargetScenes::tutorialContests);
	else if (getWithFooterSceneNowPageID() != FooterPageID::tutorialPresentHome)
		return;
	else if (step_ >= lastStep)
		scenes.setNextTutorialEndScene();
	else {
		++step_;
		playMessage();
	}
}
