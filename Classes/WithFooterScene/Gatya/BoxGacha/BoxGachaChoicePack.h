// The chosen box: the ways to draw from it, and what it still holds.
#pragma once

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaBase.h"

class BoxGachaChoicePack : public BoxGachaBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void setCellOrder() override;
};
