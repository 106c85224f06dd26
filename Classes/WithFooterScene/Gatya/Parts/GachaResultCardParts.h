// One drawn card in a result: its face, strength and skills. Face and name ask the page for the card's details.
#pragma once

#include "engine/ui/Widget.h"
#include "util/Game.h"

class CardData;

class GachaResultCardParts : public Widget {
public:
	/// Takes the row as its child, and fills it.
	void setParam(Widget* row, const CardData& card, bool isNew);

private:
	static void showActiveSkill(const Widget* row, const CardData& card);
	static void showPassiveSkill(const Widget* row, const CardData& card, int slot);
	void detail_button_push();

	int cardID_ = 0;
};
