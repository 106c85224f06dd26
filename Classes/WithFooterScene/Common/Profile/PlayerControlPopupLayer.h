// The small menu behind the profile's skill button: the player's skills and, on his own, the guild that he wishes for.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Widgets.h"
#include "util/Game.h"

enum class PlayerControlButton { skills = 1, guildWishes = 2 };

class PlayerControlPopupLayer : public Layer {
public:
	static Ref<PlayerControlPopupLayer> create(Callback<PlayerControlButton> listener);
	bool init(Callback<PlayerControlButton> listener);
	void setButtonSettingMyUser();
	void setButtonSettingOtherUser();
	void show();

private:
	void onPlayerSkill() { choose(PlayerControlButton::skills); }
	void onGuildSetting() { choose(PlayerControlButton::guildWishes); }
	void choose(PlayerControlButton entry);
	void onClose() { removeFromParent(); }

	Weak<Button> skills_, wishes_;
	Callback<PlayerControlButton> listener_;
};
