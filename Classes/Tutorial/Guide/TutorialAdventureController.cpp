/*
 * Admits talk 305 besides those that the base class accepts, and gives it alone a crest; the
 * others get an empty path.
 */
#include "Classes/Tutorial/Guide/TutorialAdventureController.h"

#include "net/KamoronExt.h"

/// The enemy speaks, who has no face yet.
static constexpr int crestTalk = 305;

bool TutorialAdventureController::isTutorialTalk(int id) const
{
	return id == crestTalk || TutorialTalkController::isTutorialTalk(id);
}

std::string TutorialAdventureController::getCrest() const
{
	return talkID_ == crestTalk ? downloadWritablePath() + "/publicimg/kamon/7_kamon_99.png" : "";
}
