#include "Classes/WithFooterScene/Kassen/SokkoResultRewardParts.h"

#include "Classes/WithFooterScene/Common/Panels.h"
#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/FileResource.h"

Ref<SokkoResultRewardParts> SokkoResultRewardParts::create(const Reward& reward, std::string_view title)
{
	const Ref<SokkoResultRewardParts> row = make<SokkoResultRewardParts>();
	row->setParam(panels::load("8_1_1_sokko_before/reward_pnl1", "img_reward"), reward, title);
	return row;
}

void SokkoResultRewardParts::setParam(Widget* panel, const Reward& reward, std::string_view title)
{
	static constexpr int sparkle = 4;
	addChild(panel);
	UIWidgetUtil::setLabel(panel, "txt_reward1", reward.getName());
	UIWidgetUtil::setLabel(panel, "txt_reward2", title);
	UIWidgetUtil::setLabelWithComma(panel, "txt_reward4", reward.amount, true);
	// Here the server numbers an item's picture by its kind.
	UIWidgetUtil::setImage(panel, "img_reward_thumb",
	                       reward.isCard() ? reward.getFace() : FileResource::getItemIcon(reward.kind));
	KiraIcon::addKiraIcon(reward.getKira(), sparkle, panel, "img_card_thumb");
}
