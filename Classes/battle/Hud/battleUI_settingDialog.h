// The options of a battle: effects, music, attribute icons and the grid, each on or off. All outlive the program; the
// controller saves the last two.
#pragma once

#include "Classes/battle/Hud/battleUI_DialogBase.h"

class battleUI_settingDialog final : public battleUI_DialogBase {
public:
	/// Posted when it has gone.
	static constexpr const char* closeEvent = "EVENT_BATTLE_SETTING_CLOSE";

	bool init() override;

private:
	void updateStatus();
	void fadeoutend() override;

	void seon_button_push() { switchEffects(true); }
	void seoff_button_push() { switchEffects(false); }
	void bgmon_button_push() { switchMusic(true); }
	void bgmoff_button_push() { switchMusic(false); }
	void typeon_button_push() { switchIcons(true); }
	void typeoff_button_push() { switchIcons(false); }
	void gridon_button_push() { switchGrid(true); }
	void gridoff_button_push() { switchGrid(false); }

	void switchEffects(bool on);
	void switchMusic(bool on);
	void switchIcons(bool on);
	void switchGrid(bool on);
	void confirmSwitch();
};
