// A row of the conquest's rewards: what it is paid for, what it is, and a stamp once it has been paid.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class SokkoConquerRewardParts : public Widget {
public:
	/// The button of a card calls back with the card's id as its tag.
	void setParam(const Dictionary* entry, Callback<Widget*> onCard);
};
