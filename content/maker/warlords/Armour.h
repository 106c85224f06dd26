// What a warlord wears below the chin. Places count from between the eyes, as for faces; shoulders lie at about y 200.
#pragma once

#include "content/maker/drawing/Brush.h"
#include "content/maker/drawing/Patch.h"
#include "content/maker/warlords/Person.h"

namespace content {

/// The colours of one warlord's things, from clan and rarity.
struct Outfit {
	Color lacquer, lacing, cloth, second, metal, metalDeep;

	explicit Outfit(const Person& person);
};

/// Rows of plates or lames on a hanging piece: "laced", "plates", "scales" or "mail".
void drawPlates(Brush& brush, const Patch& patch, int rows, const std::string& kind, const Outfit& outfit);

/// Gilded metal: light above, deep below, with a rim.
void drawGilded(Brush& brush, const Shape& shape, const Outfit& outfit, double line = 2.8);

/// Chest, shoulders and arms.
void drawBody(Brush& brush, const Person& person, const Outfit& outfit);

/// What lies around the neck, over the body and under the chin.
void drawCollar(Brush& brush, const Person& person, const Outfit& outfit);

} // namespace content
