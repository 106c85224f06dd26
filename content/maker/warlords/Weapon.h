// Weapons and other things in hand or on the back.
#pragma once

#include "content/maker/warlords/Armour.h"

namespace content {

/// Flags, quivers and blades behind the shoulders.
void drawBackpack(Brush& brush, const Person& person, const Outfit& outfit);
/// In front of the body, with the hand that holds it.
void drawWeapon(Brush& brush, const Person& person, const Outfit& outfit);

} // namespace content
