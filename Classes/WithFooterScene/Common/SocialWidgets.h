// What the screens of guild, chat, profiles and comrades build alike. Like UIWidgetUtil, each leaves out what a layout
// lacks.
#pragma once

#include "Classes/kamostudioUtil/UIWidgetUtil.h"

#include <span>

namespace engine {
class TableCell;
class TableView;
} // namespace engine

namespace social {

inline constexpr int layoutTag = 1234, popupTag = 838347;

// --- layouts, by their names as getLayoutFile takes them -------------------------------------------------------------

/// The layout in a popup that grows in, as a child of the owner. Never null.
Ref<LayoutGroup> addPopup(Node& owner, std::string_view layout, int tag = popupTag);
void moveBy(WidgetTree tree, std::string_view name, Point way);

/// A spare cell of the table, or a new one with a copy of the row at that place.
Ref<TableCell> takeCell(TableView& table, const Widget& row, Point place);
Widget* getRow(const TableCell& cell);
/// The golden line around a list of messages, as wide as the screen.
Ref<Node> createFrameLayer(float height);

// --- the hub ---------------------------------------------------------------------------------------------------------

/// For popups, which don't know whether there is a hub.
void openPage(int pageID);
void addToScene(Node* popup, int tag = -1);
void playTap();

// --- buttons ---------------------------------------------------------------------------------------------------------

using Names = std::span<const char* const>;

/// Any widget becomes touchable, and a tap on it calls back.
void bind(WidgetTree tree, std::string_view name, Callback<Widget*> tap, std::optional<int> tag = {});
/// Buttons of which one is chosen at a time; their tags are their places.
void bindChoices(WidgetTree tree, Names buttons, const Callback<Widget*>& tap);
/// That one is lit and takes no touches; none for a place outside.
void showChoice(WidgetTree tree, Names buttons, int chosen);
void setVisible(WidgetTree tree, std::initializer_list<const char*> names, bool visible);
/// Blinking, or hidden.
void setBlinking(WidgetTree tree, std::string_view name, bool on);

/// The five buttons above a list of players: all, and the unit types of their leaders.
inline constexpr const char* unitFilterButtons[] = {"btn_sort_a1", "btn_sort_a2", "btn_sort_a3", "btn_sort_a4",
                                                    "btn_sort_a5"};

// --- what players have written: it may be of any length --------------------------------------------------------------

/// One line that stays within the width which the layout gave the label: smaller at first, then cut.
void setLine(WidgetTree tree, std::string_view name, std::string_view text);
/// The text with line breaks where it would grow wider, and cut after so many lines.
std::string wrap(std::string_view text, float width, float fontSize, int mostLines);
/// Wrapped at the label's width, as many lines as its height takes.
void setParagraph(WidgetTree tree, std::string_view name, std::string_view text);

/// An edit box takes the text field's place. A tap on `panel`, which lies behind it, opens it. Null without the field.
Ref<EditBox> replaceField(WidgetTree tree, std::string_view field, std::string_view placeholder,
                          std::string_view panel);
/// The same, but the box is shut and hidden until `openEditor`, and the field stays.
Ref<EditBox> addEditor(WidgetTree tree, std::string_view field, int longest);
void openEditor(EditBox* box, std::string_view text);

// --- warlords --------------------------------------------------------------------------------------------------------

/// A kind of card's face, with its sparkle.
void showFace(WidgetTree tree, std::string_view name, int cardID);
/// The card that stands for a player: face, level, name, type, rarity and rank.
void showLeaderCard(WidgetTree tree, int cardID, int level);
/// "1,234 位" of 1234 and " 位"; "−" below `least`.
std::string countText(std::int64_t number, std::string_view unit, std::optional<int> least = {});

} // namespace social
