// The way to another device, third page: code and password to write down, and a mail that holds them.
#pragma once

#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"

class DataTransferInheritCodeLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void onSendMail();
};
