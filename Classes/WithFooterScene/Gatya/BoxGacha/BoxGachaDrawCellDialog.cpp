/*
 * Takes a draw from the button through a question to the request, and from the answer to the show
 * or a message. The choice is kept in draw_ and itemDraws_, because the callbacks in between do
 * not carry it. Stones need a yes or no and tickets a number, but both ways meet in drawBoxGacha.
 * The back key goes off before the question, and No, success and error each switch it on again.
 */
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaDrawCellDialog.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"
#include "Classes/WithFooterScene/Gatya/GachaDrawFlow.h"
#include "Classes/WithFooterScene/Gatya/GachaShow.h"
#include "Classes/WithFooterScene/Gatya/Popups/GachaUseItemSelectNumLayerForBoxGacha.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/RefusedRequest.h"
#include "model/ItemData.h"
#include "model/MyUserData.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"

using Self = BoxGachaDrawCellDialog;

void BoxGachaDrawCellDialog::drawBoxGachaDialog(BoxGachaDraw draw)
{
	// An empty box is handled before the back key goes off, since the reset dialog does not come
	// back through the callbacks that would switch it on.
	if (BoxGachaStock::getLeftGachaBox() < 1)
		return reset_->emptyDialog();
	setParentBackkeyEnable(false);
	draw_ = draw;
	// Clears the number left from an earlier draw with tickets; a draw with stones has to send 0
	// here.
	itemDraws_ = 0;
	GachaShow::readAhead();
	if (draw_.kind == BoxGachaDraw::itemDraw)
		askForTickets();
	else
		askForStones();
}

void BoxGachaDrawCellDialog::askForStones()
{
	const std::string unit = " " + ItemData::createHaveItemData(draw_.getItemID())->count_name();
	DialogLayer::createYesNo(draw_.getName() + " を回します",
	                         "所持数  " + GachaCellUtil::getTextUseItem(MyUserData::getMyData()->money(), unit) +
	                             "\n消費数  " + GachaCellUtil::getTextUseItem(draw_.getPrice(), unit) + "\n",
	                         {this, &Self::drawBoxGacha}, {this, &Self::drawBoxGachaNo})
	    ->show();
}

void BoxGachaDrawCellDialog::askForTickets()
{
	// The index picks the kind of ticket. For index 1 the number held is read from "item_num[1]",
	// and the price from "item_use_num[1]" by way of getPath.
	const int index = draw_.itemIndex;
	const Ref<ItemData> ticket = ItemData::createHaveItemData(draw_.getItemID());
	const GachaUseItemSelectNumLayerForBoxGacha::Tickets tickets{GachaCellUtil::getInt(format("item_num[%d]", index)),
	                                                             draw_.getPrice(),
	                                                             BoxGachaStock::getLeftTimes(index),
	                                                             draw_.getName() + "を回します",
	                                                             ticket->name(),
	                                                             ticket->count_name()};
	GachaUseItemSelectNumLayerForBoxGacha::create(tickets, {this, &Self::drawBoxGachaItemSelectOK},
	                                              {this, &Self::drawBoxGachaNo})
	    ->show();
}

void BoxGachaDrawCellDialog::drawBoxGachaItemSelectOK(Node* choice)
{
	// The popup hands over the chosen number of draws as the tag of its node.
	itemDraws_ = choice->getTag();
	drawBoxGacha();
}

void BoxGachaDrawCellDialog::drawBoxGacha()
{
	// Indexed by BoxGachaDraw::Kind, so the order has to match that enum. Eleven cards for stones
	// send 11 with itemDraws_ 0; five draws with tickets send 0 with itemDraws_ 5.
	static constexpr int stoneDraws[] = {11, 1, 0};
	QVAPIHelper::callBoxGachaPlay(GachaCellUtil::getInt("box_gacha_id"), stoneDraws[draw_.kind],
	                              GachaCellUtil::getInt("box_type"), itemDraws_, draw_.itemIndex,
	                              {this, &Self::drawBoxGachaSuccess}, {this, &Self::drawBoxGachaError}, -1);
}

void BoxGachaDrawCellDialog::drawBoxGachaSuccess()
{
	// The back key is restored before the page changes, as setPage may replace the page that it
	// belongs to.
	setParentBackkeyEnable(true);
	WithFooterScene::getInstance()->updateFooter();
	WithFooterScene::getInstance()->setPage(FooterPageID::gachaDraw);
}

void BoxGachaDrawCellDialog::drawBoxGachaError()
{
	static constexpr int boxEnded = 3107;
	setParentBackkeyEnable(true);
	const int error = dataPool().getErrorCode();
	// Too few stones and an ended box have dialogs of their own; every other code falls back on
	// the server's text.
	if (error == GachaDrawFlow::tooFewStones)
		FooterSceneHeader::noMoneyDialogGacha();
	else if (error == boxEnded)
		GachaDrawFlow::showEnded(GachaCellUtil::getText("name"));
	else
		RefusedRequest::showServerText();
}

void BoxGachaDrawCellDialog::setParentBackkeyEnable(bool enable)
{
	LOG_DEBUG("BoxGachaDrawCellDialog::setParentBackkeyEnable:1");
	// The callback is optional: without one, the draw runs the same way and the page's back key is
	// left alone.
	if (!onBackKey)
		return;
	LOG_DEBUG("BoxGachaDrawCellDialog::setParentBackkeyEnable:2");
	onBackKey(enable);
}
