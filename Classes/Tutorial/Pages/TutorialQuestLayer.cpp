/*
 * Runs the quest page as a guided step: on entering, it locks the screen and sets a finger on the
 * button in row 0. A tap on a section opens that section, while a tap on a quest passes the card
 * limit check, sets the AP cost and uses the gauge. The scene that follows is picked from the
 * controller's target scene, so that value has to stay unchanged while the page is up.
 */
#include "Classes/Tutorial/Pages/TutorialQuestLayer.h"

#include "Classes/SceneController.h"
#include "Classes/Tutorial/Guide/TutorialUtil.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "net/Screens.h"

void TutorialQuestLayer::onEnter()
{
	QuestLayer::onEnter();
	TutorialUtil::lockScreen(this);
	if (!getRowWidget(0)) // nothing to tap; the title asks the server again
		return Screens::get().restart();
	actionCircleInOneFrame(); // the first rows have come with the page
}

void TutorialQuestLayer::actionCircleInOneFrame()
{
	static constexpr int aboveRow = 10;
	static constexpr Point belowWords{0, -30};
	TutorialUtil::lockScreen(this);
	Widget* const row = getRowWidget(0);
	// Without a btn_scenario_new in row 0 no finger is placed.
	if (const Widget* const face = WidgetTree(row).find("btn_scenario_new")) {
		UIWidgetUtil::setVisible(row, "btn_scenario_new", true);
		UIWidgetUtil::addNodeAgency(finger_, row, face, face->getOwnRect().getCenter() + belowWords, aboveRow, -1);
	}
}

// The button's tag finds the part, and the part's type decides what the tap does. A part of
// neither type gets no further than the sound and the log.
void TutorialQuestLayer::onButtonCircleButton(Widget* button)
{
	ui::playTap();
	LOG_INFO("tag:%d", button->getTag());
	const QuestLayerPartsBase* const parts = getParts(button->getTag());
	if (const auto* const section = as<const QuestLayerPartsScenario>(parts))
		return setScenario(getCurrentChapter(), section->getData().getSectionID());
	if (const auto* const quest = as<const QuestLayerPartsQuest>(parts)) {
		// A true result ends the tap before the cost is set, the touches are turned off or the
		// gauge is used.
		if (getWithFooterScene()->startCardLimitCheck())
			return;
		setApCost(quest->getData().getRequestAp());
		setTransitionTouch(false);
		useGauge();
	}
}

void TutorialQuestLayer::nextScene()
{
	SceneController& scenes = SceneController::sharedController();
	scenes.setBattleMode(BattleModeCode::quest);
	// The first and the extra quest go straight to battle; the second and third pass through a
	// choice of helper first. With another target the error is logged and no scene is set.
	switch (scenes.getTargetScene()) {
	case TargetScenes::tutorialFirstQuest:
	case TargetScenes::tutorialExtraQuest:
		return scenes.setNextTutorialSceneBattle(0);
	case TargetScenes::tutorialSecondQuest:
		return scenes.setNextTutorialScene(TargetScenes::tutorialFirstHelpers, 0);
	case TargetScenes::tutorialThirdQuest:
		return scenes.setNextTutorialScene(TargetScenes::tutorialSecondHelpers, 0);
	default:
		LOG_ERROR("Classes/WithFooterScene/Quest/TutorialQuestLayer: no quest in scene %d",
		          int(scenes.getTargetScene()));
	}
}
