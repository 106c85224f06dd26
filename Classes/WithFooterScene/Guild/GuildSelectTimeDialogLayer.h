// Picks one of the five times of day at which the guild war is fought.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "util/Game.h"

class GuildSelectTimeDialogLayer : public Layer {
public:
	/// The listener gets the slot, 0 to 4; nothing when the picker is only closed.
	static Ref<GuildSelectTimeDialogLayer> create(Callback<int> listener);
	bool init(Callback<int> listener);
	/// That slot can't be picked; one of the morning takes the other with it.
	void setSelectedTime(int slot);
	void show();

private:
	void onTime(Widget* button);
	void onClose();

	Ref<LayoutGroup> group_;
	Callback<int> listener_;
};
