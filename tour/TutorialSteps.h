// A new player who does what he is told: he reads the talks, takes the first answer, and taps where the finger points.
#pragma once

#include <functional>

class Walk;

/// From the very first start to the home page, with the day's notices gone.
void playTutorial(Walk& walk, bool takesPictures = false);

namespace tutorial {

/// From the very first start through title and film, to the first talk.
void begin(Walk& walk);
/// From the title to the step at which the server has the player.
void resume(Walk& walk);
/// Goes on from wherever he is. Battles are really fought.
void followUntil(Walk& walk, const std::function<bool()>& isThere, bool takesPictures = false);
/// Until the tutorial is over and the login bonus taken.
void followToTheEnd(Walk& walk, bool takesPictures = false);

} // namespace tutorial
