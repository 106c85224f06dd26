// Whether quests of an event are on, for the balloon on the quest button.
#pragma once

#include "util/Game.h"

class QuestEventStatusData {
public:
	static int getCollaboStatus();
	static int getEndlessStatus();
	/// None when no event is on.
	static std::optional<std::string> getBalloonText();
};
