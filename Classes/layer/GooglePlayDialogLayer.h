// Opens the achievements or the leaderboard of the phone's game service.
#pragma once

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"

class GooglePlayDialogLayer : public Layer {
public:
	static Ref<GooglePlayDialogLayer> create() { return make<GooglePlayDialogLayer>(); }
	bool init() override;

private:
	void close() { removeFromParent(); }
	void showAchievements();
	void showLeaderboard();
};
