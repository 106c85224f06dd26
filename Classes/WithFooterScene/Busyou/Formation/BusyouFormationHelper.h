// The scene between the choice of a helper and the battle. It holds the editor that suits the league.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerHelper.h"
#include "engine/scene/Scene.h"

class BusyouFormationHelper : public Layer {
public:
	static Ref<Scene> scene();
	bool init() override;

protected:
	virtual Ref<FormationLayerHelper> createInstanceFormationLayerHelper();
};
