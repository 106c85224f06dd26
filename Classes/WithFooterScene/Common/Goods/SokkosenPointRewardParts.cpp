/*
 * Fills one reward row: the base class gets the panel and the same dictionary first, and then the
 * labels and the stamp are written over it.
 */
#include "Classes/WithFooterScene/Common/Goods/SokkosenPointRewardParts.h"

#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/comController.h"

void SokkosenPointRewardParts::setParam(Widget* panel, const Dictionary* input)
{
	static constexpr const char* spans[] = {"1日報酬", "3日報酬", "9日報酬", "合計報酬"};
	setPanel(panel, input, 1);
	// The check keeps the index inside `spans`, whose order must follow Span: 0 gives "1日報酬", 3
	// "合計報酬".
	if (const int span = comController::getDictParamInt(input, "p_type"); span >= day && span <= total)
		UIWidgetUtil::setLabel(panel, "txt_type1", spans[span]);
	UIWidgetUtil::setLabel(panel, "txt_type2",
	                       comController::addComma(comController::getDictParamInt(input, "condition")) +
	                           comController::getDictParamString(input, "rewardunit_str").value_or("勝"));
	UIWidgetUtil::setVisible(panel, "img_sumi", comController::getDictParamInt(input, "is_obtained") != 0);
}
