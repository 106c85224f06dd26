// What a warlord gains on the card by evolving: a halo, and in the highest rank a sky full of gold.
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

namespace content {

/// Between scene and figure; nothing in the first rank.
void drawGlory(Brush& brush, const Person& person);
/// A line of gold around the figure.
void drawShine(Brush& brush, const Person& person, cairo_surface_t* figure);

} // namespace content
