/*
 * Stacks the cells of the chosen box from top to bottom: title, one panel for each way to draw,
 * contents and reports. The card limit check starts only once the page has finished entering.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaChoicePack.h"

#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/Gatya/Cell/TitleDescCell.h"
#include "Classes/WithFooterScene/WithFooterScene.h"

void BoxGachaChoicePack::setCellOrder()
{
	addCell(GachaCellUtil::titleDesc, TitleDescCell::ofBox);
	// The kind of draw travels as the cell's tag, and its parameters as the cell's dictionary.
	BoxGachaDrawCellBase::forEachDraw(
	    [this](int kind, Dictionary* param) { addCell(GachaCellUtil::drawPanel, kind, param); });
	addCell(GachaCellUtil::contents);
	addCell(GachaCellUtil::reportList);
}

void BoxGachaChoicePack::onEnterTransitionDidFinish()
{
	BoxGachaBase::onEnterTransitionDidFinish();
	getWithFooterScene()->startCardLimitCheck();
}
