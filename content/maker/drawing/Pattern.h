// The patterns of cloth and grounds.
#pragma once

#include "content/maker/drawing/Brush.h"

namespace content {

/// Fills what is clipped, around (0, 0), with "waves", "scales", "hemp", "checks", "stripes", "arrows", "clouds",
/// "blossoms", "tortoise" or "diamonds", in lines or figures of the colour. `size` is that of one figure.
void drawPattern(Brush& brush, const std::string& name, double size, const Color& color, double reach = 700);

} // namespace content
