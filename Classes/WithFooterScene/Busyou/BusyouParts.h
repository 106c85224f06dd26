// What the warlord screens do alike: the blocks in which a card or a deck is shown, and a few short cuts.
#pragma once

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/CardRules.h"
#include "sound/SoundID.h"

namespace busyou {

/// The kinds of sparkle, by the picture that they fit.
enum Sparkle { onLargeCard = 1, onArmatureCard = 2, onFace = 4 };

constexpr Color white{255, 255, 255}, black{0, 0, 0}, yellow{255, 255, 0};

void playSE(SoundID effect);
void playBGM(SoundID music);

/// Where popups lie over the hub; without a hub, the running scene.
Node* getPopupLayer();
/// A layout by its name below the screens' folder; null when it can't be read.
Ref<Widget> loadLayout(std::string_view name);
/// A group of its own for a widget, which may be null.
Ref<LayoutGroup> createGroup(Ref<Widget> widget);

// --- children of a layout, by name; a missing one is left alone ------------------------------------------------------

/// Makes any widget a button.
void setTap(WidgetTree tree, std::string_view child, Callback<Widget*> tap, std::optional<int> tag = {});
/// The same for all buttons of that name, which stay as touchable as they are.
void setTapOfAll(WidgetTree tree, std::string_view name, Callback<Widget*> tap);
/// The look of a chosen tab, which takes no tap.
void setChosen(WidgetTree tree, std::string_view button, bool isChosen);
void remove(WidgetTree tree, std::string_view child);
/// With commas.
void setNumber(WidgetTree tree, std::string_view child, int number);
/// A master text, wrapped in the label's box.
void setParagraph(WidgetTree tree, std::string_view child, std::string_view text);
/// Pulses between full and faint, for ever.
void startPulse(Node* node);

// --- cards and decks -------------------------------------------------------------------------------------------------

/// "img_plus", which only the higher ranks have.
void showPlus(WidgetTree tree, int rank);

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
