/*
 * Hands panel and record to the base class, with two reward slots, then sets the points and shows
 * the stamp if "is_sumi" isn't 0.
 */
#include "Classes/WithFooterScene/Castle/PointRewardParts.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/comController.h"

void PointRewardParts::setParam(Widget* panel, const Dictionary* input)
{
	static constexpr int slots = 2;
	setPanel(panel, input, slots);
	UIWidgetUtil::setLabel(panel, "txt_kp",
	                       comController::addComma(comController::getDictParamLongLongInt(input, "condition")) + " Ｐ");
	UIWidgetUtil::setVisible(panel, "img_sumi", comController::getDictParamInt(input, "is_sumi") != 0);
}
