// The blocks that the fusion page and its release popup both show of a card.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "model/CardData.h"

namespace gousei {

/// Name, level, face and marks; null empties the block.
void showCardBlock(WidgetTree block, const CardData* card);

/// The row of one passive slot. The slot that can take over a skill stands out; while it is empty, it shows what it
/// would take from the material, which may be null.
void showSkillRow(WidgetTree block, const CardData& card, int slot, const CardData* material);

} // namespace gousei
