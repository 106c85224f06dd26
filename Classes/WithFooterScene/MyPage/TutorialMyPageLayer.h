// The home page in the tutorial: all buttons are locked while a talk explains the screen, and then the tutorial goes on.
#pragma once

#include "Classes/WithFooterScene/MyPage/MyPageLayer.h"

class TutorialMyPageLayer : public MyPageLayer {
public:
	void onEnterTransitionDidFinish() override;

private:
	/// One talk, and what follows it.
	struct Message;
	const Message& getMessage() const;

	void lockButtons();
	void playMessage();
	void onEndMessage();

	int step_ = 0;
};
