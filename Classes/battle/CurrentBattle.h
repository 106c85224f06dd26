// Short names for the battle that is being fought and for its data, for the parts that ask them at every turn.
#pragma once

#include "Classes/battle/Models/battleDataController.h"
#include "Classes/battle/screenBattle.h"

inline screenBattle& getBattle()
{
	return *screenBattle::sharedInstance();
}

inline battleDataController& getBattleModel()
{
	return *battleDataController::sharedInstance();
}
