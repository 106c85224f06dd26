#include "Classes/WithFooterScene/Common/Goods/RewardRow.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "engine/base/Notices.h"
#include "util/FileResource.h"
#include "util/comController.h"

void RewardRow::fillSlot(Widget* panel, int slot, const Dictionary* reward, Callback<Widget*> onCard)
{
	const std::string name = format("txt_reward%d", slot), amount = format("txt_reward%d", slot + 10),
	                  button = format("btn_card%d", slot), icon = format("img_icon%d", slot);
	const int card = comController::getDictParamInt(reward, "card_id");
	for (const std::string& widget : {name, amount, icon})
		UIWidgetUtil::setVisible(panel, widget, reward != nullptr);
	UIWidgetUtil::setVisible(panel, button, card > 0);
	if (!reward)
		return;

	UIWidgetUtil::setLabel(panel, name, comController::getDictParamString(reward, "name"));
	UIWidgetUtil::setLabel(panel, amount, comController::getDictParamString(reward, "num_countname"));
	UIWidgetUtil::setButtonSelector(panel, button, std::move(onCard), card);
	if (const int picture = comController::getDictParamInt(reward, "gra_id"); picture > 0)
		UIWidgetUtil::setImage(
		    panel, icon, card > 0 ? FileResource::getRarityItemIcon(picture) : FileResource::getItemIcon(picture));
}

void RewardRow::setPanel(Widget* panel, const Dictionary* input, int slots)
{
	addChild(panel);
	const Array* const rewards = comController::getDictParamArray(input, "rewards");
	for (int i = 0; i < slots; ++i)
		fillSlot(panel, i + 1, comController::getArrayParamDict(rewards, i), {this, &RewardRow::detail_button_push});
}

void RewardRow::detail_button_push(Widget* button)
{
	LOG_INFO("cardid:%d", button->getTag());
	const Ref<Dictionary> card = Dictionary::create();
	card->set("card_id", button->getTag());
	notices::post(notice_, card);
}
