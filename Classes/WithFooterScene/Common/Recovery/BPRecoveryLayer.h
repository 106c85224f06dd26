// The popup that gives battle points back, for gems by the shop's offers or for an item. The header opens it.
#pragma once

#include "Classes/WithFooterScene/Common/Recovery/PointRecoveryLayer.h"

class BPRecoveryLayer : public PointRecoveryLayer {
public:
	static Ref<BPRecoveryLayer> create(Done done);

	void updateLayer() override;

private:
	void choose(const ShopItem& item) override;
	void onConfirmed();
	void onRecovered();

	ShopItem chosen_;
};
