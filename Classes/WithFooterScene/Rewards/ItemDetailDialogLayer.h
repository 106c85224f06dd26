// What an item is for, how many the player has, and until when.
#pragma once

#include "engine/scene/Layer.h"
#include "util/Game.h"

class ItemDetailDialogLayer : public Layer {
public:
	static Ref<ItemDetailDialogLayer> create(int itemID, std::string_view timeLimit)
	{
		return make<ItemDetailDialogLayer>(itemID, timeLimit);
	}
	/// False without its layout.
	bool init(int itemID, std::string_view timeLimit);

	/// Puts it into the running scene.
	void show();

private:
	void onClose();
};
