// The show of an inheritance: a scroll passes from the material to the base.
#pragma once

#include "Classes/WithFooterScene/Busyou/Gousei/MixLayerBase.h"

class MixHidenLayer : public MixLayerBase {
public:
	/// Owned-card records as they were before.
	static Ref<MixHidenLayer> create(Dictionary* base, Dictionary* material)
	{
		return make<MixHidenLayer>(base, material);
	}
	using LayoutGroup::init;
	bool init(Dictionary* base, Dictionary* material);

private:
	void onStepEnd() override;
	void skipLevelUp() override;
	Lines makeFirstPage() override;
};
