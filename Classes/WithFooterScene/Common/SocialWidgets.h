// What the screens of guild, chat, profiles and comrades build alike. Like UIWidgetUtil, each leaves out what a layout
// lacks.
#pragma once

#include "Classes/kamostudioUtil/UIWidgetUtil.h"

namespace social {

inline constexpr int layoutTag = 1234;

/// The golden line around a list of messages, as wide as the screen.
Ref<Node> createFrameLayer(float height);

/// For popups, which don't know whether there is a hub.
void openPage(int pageID);

/// The five buttons above a list of players: all, and the unit types of their leaders.
inline constexpr const char* unitFilterButtons[] = {"btn_sort_a1", "btn_sort_a2", "btn_sort_a3", "btn_sort_a4",
                                                    "btn_sort_a5"};

/// A kind of card's face, with its sparkle.
void showFace(WidgetTree tree, std::string_view name, int cardID);
/// The card that stands for a player: face, level, name, type, rarity and rank.
void showLeaderCard(WidgetTree tree, int cardID, int level);
/// "1,234 位" of 1234 and " 位"; "−" below `least`.
std::string countText(std::int64_t number, std::string_view unit, std::optional<int> least = {});

} // namespace social
