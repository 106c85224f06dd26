/*
 * Shows the presents already taken, in the rows of the base class, with the buttons for taking
 * them out of use. The records are read once on entering, before the table that is counted and
 * filled from them.
 */
#include "Classes/WithFooterScene/Rewards/RewardLogLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "model/PresentLogData.h"
#include "model/Records.h"

void RewardLogLayer::onEnterTransitionDidFinish()
{
	RewardLayerBase::onEnterTransitionDidFinish();
	initLayout("btn_receive_log", "btn_reward_list", FooterPageID::presentBox);
	ui::take(group_, "btn_receive_all");
	presents_ = Records::at("present.present_log_list");
	UIWidgetUtil::setVisible(group_, "txt_receive_info", presents_.empty());
	initTable();
	showHeader(HeaderPanel::presentLog, FooterPageID::presentBox);
}

Ref<TableCell> RewardLogLayer::tableCellAtIndex(TableView* table, int index)
{
	const Ref<PresentLogData> present = PresentLogData::create(convListPartsElementData(presents_[std::size_t(index)]));
	const auto [cell, row] = createRow(*table, *present, toInt64(present->receiveTime()));
	UIWidgetUtil::disable(UIWidgetUtil::getButtonWidget(row, "btn_receive"));
	// The mark of a finished present goes with message code 0; other entries show their reason in
	// "txt_reward4" instead.
	UIWidgetUtil::setVisible(row, "img_finished", present->messageCode() == 0);
	return cell;
}
