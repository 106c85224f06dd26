// Fills the widgets that rows of cards have in common. What a layout lacks is left out, and a row may be filled again.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"

class CardData;

namespace CardWidgets {

/// The kind of sparkle on faces.
constexpr int faceSparkle = 4;

/// The square face, sparkling if the card does.
void setFace(WidgetTree row, std::string_view name, const CardData& card);
/// "img_heika", "img_rarity", "img_plus", "img_unit", and "img_evo_0" to "img_evo_2".
void setMarks(WidgetTree row, const CardData& card);
/// "img_boon", while the card has one.
void setBoon(WidgetTree row, const CardData& card);
/// Attack, defence and troops in "txt_parameter_<first>" and the two after it.
void setStrength(WidgetTree row, const CardData& card, int first);
/// All of them, with the face in "img_card".
void setAll(WidgetTree row, const CardData& card, int firstParameter);

} // namespace CardWidgets
