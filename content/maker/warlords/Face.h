// Faces, from the front and a little turned. (0, 0) lies between the eyes; the chin is at about (0, 110).
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/warlords/Person.h"

namespace content {

Color getSkin(const Person& person);

/// Neck and throat, down to where collars cross.
void drawNeck(Brush& brush, const Person& person);
/// Face and ear, without hair and helmet.
void drawFace(Brush& brush, const Person& person);

/// Beards and masks lie over collars.
void drawBeard(Brush& brush, const Person& person);
void drawMask(Brush& brush, const Person& person, const Color& lacquer, const Color& metal);

/// Where a point of the face's front lies when the head is turned.
Vec turnHead(Vec point, double depth = 0);

} // namespace content
