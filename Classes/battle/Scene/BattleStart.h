// What is known of a battle before its controller is built.
#pragma once

#include "util/Game.h"

namespace battleStart {

/// The "calltype" of the parameters with which the formation has started it.
enum class Call { quest = 0, guildWar = 1, castle = 2, storyQuest = 3 };
Call getCall();

/// The player's battle points are so low that a guild-war attack is his last.
bool isAllOut();

/// False for a battle that has nobody to fight it, or that could never end: one of the pool's branches "battle" and
/// "formation" is missing or unusable.
bool isPlayable();

} // namespace battleStart
