// The story's talk after a won battle; some battles of the tutorial also open with one.
#pragma once

#include "Classes/battle/Talk/BattleTalk.h"

class battleEffect_EndTalk final : public BattleTalk {
public:
	static constexpr const char* finishEvent = "battleEffectEndTalkFinishEvent";

	void start();
};
