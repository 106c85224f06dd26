// The way to another device, second page: the player chooses the password that he will enter there with his code.
#pragma once

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "engine/ui/EditBox.h"

class DataTransferPasswordLayer : public FooterSceneMainLayerBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void onSetPasswordButton();
	void setPasswardHttpSuccess();
	void onConfirmCode() { setFooterPage(FooterPageID::transferCode); }

	Weak<EditBox> password_;
};
