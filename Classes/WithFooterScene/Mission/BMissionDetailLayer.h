// One group of missions ("achievement_index"): its banner, what it is about, and its goals.
#pragma once

#include "Classes/WithFooterScene/Mission/BMissionLayerBase.h"

class BMissionDetailLayer : public BMissionLayerBase {
private:
	void initLayer() override;
	void setCellOrder() override;
};
