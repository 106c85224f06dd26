// A deck as the pages before a sortie show it: a small panel for each card, and the power by unit type.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "model/CardRules.h"

namespace deckPanels {

inline constexpr int slots = 5;

/// The cards of the deck in use by slot, null for an empty one.
std::array<Ref<CardData>, slots> getOwnCards();
/// Of the first card that there is; 0 for none. Its large picture is fetched in the background from now on.
int fetchLeaderPicture(const std::array<Ref<CardData>, slots>& cards);
PowerTotals getPower(const std::array<Ref<CardData>, slots>& cards);

/// Hides "img_card_dummy<slot>" (from 1) and puts the child "card_pnl1" of that layout in its place, filled with the
/// card. Null when there is no such mark. `sparkle` is a KiraIcon's kind.
Widget* addCard(WidgetTree deck, int slot, std::string_view layout, const CardData& card, int level, int sparkle);
/// Only the filling, but for name and level: for rows that have a card's picture in them.
void fillCard(WidgetTree panel, const CardData& card, int rank, int sparkle);
/// "txt_power0" to "txt_power4".
void showPower(WidgetTree deck, const PowerTotals& power);

} // namespace deckPanels
