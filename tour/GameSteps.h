// Steps through the two mini-games, for their walks and measurements.
#pragma once

class MiniGameScene;
class SpeedRaceScene;
class Walk;

namespace games {

/// From the title, with the start buttons shown, into a running game.
MiniGameScene& startSlicing(Walk& walk);
/// One frame with a stroke through something that flies and is worth points, if there is any.
void slice(Walk& walk, MiniGameScene& game);

/// From the home page to the race's title.
SpeedRaceScene& openRace(Walk& walk);
/// From there to "go".
void startRace(Walk& walk, SpeedRaceScene& race);
/// One frame with a finger on the pedal and one that steers to the middle of the road.
void drive(Walk& walk);

} // namespace games
