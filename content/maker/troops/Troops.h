// The family of soldiers: for each clan one troop of every attribute. Unit id = clan × 10 + attribute.
#pragma once

#include "content/maker/Plan.h"

namespace content {

/// Battle figures, the smaller set for the guild's field, unit icons, and the tables that say which frames are what.
void addTroops(Plan& plan);

} // namespace content
