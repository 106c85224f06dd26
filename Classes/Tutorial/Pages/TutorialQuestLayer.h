// The quest page on which only the first row can be pressed. The server has prepared the battle and the helpers.
#pragma once

#include "Classes/Tutorial/Guide/TutorialArrowLayer.h"
#include "Classes/WithFooterScene/Quest/QuestLayer.h"

class TutorialQuestLayer : public QuestLayer {
public:
	void onEnter() override;

protected:
	void actionCircleInOneFrame() override;
	void onButtonCircleButton(Widget* button) override;
	void nextScene() override;

private:
	const Ref<TutorialArrowLayer> finger_ = TutorialArrowLayer::create();
};
