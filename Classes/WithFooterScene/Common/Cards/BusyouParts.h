// What the warlord screens do alike: the blocks in which a card or a deck is shown, and a few short cuts.
#pragma once

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardRules.h"

namespace busyou {

constexpr Color white{255, 255, 255}, black{0, 0, 0}, yellow{255, 255, 0};

/// Where popups lie over the hub; without a hub, the running scene.
Node* getPopupLayer();

/// A master text, wrapped in the label's box.
void setMasterText(WidgetTree tree, std::string_view child, std::string_view text);
/// Pulses between full and faint, for ever.
void startPulse(Node* node);

/// "txt_total_atk1" and the four unit types; "txt_total_cost_in" of "txt_total_cost_all", red when it is too much.
void showDeckTotals(WidgetTree tree, const PowerTotals& power, int cost, int costMax);

/// Which of the cards that are about to go deserve a warning.
struct Warnings {
	bool isRare = false, isEvolved = false, isRearGuard = false;
};
/// With `warlordsOnly`, materials are never rare or evolved.
Warnings getWarnings(const std::vector<int>& cardIndices, bool warlordsOnly);
/// For a request.
Ref<Array> toArray(const std::vector<int>& numbers);

} // namespace busyou
