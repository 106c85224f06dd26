// The popup that gives action points back: all of them for gems, or some for an item. The header opens it.
#pragma once

#include "Classes/WithFooterScene/Common/Recovery/PointRecoveryLayer.h"

class APRecoveryLayer : public PointRecoveryLayer {
public:
	static Ref<APRecoveryLayer> create(Done done);

private:
	void choose(const ShopItem& item) override;
	void onBuy();
	void onRecovered();
};
