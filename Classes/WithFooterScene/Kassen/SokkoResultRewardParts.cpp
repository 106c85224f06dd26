/*
 * Builds a reward row in one pass: create() loads the layout and setParam() writes the reward's
 * name, title, amount and picture into it.
 */
#include "Classes/WithFooterScene/Kassen/SokkoResultRewardParts.h"

#include "Classes/kamostudioUtil/KiraIcon.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "util/FileResource.h"

Ref<SokkoResultRewardParts> SokkoResultRewardParts::create(const Goods& reward, std::string_view title)
{
	const Ref<SokkoResultRewardParts> row = make<SokkoResultRewardParts>();
	row->setParam(ui::loadPanel("8_1_1_sokko_before/reward_pnl1", "img_reward"), reward, title);
	return row;
}

void SokkoResultRewardParts::setParam(Widget* panel, const Goods& reward, std::string_view title)
{
	// The panel goes in first and the row becomes its parent; the steps below still work on the
	// panel itself.
	addChild(panel);
	UIWidgetUtil::setLabel(panel, "txt_reward1", reward.getName(Goods::presentName));
	UIWidgetUtil::setLabel(panel, "txt_reward2", title);
	UIWidgetUtil::setLabelWithComma(panel, "txt_reward4", reward.number, true);
	// Here the server numbers an item's picture by its kind.
	UIWidgetUtil::setImage(panel, "img_reward_thumb",
	                       reward.isCard() ? reward.getPicture() : FileResource::getItemIcon(reward.type));
	// The shine value is passed on for items as well as for cards; nothing here filters by kind.
	KiraIcon::addKiraIcon(reward.getKira(), KiraIcon::forFaces, panel, "img_card_thumb");
}
