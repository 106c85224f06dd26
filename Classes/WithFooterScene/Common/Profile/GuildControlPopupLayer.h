// The menu that a guild's officers open on a member's profile. It only tells what was chosen.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

enum class GuildControlButton { transfer = 1, appoint = 2, dismiss = 3, expel = 4 };

class GuildControlPopupLayer : public Layer {
public:
	/// No entry shows at first.
	static Ref<GuildControlPopupLayer> create(Callback<GuildControlButton> listener);
	bool init(Callback<GuildControlButton> listener);
	void setButtonVisible(GuildControlButton entry, bool visible);
	void show();

private:
	void onEntry(Widget* button);
	void onClose() { removeFromParent(); }

	Ref<LayoutGroup> group_;
	Callback<GuildControlButton> listener_;
};
