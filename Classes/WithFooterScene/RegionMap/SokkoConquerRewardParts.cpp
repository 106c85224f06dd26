/*
 * Builds one reward row from a record: it loads the panel, sets title and stamp, then shows the
 * first reward or hides the reward's labels and button.
 */
#include "Classes/WithFooterScene/RegionMap/SokkoConquerRewardParts.h"

#include "Classes/WithFooterScene/Common/Goods/Goods.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/Records.h"
#include "util/comController.h"

void SokkoConquerRewardParts::setParam(const Dictionary* entry, Callback<Widget*> onCard)
{
	// Comes first, because the lookups below search the children of this widget.
	addChild(ui::loadPanel("5_6_1_3_conquer_reward/reward_pnl1", "reward_pnl1"));
	UIWidgetUtil::setLabel(this, "txt_num11", Records::getText(entry, "title"));
	UIWidgetUtil::setVisible(this, "img_item_sumi",
	                         comController::getDictParamArray(entry, "item") &&
	                             comController::getDictParamInt(entry, "is_obtained") != 0);

	const std::vector<Goods> rewards = Goods::listOf(entry);
	// Further rewards of the entry are not shown. An id of 0 stands for none and ends the method
	// early.
	const Goods reward = rewards.empty() ? Goods(0, 0, 0) : rewards[0];
	const bool isThere = reward.id != 0;
	UIWidgetUtil::setVisible(this, "txt_num12", isThere);
	UIWidgetUtil::setVisible(this, "txt_num13", isThere);
	UIWidgetUtil::setVisible(this, "btn_card", isThere && reward.isCard());
	if (!isThere)
		return;
	UIWidgetUtil::setLabel(this, "txt_num12", reward.getName(Goods::presentName));
	UIWidgetUtil::setLabel(this, "txt_num13", reward.getAmount());
	UIWidgetUtil::setImage(this, "img_item_dummy", reward.getItemIcon());
	// Set for a reward of any kind, but the button is visible only for a card.
	UIWidgetUtil::setButtonSelector(this, "btn_card", std::move(onCard), reward.id);
}
