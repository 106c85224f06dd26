// What a warlord wears on the head: helmets with their crests, hats, cowls and bands.
#pragma once

#include "content/maker/warlords/Armour.h"

namespace content {

/// Neck guards and cloth that hang behind the face.
void drawHelmetBack(Brush& brush, const Person& person, const Outfit& outfit);
void drawHelmet(Brush& brush, const Person& person, const Outfit& outfit);
/// Whether hair on top of the head is hidden.
bool hasHelmet(const Person& person);

} // namespace content
