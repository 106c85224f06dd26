// The way to another device, first page: what it is good for, and a button that asks the server for the player's code.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class DataTransferTopLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void onPassSetPageButton();
	void onHttpSuccess();
};
