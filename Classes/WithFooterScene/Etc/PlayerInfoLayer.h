// The personal data: a page with one button, which opens the tree of command skills.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class PlayerInfoLayer : public FooterSceneMainLayerBase {
public:
	bool init() override;
	void onEnterTransitionDidFinish() override;

private:
	void onPushSaihai();
};
