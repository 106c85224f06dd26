// The pause menu: the units on the field with their passive skills, and the ways on: back into the battle, to the
// options, or out of it by a retreat.
#pragma once

#include "Classes/battle/Hud/battleUI_DialogBase.h"

class battleUI_ScoreDialog final : public battleUI_DialogBase {
public:
	/// Posted when it has gone: the battle goes on, or the options are to open.
	static constexpr const char* closeEvent = "EVENT_BATTLE_SCORE_CLOSE";
	static constexpr const char* closeForOptionsEvent = "EVENT_BATTLE_SCORE_CLOSE_FORSET";

	bool init() override;
	void close_button_push() override;

	/// A question or a warlord's details lie over it.
	bool isCovered() const;

private:
	void addRows();
	void menuEnabled(bool touchable);
	void fadeoutend() override;

	void setting_button_push();
	void retire_button_push();
	void retire_button_yes();
	void retire_button_no();
	void retire_button_mugensokko_yes();
	void retire_button_mugensokko_ok() { retire_button_yes(); }

	bool isForOption_ = false;
};
