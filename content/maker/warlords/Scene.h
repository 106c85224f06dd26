// What lies behind a warlord on a card: a sky in the colours of the attribute, and a scene cut in a few blocks.
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

namespace content {

/// The leading colours of an attribute: deep, middle, light.
struct Ground {
	Color deep, middle, light;
};
Ground getGround(int attribute);

/// 640 × 960, from (0, 0) on.
void drawScene(Brush& brush, const Person& person);
/// Petals, sparks and the like that fly in front of the warlord.
void drawForeground(Brush& brush, const Person& person);

} // namespace content
