// The base of the rows of reward pages: a panel with numbered slots, each with name, amount, icon and a card's button.
// A tap on that button is posted as a notice with {"card_id"}; pages answer it with ContestPage::detail_button_push.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class RewardRow : public Widget {
public:
	/// Fills slot 1, 2 or 3 of any panel from a reward's description (Goods::describe), or hides it for null.
	static void fillSlot(Widget* panel, int slot, const Dictionary* reward, Callback<Widget*> onCard);

protected:
	explicit RewardRow(const char* notice) : notice_(notice) {}
	/// Takes the panel in and fills so many slots from the input's "rewards". Fewer rewards stand in the middle.
	void setPanel(Widget* panel, const Dictionary* input, int slots);

private:
	void detail_button_push(Widget* button);

	const char* const notice_;
};
