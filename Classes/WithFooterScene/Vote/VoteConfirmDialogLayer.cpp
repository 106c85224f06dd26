/*
 * Lets the player choose a number of tickets and sends it as a vote. init fixes the upper limit
 * from the tickets owned, the arrows change count_ between 0 and that limit, and showCount keeps
 * label and vote button in step with it. After a successful vote onVoted runs first, then a
 * message whose OK button closes this dialog.
 */
#include "Classes/WithFooterScene/Vote/VoteConfirmDialogLayer.h"

#include "Classes/WithFooterScene/Vote/VoteTopPageLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "model/CardDataZukan.h"
#include "net/QVAPIHelper.h"
#include "util/comController.h"

bool VoteConfirmDialogLayer::init(int cardID)
{
	static constexpr int popupTag = 9999114;
	if (!Layer::init())
		return false;
	cardID_ = cardID;
	// A negative ticket count is treated as 0, which switches off both arrows and leaves the vote
	// button disabled.
	most_ = std::max(VoteTopPageLayer::getCurrentTicketCount(), 0);
	group_ = ui::addPopup(*this, "13_13_3_vote_dialog", popupTag);
	UIWidgetUtil::setButtonSelector(group_, "btn_left", {this, &Self::pushArrow}, -1);
	UIWidgetUtil::setButtonSelector(group_, "btn_right", {this, &Self::pushArrow}, 1);
	UIWidgetUtil::setButtonSelector(group_, "btn_back", {this, &Self::pushBack});
	UIWidgetUtil::setButtonSelector(group_, "btn_vote", {this, &Self::pushVote});
	UIWidgetUtil::setLabel(group_, "txt_own", comController::addComma(most_) + "枚");
	for (const char* arrow : {"btn_left", "btn_right"})
		UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, arrow), most_ > 0);
	showCount();
	return true;
}

void VoteConfirmDialogLayer::show()
{
	ui::addToScene(this);
}

void VoteConfirmDialogLayer::showCount()
{
	UIWidgetUtil::setAtlasLabel(group_, "dgtxt_tickets", std::to_string(count_));
	// The count starts at 0, so a vote can't be sent before an arrow has been pressed.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(group_, "btn_vote"), count_ > 0);
}

void VoteConfirmDialogLayer::pushArrow(Widget* button)
{
	ui::playTap();
	// With 3 tickets the right arrow goes 0, 1, 2, 3, 0, and the left one goes from 0 to 3.
	if (button->getTag() > 0)
		count_ = count_ == most_ ? 0 : count_ + 1;
	else
		count_ = count_ == 0 ? most_ : count_ - 1;
	showCount();
}

void VoteConfirmDialogLayer::pushBack()
{
	ui::playTap();
	close();
}

void VoteConfirmDialogLayer::pushVote()
{
	ui::playTap();
	QVAPIHelper::callElectionVote(VoteTopPageLayer::getCurrentElectionID(), cardID_, count_, {this, &Self::onSuccess},
	                              {}, 0);
}

void VoteConfirmDialogLayer::onSuccess()
{
	onVoted();
	DialogLayer::createOKMiddle("投票完了", CardDataZukan(cardID_).getName() + "に\n投票しました！",
	                            {this, &Self::close})
	    ->show();
}
