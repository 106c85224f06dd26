/*
 * Runs the common adventure player, with its skip button shown after an earlier win.
 */
#include "Classes/battle/Talk/battleEffect_EndTalk.h"

#include "Classes/Adventure/AdventureController.h"

void battleEffect_EndTalk::start()
{
	setUp(AdventureController::create(), AdventureController::finishEvent, finishEvent);
	skipButtonSet("win_cnt");
	getPlayer()->start();
}
