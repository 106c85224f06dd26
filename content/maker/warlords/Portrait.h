// A whole warlord, half-length, from his parts.
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

namespace content {

/// Drawn around the place between the eyes; from about -300 to 300 across, -360 to 520 down.
void drawPortrait(Brush& brush, const Person& person);

} // namespace content
