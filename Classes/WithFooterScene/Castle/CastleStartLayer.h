// The show with which a siege begins, over the whole screen. One tap cuts it short, the next opens the siege's top.
#pragma once

#include "Classes/WithFooterScene/Common/ContestPage.h"

class CastleStartLayer : public ContestPage {
public:
	void onEnterTransitionDidFinish() override;
	void onExit() override;
	bool touchBegan(Touch& touch) override;
	void keyBackClicked() override {}

private:
	void viewCreateStart();
	void onMovement(Armature* armature, MovementEvent event);
	void waitForTap();

	Ref<Armature> armature_;
	bool waitsForTap_ = false, isLeaving_ = false;
};
