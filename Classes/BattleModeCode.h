// What kind of battle the player has set out for. Scene control keeps it from the page where he chose to the battle.
#pragma once

enum class BattleModeCode : int { none = 0, quest = 1, guildWar = 2, castle = 4, guildWarFullAttack = 5 };
