// The story's talk before a battle. Its background is the loading scene's.
#pragma once

#include "Classes/battle/Talk/BattleTalk.h"

class battleEffect_Start final : public BattleTalk {
public:
	static constexpr const char* finishEvent = "battleEffectStartFinishEvent";

	void start();
};
