/*
 * Reads one battle from the server's array by fixed places and writes it into the labels of a row.
 * The row's panel has to contain the names used here.
 */
#include "Classes/WithFooterScene/Kassen/ScheduleEntry.h"

#include "Classes/WithFooterScene/Common/KassenUtil.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"
#include "Classes/kamostudioUtil/UiText.h"
#include "net/QVDataPool.h"
#include "util/comController.h"

ScheduleEntry::ScheduleEntry(const Array* entry)
{
	// A null array leaves all defaults: both scores -1, not finished, no answer about the
	// vanguard.
	if (!entry)
		return;
	begin = int64Of(entry->get(0));
	end = int64Of(entry->get(1));
	rivalName = textOf(entry->get(2));
	// An empty place keeps the -1, so that "not known" stays distinct from a score of 0.
	if (entry->get(3))
		ownPoints = int64Of(entry->get(3));
	rivalPoints = int64Of(entry->get(4));
	battleID = textOf(entry->get(5));
	rivalID = textOf(entry->get(6));
	stage = intOf(entry->get(7));
	rivalRank = intOf(entry->get(8));
	isFinished = intOf(entry->get(9)) != 0;
	// Without a number the choice stays open; 0 means no, any other number yes.
	if (QVDataPool::hasNumber(entry->get(10)))
		isVanguard = intOf(entry->get(10)) != 0;
}

void ScheduleEntry::show(WidgetTree row) const
{
	UIWidgetUtil::setLabel(row, "txt_info1", format("第%d合戦", stage));
	ui::setLine(row, "txt_name", rivalName);
	UIWidgetUtil::setLabel(row, "txt_rank", KassenUtil::getSokksenRankStr(rivalRank) + "位");
}

void ScheduleEntry::showPoints(WidgetTree row, bool hasWon) const
{
	// Scores are printed as they are, so a caller must replace an unknown one first.
	UIWidgetUtil::setLabel(row, "txt_pts1", comController::addComma(ownPoints) + "P");
	UIWidgetUtil::setLabel(row, "txt_pts2", comController::addComma(rivalPoints) + "P");
	UIWidgetUtil::setVisible(row, "img_icon_win", hasWon);
	UIWidgetUtil::setVisible(row, "img_icon_lose", !hasWon);
}
