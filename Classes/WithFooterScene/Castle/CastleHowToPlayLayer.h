// The siege's rules in three tabs: the basics, this month's dates, and advice for the battle.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class CastleHowToPlayLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	void setSchedule();
	void pushTab(Widget* button) { changeTab(button->getTag()); }
	void changeTab(int tab);
	void pushSiege();
};
