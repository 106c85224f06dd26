// The signs of the clans, all our own.
#pragma once

#include "content/maker/drawing/Brush.h"

namespace content {

bool isMon(std::string_view name);
/// In a circle around the point, in one colour; `ground` is the colour behind it.
void drawMon(Brush& brush, const std::string& name, Vec center, double radius, const Color& color, const Color& ground);

} // namespace content
