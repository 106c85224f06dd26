// The small talk window of guided battles. It tells its end under a name of its own, so that the story's talks around
// the battle don't hear it.
#pragma once

#include "Classes/Tutorial/Guide/TutorialTalkController.h"

class TutorialAdventureController : public TutorialTalkController {
public:
	static constexpr const char* finishEvent = "tutorialAdventureFinishEvent";

	static Ref<TutorialAdventureController> create() { return make<TutorialAdventureController>(); }

protected:
	bool isTutorialTalk(int id) const override;
	const char* getFinishEvent() const override { return finishEvent; }
	std::string getCrest() const override;
};
