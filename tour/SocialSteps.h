// Steps that the walks of guild, profiles, comrades and chat share.
#pragma once

#include "tour/Walk.h"

/// From the home page to the menu, and on by one of its buttons.
void openFromMenu(Walk& walk, std::string_view button, int pageID);
/// From the home page to the list of the own guild's members.
void openMembers(Walk& walk);
/// Scrolls the view around it until a widget of that name shows in the middle of the screen.
void scrollTo(Walk& walk, std::string_view name);
/// On the home page: scrolls to the banner with that action, and taps it.
void tapBanner(Walk& walk, std::string_view action);
/// Yes to the question that shows, and OK to the answer, which contains this text.
void confirm(Walk& walk, std::string_view answer);
/// Taps a panel that opens an edit box, and types in place of what it holds.
void typeInto(Walk& walk, std::string_view panel, std::string_view text);
/// Says something in the open chat. A beginner's first word brings a second post, which keeps its distance by the
/// clock, and nothing is read meanwhile: so the clock moves on.
void say(Walk& walk, std::string_view text);
