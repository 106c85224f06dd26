// Fills the widgets that rows of cards have in common. What a layout lacks is left out, and a row may be filled again.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"

class CardData;

namespace CardWidgets {

/// The square face, sparkling if the card does.
void setFace(WidgetTree row, std::string_view name, const CardData& card);
/// "img_heika", "img_rarity", "img_unit", and the rank.
void setMarks(WidgetTree row, const CardData& card);
/// "img_plus", which only the higher ranks have.
void setPlus(WidgetTree row, int rank);
/// The same, and the stars "img_evo_0" to "img_evo_2".
void setRank(WidgetTree row, int rank);
/// "img_boon", while the card has one.
void setBoon(WidgetTree row, const CardData& card);
/// Attack, defence and troops in "txt_parameter_<first>" and the two after it.
void setStrength(WidgetTree row, const CardData& card, int first);
/// All of them, with the face in "img_card".
void setAll(WidgetTree row, const CardData& card, int firstParameter);

} // namespace CardWidgets
