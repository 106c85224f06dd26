// The tutorial's three draws. The server has drawn the card before, so nothing is asked here.
#pragma once

#include "Classes/WithFooterScene/Gatya/Draw/GachaResultLayer.h"

/// A picture of one offer, with the only button that answers.
class TutorialGachaTopLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void onDraw();
};

/// The result, locked, with a word from the guide.
class TutorialGachaResultLayer : public GachaResultLayer {
public:
	void onEnterTransitionDidFinish() override;

private:
	void playTutorialMessage();
	void onEndCallback();
};
