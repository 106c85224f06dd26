// A card's details, which the player only watches: the page scrolls to the skills, and the guide explains them. Then
// it calls back as if he had pressed "back".
#pragma once

#include "Classes/WithFooterScene/Common/Cards/BusyouInfoLayer.h"

class TutorialMessage;

class TutorialBusyouInfoLayer : public BusyouInfoLayer {
public:
	static Ref<TutorialBusyouInfoLayer> create_back(int cardIndex, Answer back);

	void onEnter() override;
	void fadeinend() override;
	void keyBackClicked() override {}

private:
	void initMarker();
	void startMessage();
	void endMessage(TutorialMessage* window);
};
