// The page with the picture book. A visit reports the number of collected cards to the game service's leaderboard.
#pragma once

#include "Classes/WithFooterScene/Busyou/BusyouListPage.h"

class BusyouSelectPictureBookLayer : public BusyouListPage {
public:
	bool init() override;
	void onEnter() override;
};
