/*
 * Prepares a draw cell from its tag and parameters, shows its price and opens the draw dialog on a
 * press. initDraw must run before the rest, since the numbered names and the price depend on draw_
 * and series_.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCellBase.h"

#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "util/comController.h"

#include <algorithm>

void BoxGachaDrawCellBase::initDraw(const std::string& layout, int series)
{
	// A tag outside the kinds falls to the nearest one, so the names stay within the three
	// numbers.
	draw_ = {BoxGachaDraw::Kind(std::clamp<int>(getTag(), elevenDraw, itemDraw)),
	         comController::getDictParamInt(getParam(), "item_index")};
	series_ = series;
	load(getNumbered(layout.c_str()));
	dialog_->onBackKey = {this, &BoxGachaDrawCellBase::setParentBackkeyEnable};
	UIWidgetUtil::setButtonSelector(this, getNumbered("btn_gacha_"), {this, &BoxGachaDrawCellBase::onDrawBoxGacha});
}

void BoxGachaDrawCellBase::showPrice()
{
	UIWidgetUtil::setLabel(this, getNumbered("txt_cost_"),
	                       GachaCellUtil::getTextUseItem(draw_.getPrice(), draw_.getItemID()));
	// Only ticket draws are greyed out when none is left; for the others the button stays as it
	// is.
	if (draw_.kind == itemDraw)
		UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(this, getNumbered("btn_gacha_")),
		                     BoxGachaStock::getLeftTimes(draw_.itemIndex) >= 1);
}

void BoxGachaDrawCellBase::onDrawBoxGacha()
{
	// When the check returns true, no dialog opens.
	if (!WithFooterScene::getInstance()->startCardLimitCheck())
		dialog_->drawBoxGachaDialog(draw_);
}
