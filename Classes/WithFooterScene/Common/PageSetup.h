// The steps with which pages of the hub begin. Layouts are named as for `getLayoutFile`; one that is missing gives an
// empty widget, so that a screen goes on without it.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Widget.h"

#include <optional>

class FooterSceneMainLayerBase;

namespace PageSetup {

/// The root of a layout.
Ref<Widget> load(std::string_view layout);
/// One widget out of a layout; it takes no touches itself.
Ref<Widget> takePart(std::string_view layout, std::string_view widget);
/// A new group with the layout, added to the parent.
Ref<LayoutGroup> addLayout(Node& parent, std::string_view layout, int z = 0, int tag = -1);

/// Removes a widget that only marks a place, and answers the place.
Point takePlace(WidgetTree tree, std::string_view name);
/// Takes a widget out of its tree; null when there is none.
Ref<Widget> take(WidgetTree tree, std::string_view name);
/// Moves a widget upwards.
void raise(WidgetTree tree, std::string_view name, float points);
/// Makes a widget higher.
void grow(WidgetTree tree, std::string_view name, float points);
/// A chosen tab looks pressed and takes no taps. Null is ignored.
void setChosen(Widget* tab, bool isChosen);
/// Any widget answers taps.
void setTap(WidgetTree tree, std::string_view name, Callback<Widget*> tap);

/// Shows and fills a panel of the header. Without a page the way back stays as it is.
void showHeader(const FooterSceneMainLayerBase& page, std::string_view panel, std::optional<int> backPageID);

} // namespace PageSetup
