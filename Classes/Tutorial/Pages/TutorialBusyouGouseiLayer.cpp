/*
 * Runs a fusion as a fixed chain of steps: opening talk, base, material, start button, closing
 * talk, next scene. setTutoMode enters a step, and the overridden hooks of BusyouGouseiLayer call
 * it again once the player's press has run its course. The inherited mode_ chooses between
 * strengthening and evolution for the talks, the start button and the scene that follows. Between
 * a press and the next step the page stays locked and without a finger.
 */
#include "Classes/Tutorial/Pages/TutorialBusyouGouseiLayer.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Pages/TutorialCardLists.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "net/QVAPIHelper.h"

using Self = TutorialBusyouGouseiLayer;

namespace {

struct Lesson {
	int opening, closing; // talks
	TargetScenes next;
	int progress;
};
constexpr Lesson strengthening{580, 581, TargetScenes::tutorialAfterFusion, 505};
constexpr Lesson evolution{590, 591, TargetScenes::tutorialAfterFusionResumed, 0};

} // namespace

void Self::onEnter()
{
	FooterSceneMainLayerBase::onEnter();
	setTutoMode(TUTO_MODE::opening);
}

// --- the steps -------------------------------------------------------------------------------------------------------

void Self::setTutoMode(TUTO_MODE step)
{
	const Lesson& lesson = mode_ == MODE::kyouka ? strengthening : evolution;
	// Each step begins from a locked page without a finger, so nothing of the step before is left
	// over.
	endTutoMode();
	UIWidgetUtil::setVisible(getPanel(), "pnl_face", step > TUTO_MODE::base); // blank until there is a base
	// step_ has to be stored before a talk begins, because nextTutoMode counts on from it: the
	// opening talk (0) leads to base (1), the closing talk (4) to leaving (5).
	switch (step_ = step) {
	case TUTO_MODE::opening:
		return TutorialUtil::talk(*getWithFooterScene(), lesson.opening, {this, &Self::nextTutoMode});
	case TUTO_MODE::base:
		return pointAt("btn_change");
	case TUTO_MODE::material:
		return pointAt("btn_sozai1");
	case TUTO_MODE::start:
		return pointAtStart();
	case TUTO_MODE::closing:
		return TutorialUtil::talk(*getWithFooterScene(), lesson.closing, {this, &Self::nextTutoMode});
	case TUTO_MODE::leaving:
		return SceneController::sharedController().setNextTutorialScene(lesson.next, lesson.progress);
	}
}

void Self::endTutoMode()
{
	// finger_ holds its own reference, so the arrow outlives its removal and the next pointAt can
	// hang it up again. As it is reused, the turn from pointAtStart must be undone too.
	finger_->removeFromParent(false);
	finger_->setTurned(false);
	TutorialUtil::lockScreen(this);
}

// Shows the button and hangs the finger over its middle, as a child of the panel. If the panel has
// no such button, no finger appears.
void Self::pointAt(const char* button)
{
	static constexpr int abovePanel = 10;
	Widget* const panel = getPanel();
	UIWidgetUtil::setVisible(panel, button, true);
	if (const Widget* const target = WidgetTree(panel).find(button))
		UIWidgetUtil::addNodeAgency(finger_, panel, target, target->getOwnRect().getCenter(), abovePanel, 0);
}

// Serves the start step and also a failed request: checkAndExec has taken the finger away by then,
// and this puts it back without touching step_.
void Self::pointAtStart()
{
	pointAt(mode_ == MODE::kyouka ? "btn_kyouka_start" : "btn_sinka_start");
	finger_->setTurned(true);
}

// --- choosing --------------------------------------------------------------------------------------------------------

Ref<BusyouSelectUIWidget> Self::createInstanceBusyouSelectUIWidget()
{
	return new TutorialBusyouSelectUIWidgetGousei;
}

Ref<BusyouSelectCardsUIWidget> Self::createInstanceBusyouSelectCardsUIWidget()
{
	return new TutorialBusyouSelectCardsUIWidget;
}

void Self::popup_busyou_base()
{
	endTutoMode();
	BusyouGouseiLayer::popup_busyou_base();
}

void Self::shortPressedCallback()
{
	BusyouGouseiLayer::shortPressedCallback();
	setTutoMode(TUTO_MODE::material);
}

void Self::popup_busyou_material(int slot)
{
	endTutoMode();
	BusyouGouseiLayer::popup_busyou_material(slot);
}

// callPlan comes straight here, without a request of its own.
void Self::onCallPlanHttpSuccess()
{
	BusyouGouseiLayer::onCallPlanHttpSuccess();
	setTutoMode(TUTO_MODE::start);
}

// --- fusing ----------------------------------------------------------------------------------------------------------

void Self::checkAndExec()
{
	endTutoMode();
	exec();
}

void Self::callKyouka()
{
	moveDataPoolCardTemp();
	// The fusion begins only if the progress call succeeds. If it fails, the player is shown the
	// start button again and can retry.
	QVAPIHelper::callTutorialProgress(504, {this, &Self::beginKyouka}, {this, &Self::pointAtStart}, 0);
}

void Self::callSinka()
{
	moveDataPoolCardTemp();
	QVAPIHelper::callTutorialProgress(506, {this, &Self::beginSinka}, {this, &Self::pointAtStart}, 0);
}

void Self::endKyouka()
{
	// The base class finishes first; the closing talk then locks the page as it leaves it.
	BusyouGouseiLayer::endKyouka();
	setTutoMode(TUTO_MODE::closing);
}

void Self::endSinka()
{
	BusyouGouseiLayer::endSinka();
	setTutoMode(TUTO_MODE::closing);
}
