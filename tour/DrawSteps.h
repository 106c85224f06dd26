// Steps through the card draws, for every walk that comes by them.
#pragma once

#include "util/Game.h"

class Walk;

namespace draws {

/// The draw menu, from any page with the footer. The player has seen the announcement of new cards.
void openMenu(Walk& walk);
/// Drags the page's list until a text, or a widget, stands in the middle of the screen.
void scrollToText(Walk& walk, std::string_view text);
void scrollTo(Walk& walk, std::string_view widget);
/// Taps through the doors and the cards until the show has ended.
void watchShow(Walk& walk);

} // namespace draws
