// The guild war's rules, in four tabs. Texts and pictures are the layout's; only the month's leagues come from the
// server (QVAPIHelper::callUnionRule).
#pragma once

#include "Classes/WithFooterScene/Kassen/KassenPage.h"

class KassenHowToPlayLayer : public KassenPage {
public:
	void onEnterTransitionDidFinish() override;

private:
	enum Tab { basics, schedule, tips, topLeague };

	void setSchedule();
	static void fillLeague(Widget* block, const Array& periods);
	void changeTab(int tab);

	void pushTab(Widget* button) { changeTab(button->getTag()); }
	void pushBtnSchedule();
	void pushBtnRewards();
	void pushBtnDetailSkill();
	void pushBtnSokko();
	void pushBtnChat();
	void openChatTab();
};
