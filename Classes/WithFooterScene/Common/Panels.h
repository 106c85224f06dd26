// Pages that are stacked from panels: a panel hangs by its upper edge, grows downwards, and pushes those below it. A
// widget that the layout lacks (null) is passed over.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

namespace panels {

/// One child of a layout file, taken out of it: a row, a card. An empty widget when there is none.
Ref<Widget> load(std::string_view layout, std::string_view child);

Point getPlace(const Widget* widget);
float getHeight(const Widget* widget);
/// Hides a widget that only marks a place, and answers the place.
Point takePlace(Widget* mark);

void add(Widget* parent, Ref<Widget> child, Point place);
void moveDown(Widget* widget, float way);
void setHeight(Widget* widget, float height);
void grow(Widget* widget, float more);
/// Answers the height that has become free.
float remove(Widget* widget);

/// Gives a scroll view that inner height, or its own if that is more, and hangs the content at its top.
void setScrollHeight(Widget* scrollView, Widget* content, float height);

} // namespace panels
