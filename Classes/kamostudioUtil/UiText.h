// Showing and entering what players write: it may be of any length. What a layout lacks is passed over.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"
#include "engine/ui/EditBox.h"

namespace ui {

/// One line that stays within the width which the layout gave the label: smaller at first, then cut.
void setLine(WidgetTree tree, std::string_view name, std::string_view text);
/// The text with line breaks where it would grow wider, and cut after so many lines.
std::string wrap(std::string_view text, float width, float fontSize, int mostLines);
/// Wrapped at the label's width, as many lines as its height takes.
void setParagraph(WidgetTree tree, std::string_view name, std::string_view text);

/// An edit box takes the text field's place. A tap on `panel`, which lies behind it, opens it. Null without the field.
Ref<EditBox> replaceField(WidgetTree tree, std::string_view field, std::string_view placeholder,
                          std::string_view panel);
/// The same, but the box is shut and hidden until `openEditor`, and the field stays. One that is high enough for two
/// lines gets them.
Ref<EditBox> addEditor(WidgetTree tree, std::string_view field, int longest);
void openEditor(EditBox* box, std::string_view text);

} // namespace ui
