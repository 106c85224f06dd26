// The show of a strengthening: the materials circle the base and melt into it.
#pragma once

#include "Classes/WithFooterScene/Busyou/Gousei/MixLevelUpLayer.h"

class MixKyokaLayer : public MixLevelUpLayer {
public:
	/// Owned-card records as they were before.
	static Ref<MixKyokaLayer> create(Dictionary* base, const Array* materials)
	{
		return make<MixKyokaLayer>(base, materials);
	}
	using LayoutGroup::init;
	bool init(Dictionary* base, const Array* materials);

private:
	bool playFusionStep(int step) override;
	const char* getHeaderMovement() const override { return countUp_.isLevelUp() ? "anim11_2" : "anim11_1"; }

	int materialCount_ = 0;
};
