// The terms of use, to be read. Whether the player has agreed is kept by whoever opens them.
#pragma once

#include "Classes/WithFooterScene/Etc/TextFileLayer.h"

class UserAgreementLayer : public TextFileLayer {
public:
	static Ref<UserAgreementLayer> create() { return make<UserAgreementLayer>(); }
	bool init() override;
	void keyBackClicked() override;

protected:
	void onButton() override;
};
