/*
 * Lists the ways to refill points as table rows and runs the popup from the tap on a row to the
 * result. A subclass hands its rows to initLayer, and each table cell is filled from the row of
 * the same index. A tap locks the list and passes the row to the subclass's choose, which unlocks
 * it with becomeReady or ends with showResult. The OK of that result calls the opener and removes
 * the popup.
 */
#include "Classes/WithFooterScene/Common/Recovery/PointRecoveryLayer.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"
#include "model/ItemData.h"
#include "model/MyUserData.h"
#include "util/FileResource.h"
#include "util/comController.h"

PointRecoveryLayer::ShopItem PointRecoveryLayer::ShopItem::ofItem(int item, int effect)
{
	const Ref<ItemData> data = ItemData::createHaveItemData(item);
	return {.itemID = item,
	        .icon = FileResource::getItemIcon(data->gra_id()),
	        .name = data->name(),
	        .unit = data->count_name(),
	        .explanation = data->message(),
	        .effect = effect,
	        .owned = ItemData::getHaveItemCount(item)};
}

PointRecoveryLayer::ShopItem PointRecoveryLayer::ShopItem::ofGems(int price, std::string explanation)
{
	// Gems have an item's name, icon and unit, but their number comes from the user's money, so
	// the item count that ofItem fetched is replaced.
	ShopItem gems = ofItem(gem);
	gems.spend = price;
	gems.explanation = std::move(explanation);
	gems.owned = MyUserData::getMyData()->money();
	return gems;
}

void PointRecoveryLayer::initLayer(const std::string& layout, std::vector<ShopItem> items, Done done)
{
	items_ = std::move(items);
	done_ = done;
	addChild(BackKeyBlock::create());
	setBackKeyEnabled(true);

	layout_ = ui::loadGroup(layout);
	layout_->setTouchPriority(touchOrder::beforeHub);
	addChild(layout_);
	for (const char* button : {"btn_back", "btn_close"})
		UIWidgetUtil::setButtonSelector(layout_, button, {this, &PointRecoveryLayer::onClose});
	// For a layout "abc" the row is "abc/abc_parts". If it can't be loaded, the table reports no
	// cells, so tableCellAtIndex never meets a null template.
	rowTemplate_ = ui::tryLoad(layout + "/" + layout + "_parts");
	if (!rowTemplate_)
		LOG_ERROR("m_partsWidget = NULL");

	if (Widget* const mark = layout_->getByName("Scroll_item")) {
		// The marker only shows where the list belongs. Its box has to be read before it is
		// removed.
		const Rect place = UIWidgetUtil::getBoundingBox(mark, true);
		LOG_DEBUG("Scroll_item %f, %f", double(place.x), double(place.y));
		mark->removeFromParent();
		const Ref<TableView> table = TableView::create(this, place.getSize());
		table->setTopDown(true);
		table->setPosition(place.getOrigin());
		table->setTouchPriority(touchOrder::beforeHub - 1);
		addChild(table, 10);
		table_ = table;
	}
}

void PointRecoveryLayer::updateLayer()
{
	// Reloading fills the rows again from items_, whose owned counts date from when the items were
	// made.
	if (table_)
		table_->reload();
}

Ref<TableCell> PointRecoveryLayer::tableCellAtIndex(TableView* table, int index)
{
	const auto [cell, row] = ui::takeCell(*table, *rowTemplate_, {0, 160}, touchOrder::beforeHub - 2);
	const ShopItem& item = items_[index];
	UIWidgetUtil::setImage(row, "img_icon", item.icon);
	UIWidgetUtil::setLabel(row, "txt_spend_name", item.name);
	UIWidgetUtil::setLabel(row, "txt_spend_num", comController::addComma(item.spend) + item.unit);
	if (auto* const explanation = row->getByName<TextWidget>("txt_explain"))
		explanation->setText(comController::replaceKaiGyouString(item.explanation));
	UIWidgetUtil::setLabel(row, "txt_own_num", comController::addComma(item.owned) + item.unit);
	UIWidgetUtil::setButtonSelector(row, "btn_select", {this, &PointRecoveryLayer::onSelectParts}, index);
	// An item needs at least one in hand. A gem row can be pressed even when the gems don't cover
	// its price, so choose has to expect that.
	UIWidgetUtil::enable(UIWidgetUtil::getButtonWidget(row, "btn_select"), item.isPaid() || item.owned >= 1);
	return cell;
}

void PointRecoveryLayer::onSelectParts(Widget* button)
{
	// The exchange clears the flag and tells its old value in one step, so a second tap before
	// becomeReady ends here.
	if (!std::exchange(isReady_, false))
		return;
	ui::playTap();
	choose(items_[button->getTag()]);
}

void PointRecoveryLayer::showResult(std::string_view title, std::string_view message)
{
	DialogLayer::createOKMiddle(title, message, {this, &PointRecoveryLayer::onResultOK})->show();
}

void PointRecoveryLayer::onResultOK()
{
	becomeReady();
	// The opener is called while the popup is still in place; removal comes last.
	done_(this);
	removeFromParent();
}

void PointRecoveryLayer::onClose()
{
	ui::playTap();
	removeFromParent();
}

void PointRecoveryLayer::keyBackClicked()
{
	LOG_INFO("%s::keyBackClicked()", getClassName().c_str());
	// An open dialog lies above this popup, so the key must not close the popup beneath it. The
	// key is also ignored while the hub is waiting.
	if (DialogLayer::isShowedPopup())
		LOG_INFO("%s::keyBackClicked() dialoglayer open", getClassName().c_str());
	else if (!WithFooterScene::isWaiting())
		onClose();
}
