// Hair: what falls behind the shoulders, and what lies on the head and beside the face.
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

namespace content {

Color getHairColor(const Person& person);
void drawHairBack(Brush& brush, const Person& person);
/// Under a helmet only what hangs out beside the face.
void drawHairFront(Brush& brush, const Person& person);

} // namespace content
