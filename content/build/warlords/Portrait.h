// A whole warlord, half-length, from his parts.
#pragma once

#include "content/build/drawing/Brush.h"
#include "content/build/warlords/Person.h"

namespace content {

/// Drawn around the place between the eyes; from about -300 to 300 across, -360 to 520 down.
void drawPortrait(Brush& brush, const Person& person);

} // namespace content
