// One player's way through all of the game, by taps, for the longest walk and for the measurement of memory.
#pragma once

class Walk;

namespace wholeGame {

/// A fresh install, the tutorial, the first quests, and the lessons that open castle siege and guild war.
void growUp(Walk& walk);
/// From the home page and back to it: a quest, a draw, a fusion, a new deck, another guild, a word in its chat, an
/// attack in the guild war, a castle, presents and an exchange. `round` is 1 to 4, in this order.
void playRound(Walk& walk, int round);

} // namespace wholeGame
