/*
 * Fills the numbered slots of a panel from reward descriptions and reports taps on card buttons as
 * a notice. setPanel walks through the slots, fillSlot shows or hides each, and centerSlots then
 * moves the filled ones. A card's id travels as the button's tag, from fillSlot to
 * detail_button_push.
 */
#include "Classes/WithFooterScene/Common/Goods/RewardRow.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "engine/base/Notices.h"
#include "util/FileResource.h"
#include "util/comController.h"

void RewardRow::fillSlot(Widget* panel, int slot, const Dictionary* reward, Callback<Widget*> onCard)
{
	// Slot 2 has "txt_reward2", "txt_reward12", "btn_card2" and "img_icon2"; the amount's number
	// is the slot plus 10.
	const std::string name = format("txt_reward%d", slot), amount = format("txt_reward%d", slot + 10),
	                  button = format("btn_card%d", slot), icon = format("img_icon%d", slot);
	const int card = comController::getDictParamInt(reward, "card_id");
	// Visibility is set before the return for null, so that an empty slot is hidden and not merely
	// left unfilled.
	for (const std::string& widget : {name, amount, icon})
		UIWidgetUtil::setVisible(panel, widget, reward != nullptr);
	UIWidgetUtil::setVisible(panel, button, card > 0);
	if (!reward)
		return;

	UIWidgetUtil::setLabel(panel, name, comController::getDictParamString(reward, "name"));
	UIWidgetUtil::setLabel(panel, amount, comController::getDictParamString(reward, "num_countname"));
	UIWidgetUtil::setButtonSelector(panel, button, std::move(onCard), card);
	// For a card "gra_id" is its rarity and for an item its picture, so the card id decides which
	// icon is meant.
	if (const int picture = comController::getDictParamInt(reward, "gra_id"); picture > 0)
		UIWidgetUtil::setImage(
		    panel, icon, card > 0 ? FileResource::getRarityItemIcon(picture) : FileResource::getItemIcon(picture));
}

/// The slots lie one below the other; the first ones keep the middle when the last ones are empty.
static void centerSlots(Widget* panel, int filled, int slots)
{
	const Widget* const first = panel->getByName("img_icon1");
	const Widget* const last = panel->getByName(format("img_icon%d", slots));
	// Nothing moves when all slots are filled or none is. This also keeps a single slot from
	// reaching the division by slots - 1.
	if (!first || !last || filled < 1 || filled >= slots)
		return;
	// With icons at 200, 140 and 80 the step is -60. One reward moves by -60 * 2 / 2 to 140, the
	// middle; two move by -30 to 170 and 110.
	const float step = (last->getPositionY() - first->getPositionY()) / float(slots - 1);
	for (int slot = 1; slot <= filled; ++slot)
		for (const char* name : {"txt_reward", "txt_reward1", "btn_card", "img_icon"})
			ui::moveBy(panel->getByName(name + std::to_string(slot)), {0, step * float(slots - filled) / 2});
}

void RewardRow::setPanel(Widget* panel, const Dictionary* input, int slots)
{
	addChild(panel);
	const Array* const rewards = comController::getDictParamArray(input, "rewards");
	// Goes by the panel's slots and not by the rewards; those beyond the last slot aren't shown.
	for (int i = 0; i < slots; ++i)
		fillSlot(panel, i + 1, comController::getArrayParamDict(rewards, i), {this, &RewardRow::detail_button_push});
	// Must follow the filling, and run once for a panel, since it shifts the widgets from where
	// they stand.
	centerSlots(panel, rewards ? int(rewards->size()) : 0, slots);
}

void RewardRow::detail_button_push(Widget* button)
{
	LOG_INFO("cardid:%d", button->getTag());
	const Ref<Dictionary> card = Dictionary::create();
	// The tag is the card id that fillSlot gave to setButtonSelector.
	card->set("card_id", button->getTag());
	notices::post(notice_, card);
}
