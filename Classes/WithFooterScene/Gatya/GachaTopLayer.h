// The card-draw menu. So far only the question that comes before a draw, which the special pages ask too.
#pragma once

#include "Classes/layer/DialogLayer.h"

class GachaTopLayer {
public:
	/// Says what the draw costs and how much of that the player has. `gacha` is an entry of "pc.gacha_list"; a `blank`
	/// ends the message.
	static Ref<DialogLayer> createConfirmDialogLayer(Dictionary* gacha, DialogLayer::Answer onYes,
	                                                 DialogLayer::Answer onNo, bool blank = false);
};
