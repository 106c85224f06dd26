// The home page in the tutorial: all buttons are locked while a talk explains the screen, and then the tutorial goes
// on.
#pragma once

#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"

class TutorialMyPageLayer : public MyPageLayer {
public:
	void onEnterTransitionDidFinish() override;

private:
	void lockButtons();
	/// The talk that belongs to the page and the step.
	int getMessageID() const;
	void playMessage();
	void onEndMessage();

	int step_ = 0;
};
