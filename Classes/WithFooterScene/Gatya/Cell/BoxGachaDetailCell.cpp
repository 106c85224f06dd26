/*
 * Stacks the box's picture, its LE cards, its SSR cards, a button for each way to draw, and the
 * reset in one frame.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDetailCell.h"

#include "Classes/WithFooterScene/Gatya/Cell/BoxDisplayCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"

void BoxGachaDetailCell::setCellOrder()
{
	using enum GachaCellUtil::GachaCellType;

	if (!GachaCellUtil::getText("sp_img").empty())
		addCell(appeal, BusyouAppealCell::ofBox);
	const auto addCards = [this](int title, GachaCellUtil::GachaCellType type, int rows) {
		// A group without cards gets no heading either.
		if (rows > 0)
			addCell(contentsTitle, title);
		for (int row = 0; row < rows; ++row)
			addCell(type, row);
	};
	addCards(0, leCard, GachaCellUtil::getLength("le"));
	// Rounds up to whole rows of four: 5 cards make (5 + 3) / 4 = 2 rows, 4 make one.
	addCards(1, ssrCards, (GachaCellUtil::getLength("ssr") + BusyouSSRCell::columns - 1) / BusyouSSRCell::columns);
	BoxGachaDrawCellBase::forEachDraw([this](int kind, Dictionary* param) { addCell(drawButton, kind, param); });
	addCell(reset);
}
