// The guide's words in the middle of a battle. It ends with the same notice as an end talk: only one of them may run.
#pragma once

#include "Classes/battle/Talk/BattleTalk.h"

class battleEffect_TutorialTalk final : public BattleTalk {
public:
	static constexpr const char* finishEvent = "battleEffectEndTalkFinishEvent";

	void start();
	/// The number of the step that shows.
	int getCurrentStep() const;
};
