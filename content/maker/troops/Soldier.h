// Soldiers and riders in all their motions.
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

#include <string>

namespace content {

enum class Action { wait, walk, attack, swing, die, win };
inline constexpr int actionCount = 6;

struct Troop {
	Clan clan;
	int attribute = 1;  ///< 1 on foot, 2 on horseback, 3 with bows, 4 special
	std::string weapon; ///< "spear", "halberd", "katana", "club", "axe", "bow", "gun", "blade", "staff" or "fan"
};

/// Around the place where it stands; `part` of the action, 0 to 1.
void drawSoldier(Brush& brush, const Troop& troop, Action action, double part, double facing);

} // namespace content
