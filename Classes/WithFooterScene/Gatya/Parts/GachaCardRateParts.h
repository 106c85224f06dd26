// One card in the list of what a draw can give, with its rate or with how many of it the box still holds.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class GachaCardRateParts : public Widget {
public:
	/// Takes the row as its child, and fills it from the card's master record.
	void setParam(Widget* row, Dictionary* card);

	/// The column of the rate.
	void setVisibleAdvent(bool visible);
	void setGachaRate(std::string_view rate);
	void setRemaining(int count);

private:
	void onDetail();

	int cardID_ = 0;
};
