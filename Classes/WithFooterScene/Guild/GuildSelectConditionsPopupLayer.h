// Asks whether a guild has to meet both of the player's wishes, or one of them.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

class GuildSelectConditionsPopupLayer : public Layer {
public:
	enum Condition { one = 0, both = 1 };

	static Ref<GuildSelectConditionsPopupLayer> create(Callback<int> listener);
	bool init(Callback<int> listener);
	void show();

private:
	void onCondition(Node* button);

	Callback<int> listener_;
};
