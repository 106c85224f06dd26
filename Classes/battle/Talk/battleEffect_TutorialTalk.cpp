/*
 * Runs the guide's own player without setting its skip button, and tells which step that player
 * has reached.
 */
#include "Classes/battle/Talk/battleEffect_TutorialTalk.h"

#include "Classes/Tutorial/Guide/TutorialAdventureController.h"

void battleEffect_TutorialTalk::start()
{
	LOG_INFO("battleLoadingScene::createAdventure() bgid == %d", getAdventureBGID());
	setUp(TutorialAdventureController::create(), TutorialAdventureController::finishEvent, finishEvent);
	getPlayer()->start();
}

int battleEffect_TutorialTalk::getCurrentStep() const
{
	// Before start() there is no player yet, and the step is 0.
	return getPlayer() ? getPlayer()->getCurrentStepNum() : 0;
}
