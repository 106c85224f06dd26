// Steps for walks that lead into a battle, or come out of one:
//
//     battles::startQuest(*this, 202);     // or tap the way there
//     battles::enter(*this);
//     battles::win(*this);
//     battles::goToResult(*this);
#pragma once

#include <string>

class Walk;
class screenBattle;

namespace battles {

// From anywhere in the hub, with the current deck and without the pages that lead there. Each ends before the door.

/// The helper is another player's id; "" goes without one.
void startQuest(Walk& walk, int quest, const std::string& helper = "");
void startGuildWar(Walk& walk, bool isFullAttack = false);
/// Against the player's own castle; or against a raid boss in its place, 9001 to 9003.
void startSiege(Walk& walk, int raidBoss = 0);

/// Any other player's id.
std::string getSomeHelper(Walk& walk);

/// Taps through the talk, and waits until the battle is on the screen …
screenBattle& arrive(Walk& walk);
/// … and until the fight has begun.
screenBattle& enter(Walk& walk);

// From the door or from the fight, until the victory or the defeat shows.

/// Every enemy falls as soon as it comes.
void win(Walk& walk);
/// All the player's units fall at once.
void lose(Walk& walk);
/// The battle runs by itself.
void fightToTheEnd(Walk& walk);

/// Touches the victory or defeat away, which sends the result.
void dismissOutcome(Walk& walk);
/// The same, and taps through the end talk until the result screen is there.
void goToResult(Walk& walk);

} // namespace battles
