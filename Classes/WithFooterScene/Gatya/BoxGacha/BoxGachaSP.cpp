/*
 * Lists the boxes to choose from between a heading with a picture and the report list, and starts
 * the card limit check once the page has come in.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaSP.h"

#include "Classes/WithFooterScene/Gatya/Cell/BoxDisplayCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/Gatya/Cell/TitleDescCell.h"
#include "Classes/WithFooterScene/WithFooterScene.h"

void BoxGachaSP::setCellOrder()
{
	addCell(GachaCellUtil::titleDesc, TitleDescCell::ofChoice);
	addCell(GachaCellUtil::appeal, BusyouAppealCell::ofChoice);
	// The list has no length here: the first index without an entry ends it. The index goes along
	// to tell the cells apart.
	for (int i = 0; GachaCellUtil::getBoxGachaSelectInfoList(i); ++i)
		addCell(GachaCellUtil::boxChoice, i);
	addCell(GachaCellUtil::reportList);
}

void BoxGachaSP::onEnterTransitionDidFinish()
{
	BoxGachaBase::onEnterTransitionDidFinish();
	getWithFooterScene()->startCardLimitCheck();
}
