// The show of an evolution: base and material become one, and a new card comes out of the light.
#pragma once

#include "Classes/WithFooterScene/Busyou/Gousei/MixLevelUpLayer.h"

class MixSinkaLayer : public MixLevelUpLayer {
public:
	/// Owned-card records as they were before.
	static Ref<MixSinkaLayer> create(Dictionary* base, Dictionary* material)
	{
		return make<MixSinkaLayer>(base, material);
	}
	using LayoutGroup::init;
	bool init(Dictionary* base, Dictionary* material);

private:
	bool playFusionStep(int step) override;
	const char* getHeaderMovement() const override { return "anim11_3"; }

	Ref<Armature> newMark_;
};
