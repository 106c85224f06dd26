#include "Classes/WithFooterScene/RegionMap/SokkoConquerRewardParts.h"

#include "Classes/WithFooterScene/Common/Panels.h"
#include "Classes/WithFooterScene/Common/Reward.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/comController.h"

void SokkoConquerRewardParts::setParam(const Dictionary* entry, Callback<Widget*> onCard)
{
	addChild(panels::load("5_6_1_3_conquer_reward/reward_pnl1", "reward_pnl1"));
	UIWidgetUtil::setLabel(this, "txt_num11", comController::getDictParamString(entry, "title").value_or(""));
	UIWidgetUtil::setVisible(this, "img_item_sumi",
	                         comController::getDictParamArray(entry, "item") &&
	                             comController::getDictParamInt(entry, "is_obtained") != 0);

	const std::vector<Reward> rewards = Reward::listOf(entry);
	const Reward reward = rewards.empty() ? Reward{} : rewards[0];
	const bool isThere = reward.id != 0;
	UIWidgetUtil::setVisible(this, "txt_num12", isThere);
	UIWidgetUtil::setVisible(this, "txt_num13", isThere);
	UIWidgetUtil::setVisible(this, "btn_card", isThere && reward.isCard());
	if (!isThere)
		return;
	UIWidgetUtil::setLabel(this, "txt_num12", reward.getName());
	UIWidgetUtil::setLabel(this, "txt_num13", reward.getAmountText());
	UIWidgetUtil::setImage(this, "img_item_dummy", reward.getIcon());
	UIWidgetUtil::setButtonSelector(this, "btn_card", std::move(onCard), reward.id);
}
