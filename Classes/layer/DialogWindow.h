// How a dialog is set: like a card, not like a form. Its window closes up around what it shows, and a few sentences
// stand in its middle.
#pragma once

#include "engine/scene/Node.h"
#include "util/Game.h"

#include <string>

class kamostudioBasePopup;

namespace dialogWindow {

/// For a wrapped text of single characters. Sentences go line by line into the middle; lists and long texts keep their
/// left edge.
void setLines(const Node& wrapped, std::string_view text);

/// The slots for items stand in two rows. What isn't filled leaves a row's others in the middle, and a text that goes
/// on below the items comes up to the only row.
void centerItems(const kamostudioBasePopup& popup, int items);
std::string closeGap(std::string text, int items);

/// Before it opens, once all is in it.
void fit(const kamostudioBasePopup& popup);

} // namespace dialogWindow
