/*
 * Runs the common adventure player, with its skip button shown if the quest has been played
 * before.
 */
#include "Classes/battle/Talk/battleEffect_Start.h"

#include "Classes/Adventure/AdventureController.h"

void battleEffect_Start::start()
{
	LOG_INFO("battleEffect_Start::start()");
	setUp(AdventureController::create(), AdventureController::finishEvent, finishEvent);
	LOG_INFO("battleEffect_Start::skipButtonSet()");
	skipButtonSet("play_cnt");
	getPlayer()->start();
}
