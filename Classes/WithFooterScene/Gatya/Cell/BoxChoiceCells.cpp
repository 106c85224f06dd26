/*
 * Carries a choice of box from the press to the next page. The subclasses bind the buttons and set
 * choice_; the shared steps then ask, send the request, show the server's thanks and open the page
 * that getNextPage names. All of them look the box up again through choice_, so it must be set
 * before any of them runs. The list of a box's cards is a side branch that starts from the same
 * index.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxChoiceCells.h"

#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "net/QVAPIHelper.h"
#include "net/ZKNetConnection.h"
#include "util/comController.h"

int BoxGachaChoiceCell::getBoxType() const
{
	return comController::getDictParamInt(GachaCellUtil::getBoxGachaSelectInfoList(choice_), "box_type");
}

void BoxGachaChoiceCell::confirmSelectBoxDialog()
{
	// Title and text of the question belong to the box itself, so each box can word its own. Only
	// "yes" has a callback; "no" sends nothing.
	const Dictionary* const box = GachaCellUtil::getBoxGachaSelectInfoList(choice_);
	DialogLayer::createYesNo(GachaCellUtil::getDialogText(box, "title"), GachaCellUtil::getDialogText(box, "text"),
	                         {this, &BoxGachaChoiceCell::callSelectBox}, {})
	    ->show();
}

void BoxGachaChoiceCell::callSelectBox()
{
	QVAPIHelper::callBoxGachaSelectBox(GachaCellUtil::getInt("box_gacha_id"), getBoxType(),
	                                   {this, &BoxGachaChoiceCell::selectEndDialog}, {}, getBoxType());
}

void BoxGachaChoiceCell::selectEndDialog()
{
	const Dictionary* const result = GachaCellUtil::getBoxGachaSelectResult();
	const std::string title = GachaCellUtil::getDialogText(result, "title");
	// An empty title means there is nothing to say: the next page opens at once instead of after
	// the OK button.
	if (title.empty())
		return selectEndDialogOK();
	DialogLayer::createOK(title, GachaCellUtil::getDialogText(result, "text"),
	                      {this, &BoxGachaChoiceCell::selectEndDialogOK})
	    ->show();
}

void BoxGachaChoiceCell::callBusyouList()
{
	ui::playTap();
	QVAPIHelper::callBoxGachaCatalogList(GachaCellUtil::getInt("box_gacha_id"), getBoxType(), 0, 0,
	                                     {this, &BoxGachaChoiceCell::onBusyouListSuccess}, {}, getBoxType());
}

void BoxGachaChoiceCell::onBusyouListSuccess()
{
	// The type is taken from the connection's request tag, not from choice_, which another press
	// may have changed while the request was under way.
	openCardList(ZKNetConnection::getInstance().requestTag);
}

// --- one box ---------------------------------------------------------------------------------------------------------

void BoxGachaSPBoxSelectCell::initLayer()
{
	// The tag is the index in the list of boxes. It is stored before the buttons are bound, as
	// their handlers depend on it.
	choice_ = getTag();
	load("gacha_pnl_boxselect");
	UIWidgetUtil::setButtonSelector(this, "btn_gacha_custom", {this, &BoxGachaSPBoxSelectCell::onSelectBox});
	UIWidgetUtil::setButtonSelector(this, "btn_busholist", {this, &BoxGachaSPBoxSelectCell::callBusyouList});
}

void BoxGachaSPBoxSelectCell::updateLayer()
{
	const Dictionary* const box = GachaCellUtil::getBoxGachaSelectInfoList(choice_);
	showPicture("img_banner_dummy", GachaCellUtil::getDialogText(box, "select_button_img"));
	UIWidgetUtil::setLabel(this, "txt_boxname", GachaCellUtil::getDialogText(box, "select_button_text"));
}

// Replaces the default page for a custom box, whose cards the player still has to pick.
int BoxGachaSPBoxSelectCell::getNextPage() const
{
	return getBoxType() == GachaCellUtil::customBox ? FooterPageID::boxGachaCustom : FooterPageID::boxGacha;
}

void BoxGachaSPBoxSelectCell::onSelectBox()
{
	ui::playTap();
	// A custom box is requested without the question; the others wait for a "yes".
	if (getBoxType() == GachaCellUtil::customBox)
		callSelectBox();
	else
		confirmSelectBoxDialog();
}

// --- two boxes -------------------------------------------------------------------------------------------------------

void BoxGachaSPSelectCell::initLayer()
{
	load("4_8_3_gacha_btn_bg");
	// Each box has two buttons: for index 0 "btn_choice_3" chooses and "btn_choice_5" lists the
	// cards, for index 1 it is 4 and 6. The index travels as the button's tag, from which the
	// handlers read it.
	for (const int choice : {0, 1}) {
		UIWidgetUtil::setButtonSelector(this, format("btn_choice_%d", 3 + choice),
		                                {this, &BoxGachaSPSelectCell::onSelectBox}, choice);
		UIWidgetUtil::setButtonSelector(this, format("btn_choice_%d", 5 + choice),
		                                {this, &BoxGachaSPSelectCell::onBusyouList}, choice);
	}
}

void BoxGachaSPSelectCell::updateLayer()
{
	// One picture covers both boxes, so it comes from the selection as a whole and not from an
	// entry of its list.
	showPicture("img_gacha_btn_bg",
	            GachaCellUtil::getDialogText(GachaCellUtil::getBoxGachaSelectInfo(), "select_button_img"));
}

void BoxGachaSPSelectCell::onSelectBox(Widget* button)
{
	ui::playTap();
	// Must come before the dialog, whose text and later request both use choice_.
	choice_ = button->getTag();
	confirmSelectBoxDialog();
}

void BoxGachaSPSelectCell::onBusyouList(Widget* button)
{
	// No tap sound here, since callBusyouList plays it.
	choice_ = button->getTag();
	callBusyouList();
}
