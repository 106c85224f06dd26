// The steps with which screens are put together: loading layouts, moving their parts, binding taps. Filling widgets is
// UIWidgetUtil's, and what players have written UiText.h's.
//
//     group_ = ui::addLayout(*this, "11_17_item_inventory");
//     ui::setTap(group_, "img_icon", {this, &Inventory::onIcon});
//
// Layouts are named as for `getLayoutFile`. A screen goes on without what is missing: a widget that is null, or that a
// tree lacks, is passed over.
#pragma once

#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/TableView.h"

#include <span>

namespace ui {

// --- loading ---------------------------------------------------------------------------------------------------------

/// The root of a layout; null when it can't be read.
Ref<Widget> tryLoad(std::string_view layout);
/// The same, with an empty widget in place of null.
Ref<Widget> load(std::string_view layout);
/// One widget out of a layout, or an empty one. It keeps its position, and takes no touches itself.
Ref<Widget> loadPart(std::string_view layout, std::string_view widget);
/// The same at 0, 0, for a row or a card that the screen places.
Ref<Widget> loadPanel(std::string_view layout, std::string_view widget);

/// Widgets take touches only in a group. Null gives an empty one.
Ref<LayoutGroup> createGroup(Ref<Widget> widget);
Ref<LayoutGroup> loadGroup(std::string_view layout);
/// The same, added to the parent.
Ref<LayoutGroup> addLayout(Node& parent, std::string_view layout, int z = 0, int tag = -1);

inline constexpr int popupTag = 838347;
/// The layout in a popup that grows in, as a child of the owner. Never null.
Ref<LayoutGroup> addPopup(Node& owner, std::string_view layout, int tag = popupTag);
/// Puts a popup over the running scene, if there is one. Without a tag it keeps its own.
void addToScene(Node* popup, int tag = -1);

// --- rows of a table -------------------------------------------------------------------------------------------------

struct Cell {
	/// Of the cell's child that holds the row.
	static constexpr int groupTag = 100;

	Ref<TableCell> cell;
	Widget* row;
};

/// A spare cell of the table, or a new one with a copy of the sample, moved by `offset`.
Cell takeCell(TableView& table, const Widget& sample, Point offset, int touchPriority = 0);

// --- places and sizes ------------------------------------------------------------------------------------------------

Point getPlace(const Widget* widget);
Point getPlace(WidgetTree tree, std::string_view name);
float getHeight(const Widget* widget);

/// Two ways to be rid of a widget that only marks a place; both answer the place.
Point takePlace(WidgetTree tree, std::string_view mark);
Point hideMark(Widget* mark);

void add(Widget* parent, Ref<Widget> child, Point place);
/// Takes a widget out of its tree; null when there is none.
Ref<Widget> take(WidgetTree tree, std::string_view name);
/// Answers the height that has become free.
float remove(Widget* widget);

void moveBy(Widget* widget, Point way);
void moveBy(WidgetTree tree, std::string_view name, Point way);
void setHeight(Widget* widget, float height);
void grow(Widget* widget, float more);
void grow(WidgetTree tree, std::string_view name, float more);
/// Gives a scroll view that inner height, or its own if that is more, and hangs the content at its top.
void setScrollHeight(Widget* scrollView, Widget* content, float height);

// --- taps and signs --------------------------------------------------------------------------------------------------

/// Any widget becomes touchable, and a tap on it calls back. A tag, if given, replaces its own.
void setTap(WidgetTree tree, std::string_view name, Callback<Widget*> tap, std::optional<int> tag = {});
/// For all widgets of that name, which stay as touchable as they are.
void setTapOfAll(WidgetTree tree, std::string_view name, const Callback<Widget*>& tap);
/// The sound of an ordinary button.
void playTap();

/// A chosen tab looks pressed and takes no taps.
void setChosen(Widget* tab, bool isChosen);

using Names = std::span<const char* const>;
/// Buttons of which one is chosen at a time; their tags are their places.
void bindChoices(WidgetTree tree, Names buttons, const Callback<Widget*>& tap);
/// None is chosen for a place outside.
void showChoice(WidgetTree tree, Names buttons, int chosen);

/// UIWidgetUtil::setVisible for each.
void setVisible(WidgetTree tree, std::initializer_list<const char*> names, bool visible);
/// Blinking, or hidden.
void setBlinking(Widget* sign, bool on);
void setBlinking(WidgetTree tree, std::string_view name, bool on);

} // namespace ui
