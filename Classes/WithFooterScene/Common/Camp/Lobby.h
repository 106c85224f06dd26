// The part of the guild war's and the castle siege's page in which the guild's members walk about, and the tab with
// their chat.
#pragma once

#include "Classes/kamostudioUtil/WidgetTree.h"

class Lobby {
public:
	/// Puts camp and ticker into "img_lobby", fills "img_background", and lets "btn_guildlog" blink when there is news.
	/// `ground` as UnitAvatarFieldLayer takes it.
	static void build(WidgetTree layout, int ground);

	/// The chat's strip hangs in `block`, from `top` below its place on; its input box stays in view, on the page.
	void openChat(Widget* block, Node* page, float top);
	/// Harmless when it isn't open.
	void closeChat();
	/// The inner height that a scroll view needs for `block` with the strip.
	static constexpr float getChatHeight(float top) { return top + 1148; }

private:
	Weak<Node> strip_, inputBox_;
};
