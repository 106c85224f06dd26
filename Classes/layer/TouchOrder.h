// The ladder of touch priorities: who is asked first when a finger comes down. Lower numbers come first; on the same
// rung, whoever came last. engine/scene/Touch.h says what a handler may do then.
//
//     listenToTouches(touchOrder::popup);
//
// What lies on something is asked before it, by the next lower number: a window at `beforeHub`, the table in it at
// `beforeHub - 1`, the table's rows at `beforeHub - 2`.
#pragma once

namespace touchOrder {

inline constexpr int beforeAll = -10000;  ///< rings under the finger; the block while somebody types
inline constexpr int show = -1000;        ///< shows that fill the screen; the buttons of the sort dialog
inline constexpr int beforeTalk = -200;   ///< a way back out of a talk that takes all taps
inline constexpr int openingPopup = -130; ///< a popup that grows in keeps touches even from its own widgets
inline constexpr int beforePopup = -129;  ///< the busy overlay; rings on dialogs; taps that a script waits for
inline constexpr int popup = -128;        ///< the widgets of popups and dialogs, and the engine's menus
inline constexpr int behindPopup = -127;  ///< what fills the screen or blocks it, but leaves popups usable
inline constexpr int chat = -120;         ///< the chat in full screen
inline constexpr int beforeHub = -101;    ///< windows over header and footer
inline constexpr int footer = -100;
inline constexpr int beforeHeader = -98; ///< the choice of a deck, which leaves the footer usable
inline constexpr int header = -90;
inline constexpr int talk = -10;      ///< talks, drags in the formation, the menus of a battle
inline constexpr int onPage = -1;     ///< lists and rows on a page
inline constexpr int page = 0;        ///< a page's layout, and whoever names no priority
inline constexpr int behindPage = 1;  ///< layouts that leave touches to what lies on them
inline constexpr int behindAll = 128; ///< out of the way

} // namespace touchOrder
