/*
 * Fills one row of the member list, partly through RaidLogData and partly straight from the same
 * record. The panel has to be set before anything else, because the later calls all write into
 * panel_.
 */
#include "Classes/WithFooterScene/Castle/CastleMemberListParts.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "model/RaidLogData.h"
#include "util/FileResource.h"
#include "util/comController.h"

void CastleMemberListParts::setParam(Dictionary* record)
{
	const Ref<RaidLogData> member = RaidLogData::create(record);
	setPanel(loadPanel("member_pnl1", "img_member_pnl"));
	showPlayer("txt_name", member->name(), member->id());
	UIWidgetUtil::setLabel(panel_, "txt_level", format("Lv.%d", member->level()));
	UIWidgetUtil::setVisible(panel_, "img_relation_0", false);
	UIWidgetUtil::setVisible(panel_, "img_relation_1", false);
	UIWidgetUtil::setLabel(panel_, "txt_num1", comController::addComma(member->getInt("battle_count")) + "回");
	// The total is read as a 64-bit number, unlike the battle count, which is a plain int.
	UIWidgetUtil::setLabel(panel_, "txt_num2",
	                       comController::addComma(comController::getDictParamLongLongInt(record, "total_score")));
	UIWidgetUtil::settingBusyouInfoIcon(panel_, record);

	// Only the boon that counts in a siege shows its icon. For other types the picture stays
	// hidden and no file name is made for it.
	const bool hasBoon = member->getInt("extra_effect_type") == siegeBoon;
	UIWidgetUtil::setVisible(panel_, "img_icon_chiun", hasBoon);
	if (hasBoon)
		UIWidgetUtil::setImage(panel_, "img_icon_chiun",
		                       FileResource::getExtraEffectIcon(siegeBoon, member->getInt("new_flag") != 0, true,
		                                                        member->getInt("rarity"), member->rank(),
		                                                        member->getInt("extra_effect_value")));
}
