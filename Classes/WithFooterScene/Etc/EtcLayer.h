// A page of the hub for developers: a way to the personal data, and one into the data pool.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class EtcLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;
	void onEnterTransitionDidFinish() override;
	void onExit() override;

private:
	void player_info_button_push();
	void onDatapoolCheck();
};
