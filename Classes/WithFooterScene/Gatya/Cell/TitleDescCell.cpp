/*
 * Shows the head of a box page in one of four modes, which come from the cell's tag. The mode
 * picks the layout on loading, and on each update the background picture and the names of the
 * count labels. Two buttons open the help text and lead to the box page.
 */
#include "Classes/WithFooterScene/Gatya/Cell/TitleDescCell.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/Gatya/BoxGacha/BoxGachaStock.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"

void TitleDescCell::initLayer()
{
	static constexpr const char* layouts[] = {"4_8_3_box_top", "4_8_11_result_top", "4_8_11_result_remain",
	                                          "4_8_3_box_top"};
	// Indexed by mode; getMode clamps the tag to 0..3, so a stray tag still finds a layout.
	load(layouts[getMode()]);
	UIWidgetUtil::setButtonSelector(this, "btn_help1", {this, &TitleDescCell::onHowToBoxGacha});
	UIWidgetUtil::setButtonSelector(this, "btn_return_top", {this, &TitleDescCell::onBoxGachaTop});
}

void TitleDescCell::updateLayer()
{
	// remainingOnly sets no background.
	if (getMode() == ofBox)
		showPicture("img_box_top_bg", GachaCellUtil::getText("top_img"));
	else if (getMode() == ofResult)
		showPicture("img_result_top_bg", GachaCellUtil::getText("result_background_img"));
	else if (getMode() == ofChoice)
		showPicture("img_box_top_bg",
		            GachaCellUtil::getDialogText(GachaCellUtil::getBoxGachaSelectInfo(), "select_top_img"));
	updateLayerBusyouLeft();
}

void TitleDescCell::updateLayerBusyouLeft()
{
	static constexpr int legend = 5, labels = 3;
	// Labels count up while rarities count down: label 1 shows rarity 5, label 3 shows rarity 3.
	for (int i = 0; i < labels; ++i)
		UIWidgetUtil::setLabel(this,
		                       format(getMode() == remainingOnly ? "txt_remain_num2%d" : "txt_remain_num%d", i + 1),
		                       format("%d 枚", *BoxGachaStock::getCardsLeft(legend - i)));
}

void TitleDescCell::onHowToBoxGacha()
{
	ui::playTap();
	const Ref<DialogLayer> dialog = DialogLayer::createClose("箱ガチャとは？", "");
	dialog->setScrollText(GachaCellUtil::getDialogText(GachaCellUtil::getBoxGachaInfo(), "help_text"));
	dialog->show();
}

void TitleDescCell::onBoxGachaTop()
{
	ui::playTap();
	openPage(FooterPageID::boxGacha);
}
