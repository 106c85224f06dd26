// The guild that the player wishes for. It is saved when he leaves, and he leaves only when it is saved.
#pragma once

#include "Classes/WithFooterScene/Guild/GuildHabitsPage.h"

class GuildWithSettingLayer : public GuildHabitsPage {
public:
	void onEnterTransitionDidFinish() override;
	bool touchesFooterButton(int pageID, Dictionary* param) override;

private:
	int getTakenTime(std::size_t changed) const override { return habits_.times[changed]; }
	void onLeave() override { setWithSetting(); }
	void setWithSetting();
	void onButtonType();
	void onSelectConditions(int condition);

	int condition_ = 0;
};
