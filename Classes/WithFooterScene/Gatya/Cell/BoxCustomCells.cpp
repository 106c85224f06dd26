/*
 * Shows the texts and the selectable cards of the custom box page from the parameters and the
 * box's data. A card cell keeps only its own mark and its picture; a press goes out through
 * onCheck, and whoever listens there answers with setCheck.
 */
#include "Classes/WithFooterScene/Gatya/Cell/BoxCustomCells.h"

#include "Classes/WithFooterScene/Gatya/Cell/BoxCardPanel.h"
#include "Classes/WithFooterScene/Gatya/Cell/GachaCellUtil.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "util/comController.h"

void BoxGachaCustomTitle::updateLayer()
{
	UIWidgetUtil::setLabel(this, "txt_custom_top",
	                       GachaCellUtil::getDialogText(GachaCellUtil::getBoxGachaInfo(), "custom_select_text"));
}

void BoxGachaCustomCategory::updateLayer()
{
	UIWidgetUtil::setLabel(this, "txt_list_title2", GachaCellUtil::getDialogText(getParam(), "text"));
}

void BoxGachaCustomBusyou::initLayer()
{
	// The sample is cloned because many cells may share it; without one the cell loads the layout
	// itself.
	const auto* const sample = as<Widget>(comController::getDictParamObject(getParam(), "resouce"));
	const Ref<Widget> panel = sample ? sample->clone() : ui::loadPart(getLayout("busho_pnl_custom"), "img_size");
	addChild(make<BoxCardPanel>(panel, getCardID()));
	// "btn_choice" lies on the panel, so it can be bound only after the panel has been added.
	UIWidgetUtil::setButtonSelector(this, "btn_choice", {this, &BoxGachaCustomBusyou::onButton});
	updateLayerCheck();
}

int BoxGachaCustomBusyou::getCardID() const
{
	return comController::getDictParamInt(getParam(), "card_id");
}

int BoxGachaCustomBusyou::getUniqueID() const
{
	return comController::getDictParamInt(getParam(), "unique_id");
}

// Sets the mark without asking about any limit and without calling onCheck; the caller must have
// decided already.
void BoxGachaCustomBusyou::setCheck(bool chosen)
{
	isCheck_ = chosen;
	updateLayerCheck();
}

void BoxGachaCustomBusyou::updateLayerCheck()
{
	static constexpr const char* pictures[] = {"4813_btn_choice_off.png", "4813_btn_choice_on.png"};

	// The mark serves as index: false puts the "off" picture first and "on" second, true the
	// reverse.
	GachaCellUtil::setButtonTexture(this, "btn_choice", pictures[isCheck_], pictures[!isCheck_]);
}
