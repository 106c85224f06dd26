/*
 * Builds a dialog from a shared layout, swaps its texts for one picture and lets its button remove
 * the layer. init does all the work, and show only adds the finished layer to the scene.
 */
#include "Classes/WithFooterScene/Gatya/Popups/GachaFeverPopupLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/ui/LayoutGroup.h"
#include "util/FileResource.h"

bool GachaFeverPopupLayer::init(int picture)
{
	static constexpr int popupTag = 222;

	const Ref<PopupViewSpec> view = PopupViewSpec::create();
	// The spec has to be complete before setDialogWithViewName receives it below.
	kamostudioBasePopup::setView({"btn_type1", "btn_type2", "btn_type3"}, {"btn_type4"}, view);
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("12_1_1_dialog/middle_no_title"), view);
	const LayoutGroup* const group = popup->getLayoutGroup();
	UIWidgetUtil::setVisible(group, "txt_attention", false);
	UIWidgetUtil::setVisible(group, "txt_dialog", false);
	UIWidgetUtil::setImage(group, "img_fever_pop", FileResource::getGachaPopUp(picture));
	UIWidgetUtil::setButtonSelector(group, "btn_close", {this, &GachaFeverPopupLayer::onClose});
	addChild(popup, 0, popupTag);
	addChild(BackKeyBlock::create());
	// touchBegan answers true, so the layer claims the touches that reach it behind the popup and
	// they go no further.
	listenToTouches(touchOrder::behindPopup);
	// The button is the only thing here that removes the layer, so init fails when the layout does
	// not provide it.
	return popup->getDialogPartsWidget("btn_close") != nullptr;
}

void GachaFeverPopupLayer::show()
{
	ui::addToScene(this);
}
