/*
 * Builds the result page from the server's answer to a draw. The framework's call to setCellOrder
 * lays the cells from top to bottom: heading, bonus, drawn cards, the same draw once more, then
 * what is left and the reset. Cards and bonus come from the draw's result, the repeated draw from
 * "box_gacha_retry_gacha" in the data pool.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaResult.h"

#include "Classes/WithFooterScene/Common/ReviewPrompt.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxDisplayCells.h"
#include "Classes/WithFooterScene/Gatya/Cell/BoxGachaDrawCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellBase.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/WithFooterScene/Gatya/Cell/TitleDescCell.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "engine/ui/Widget.h"
#include "model/CardData.h"
#include "model/Records.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

void BoxGachaResult::setCellOrder()
{
	addCell(GachaCellUtil::titleDesc, TitleDescCell::ofResult);
	if (!Records::of(GachaCellUtil::getBoxGachaPresents()).empty())
		addCell(GachaCellUtil::resultBonus);
	// One loaded panel serves as the pattern; each card gets its own clone of it.
	addCards();
	addDrawAgain();
	addCell(GachaCellUtil::titleDesc, TitleDescCell::remainingOnly);
	addCell(GachaCellUtil::reset);
	addCell(GachaCellUtil::reportList);
}

void BoxGachaResult::addCards()
{
	const Ref<Widget> panel = ui::loadPart(GachaCellBase::getLayout("result_busho1"), "img_size");
	int index = 0;
	// A record whose card has no master data is passed over. The index moves on only for cards
	// that are shown, so their tags stay 0, 1, 2 without gaps.
	for (const Ref<Dictionary>& drawn :
	     Records::of(comController::getDictParamArray(GachaCellUtil::getBoxGachaResult(), "nosort_cards")))
		if (const CardData card(intOf(drawn->get("id"))); card.getPcCard())
			as<GachaResultCardCell>(addCell(GachaCellUtil::resultCard, index++))
			    ->addLayer(panel->clone(), card, intOf(drawn->get("new_flag")) != 0);
}

void BoxGachaResult::addDrawAgain()
{
	// By the server's "type", from 1 on.
	static constexpr int kinds[] = {BoxGachaDrawCellBase::singleDraw, BoxGachaDrawCellBase::elevenDraw,
	                                BoxGachaDrawCellBase::itemDraw};

	const QVDataPool& pool = dataPool();
	const int type = pool.getInt("box_gacha_retry_gacha.type");
	// Type 1 leads to kinds[0], the single draw, and type 3 to the ticket draw. Any other number,
	// such as 0 or 4, leaves the page without this panel.
	if (type < 1 || type > int(std::size(kinds)))
		return;
	const int kind = kinds[type - 1];
	addCell(GachaCellUtil::drawPanel, kind,
	        kind == BoxGachaDrawCellBase::itemDraw
	            ? GachaCellUtil::forItemDraw(pool.getInt("box_gacha_retry_gacha.index"))
	            : nullptr);
}

void BoxGachaResult::onEnterTransitionDidFinish()
{
	BoxGachaBase::onEnterTransitionDidFinish();
	if (ReviewPrompt::isOpenReviewDialog())
		ReviewPrompt::openStoreInductionPopUp();
}
