// The choice among the boxes. Once one is chosen, the hub shows BoxGachaChoicePack in its place.
#pragma once

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaBase.h"

class BoxGachaSP : public BoxGachaBase {
public:
	void onEnterTransitionDidFinish() override;

private:
	void setCellOrder() override;
};
