// A warlord's card: scene, portrait, name and the frame of the rarity.
#pragma once

#include "content/maker/Picture.h"
#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

namespace content {

inline constexpr int cardWidth = 640, cardHeight = 960;
/// The figure alone is wider than a card, so that arms and banners end by themselves where two stand side by side.
inline constexpr int figureWidth = 896, figureSide = (figureWidth - cardWidth) / 2;

/// The portrait at its place on a card, with nothing around it.
void drawFigure(Brush& brush, const Person& person);
Picture drawWideFigure(const Person& person);
/// Scene and portrait; `figure` is what drawFigure has drawn.
void drawPicture(Brush& brush, const Person& person, cairo_surface_t* figure);
/// The strip with the name, for large cards.
void drawName(Brush& brush, const Person& person);
/// Frame and corners, for any size, in the metal of the rarity; a higher rank has more of both.
void drawFrame(Brush& brush, double width, double height, double line, const Person& person);

} // namespace content
