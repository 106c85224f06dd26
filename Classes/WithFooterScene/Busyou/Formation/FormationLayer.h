// The editor as the warlord menu opens it. The hub's header shows what the deck's boons add.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerBase.h"

class FormationLayer : public FormationLayerBase {
public:
	static Ref<FormationLayer> create() { return createEditor<FormationLayer>(SCENE::deckEditor); }

protected:
	void updateLayer() override;
};
