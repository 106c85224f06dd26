/*
 * Fills a popup with an item's name, count, description, icon and time limit, and stays in the
 * scene until the close button removes it.
 */
#include "Classes/WithFooterScene/Rewards/ItemDetailDialogLayer.h"

#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/ui/LayoutGroup.h"
#include "model/ItemData.h"
#include "util/FileResource.h"
#include "util/comController.h"

bool ItemDetailDialogLayer::init(int itemID, std::string_view timeLimit)
{
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile("11_17_item_inventory/11_17_2_item_detail_dialog"));
	addChild(popup);

	const LayoutGroup* const group = popup->getLayoutGroup();
	const Ref<ItemData> item = ItemData::createHaveItemData(itemID);
	UIWidgetUtil::setButtonSelector(group, "btn_close", {this, &ItemDetailDialogLayer::onClose});
	UIWidgetUtil::setLabel(group, "txt_limit", timeLimit);
	UIWidgetUtil::setLabel(group, "txt_item", item->short_name());
	UIWidgetUtil::setLabel(group, "txt_item_num",
	                       comController::addComma(ItemData::getHaveItemCount(itemID)) + item->count_name());
	UIWidgetUtil::setLabel(group, "txt_detail", item->message());
	UIWidgetUtil::setImage(group, "img_thumb", FileResource::getItemIcon(item->gra_id()));
	// The button serves as proof that the layout was loaded. `ItemInventoryLayer::longPressedLP`
	// tests what `create` answers before it shows the dialog.
	return popup->getDialogPartsWidget("btn_close") != nullptr;
}

void ItemDetailDialogLayer::show()
{
	ui::addToScene(this);
}

void ItemDetailDialogLayer::onClose()
{
	ui::playTap();
	// This may drop the last reference to the layer, so no member may be touched after it.
	removeFromParent();
}
