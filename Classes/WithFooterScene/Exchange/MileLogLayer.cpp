/*
 * Shows the log of the miles as a table with one row per entry. The entries are read once on
 * entry, and the panels come from MileTopLayer, so both pages show a line alike.
 */
#include "Classes/WithFooterScene/Exchange/MileLogLayer.h"

#include "Classes/WithFooterScene/Exchange/MileTopLayer.h"
#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/Records.h"

void MileLogLayer::onEnterTransitionDidFinish()
{
	static constexpr int groupTag = 1234;
	static constexpr Rect place{0, 98, 640, 802};

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	ui::take(ui::addLayout(*this, "11_16_1_mile_top/11_16_10_mile_log", 0, groupTag), "scroll_11_16_10");
	// Entries and sample come before the table, whose callbacks read them.
	lines_ = Records::at("mile_log_list");
	sample_ = MileTopLayer::createLogPanel();
	const Ref<TableView> table = TableView::create(this, place.getSize());
	table->setPosition(place.getOrigin());
	table->setTopDown(true);
	addChild(table);
	showHeader(HeaderPanel::mileLog, FooterPageID::mileTop);
}

Ref<TableCell> MileLogLayer::tableCellAtIndex(TableView* table, int index)
{
	const Size size = cellSizeForTable(table);
	const auto [cell, row] = ui::takeCell(*table, *sample_, {size.width / 2, size.height});
	// An entry without text or time hides its panel, but its row still takes 90 in height.
	row->setVisible(MileTopLayer::setLogPanel(row, lines_[std::size_t(index)]));
	return cell;
}
