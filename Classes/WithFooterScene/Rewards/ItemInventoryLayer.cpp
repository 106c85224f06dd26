/*
 * Shows the player's items as a grid with tabs and page buttons. On entry the records are sorted
 * into one list per tab. Choosing a tab rebuilds the page buttons and opens the first page, while
 * a page button rebuilds only the cells. Each cell carries its index in the current list, by which
 * a long press finds the item for the detail dialog; so the cells on show must belong to the list
 * that `tab_` chooses.
 */
#include "Classes/WithFooterScene/Rewards/ItemInventoryLayer.h"

#include "Classes/WithFooterScene/FooterPageID.h"
#include "Classes/WithFooterScene/HeaderPanel.h"
#include "Classes/WithFooterScene/Rewards/ItemDetailDialogLayer.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Node.h"
#include "engine/ui/ScrollView.h"
#include "model/ItemData.h"
#include "model/Records.h"
#include "util/FileResource.h"
#include "util/comController.h"

#include <algorithm>
#include <utility>

static constexpr int columns = 3, pageLength = 12;
static constexpr int cellTag = 34229;

// In the order of the enum `Tab`, whose values index both this table and `lists_`. The tag is what
// a tapped button reports to `onTab`.
static constexpr struct {
	const char* button;
	int tag;
	int sortTab; // of its items; 0 for all that have one
} tabs[] = {{"btn_sort_a1", 10, 0}, {"btn_sort_a2", 20, 2}, {"btn_sort_a3", 30, 1}, {"btn_sort_a4", 40, 99}};

void ItemInventoryLayer::onEnterTransitionDidFinish()
{
	static constexpr int groupTag = 32334, marks = 4;

	FooterSceneMainLayerBase::onEnterTransitionDidFinish();
	group_ = ui::addLayout(*this, "11_17_item_inventory", 0, groupTag);
	cellSample_ = ui::load("11_17_item_inventory/11_17_item_inventory_parts");
	for (int i = 0; i < marks; ++i)
		ui::take(group_, format("img_item_pnl_%d", i));
	emptyLabel_ = Label::create("所持しているアイテムがありません", "copy/fonts/FOT-TelopMinPro-E.ttf", 30);
	emptyLabel_->setPosition(320, 790);
	addChild(emptyLabel_);

	for (const auto& tab : tabs)
		UIWidgetUtil::setButtonSelector(group_, tab.button, {this, &ItemInventoryLayer::onTab}, tab.tag);
	initItemList();
	// The lists, the empty label and the cell sample must exist by now: this call uses all three.
	showTab(tabs[all].tag);
	showHeader(HeaderPanel::items, FooterPageID::menu);
	listenToTouches(touchOrder::popup, false);
	// Makes the engine call `update`, which passes the frame's time to the long press.
	scheduleUpdate();
}

void ItemInventoryLayer::onTab(Widget* button)
{
	ui::playTap();
	LOG_INFO("change %d", button->getTag());
	showTab(button->getTag());
}

void ItemInventoryLayer::initItemList()
{
	for (const Ref<Dictionary>& entry : Records::at("item_list")) {
		const Item item{intOf(entry->get("item_id")), Records::getText(entry, "time_limit_top_text"),
		                Records::getText(entry, "time_limit_bottom_text")};
		const int sortTab = ItemData::createHaveItemData(item.id)->getInt("sort_tab");
		// An item with sort tab 2 goes to `all` and `tickets`, one with a number missing from the
		// table, such as 5, only to `all`, and one with 0 nowhere.
		for (int tab = all; sortTab != 0 && tab < tabCount; ++tab)
			if (tab == all || tabs[tab].sortTab == sortTab)
				lists_[tab].push_back(item);
	}
	LOG_DEBUG("all=%d,heal=%d,ticket=%d,etc=%d", int(lists_[all].size()), int(lists_[recovery].size()),
	          int(lists_[tickets].size()), int(lists_[others].size()));
}

void ItemInventoryLayer::showTab(int tag)
{
	// Goes through every tab, since the others must lose their chosen look. An unknown tag leaves
	// `tab_` as it was.
	for (int tab = all; tab < tabCount; ++tab) {
		ui::setChosen(group_->getByName(tabs[tab].button), tabs[tab].tag == tag);
		if (tabs[tab].tag == tag)
			tab_ = tab;
	}
	emptyLabel_->setVisible(getCurrentList().empty());
	// The page buttons come first, because `changePage` marks one of them as chosen.
	initPageUI();
	changePage(0);
}

void ItemInventoryLayer::initPageUI()
{
	static constexpr int samples = 6;
	static constexpr float step = 80, barHeight = 68, endMargin = 49;

	// Empties the vector as well as the bar, so no button of the former tab is left even if the
	// method returns early below.
	for (const Ref<Widget>& button : std::exchange(pageButtons_, {}))
		button->removeFromParent();
	auto* const bar = group_->getByName<ScrollView>("Scroll_layer");
	const Widget* const sample = group_->getByName("btn_page_0");
	if (!bar || !sample)
		return;
	for (int i = 0; i < samples; ++i)
		UIWidgetUtil::setVisible(group_, format("btn_page_%d", i), false);

	// Rounds up: 12 items make 1 page, 25 make 3, and none make 0.
	const int pages = (int(getCurrentList().size()) + pageLength - 1) / pageLength;
	for (int page = 0; page < pages; ++page) {
		const Ref<Widget> button = pageButtons_.emplace_back(sample->clone());
		button->setName("temp");
		button->setPositionX(sample->getPositionX() + step * float(page));
		button->setTap({this, &ItemInventoryLayer::onPageButton});
		// The sample is hidden by now, so its clones are shown explicitly.
		button->setVisible(true);
		button->setBright(true);
		UIWidgetUtil::setLabel(button, "txt_btn_page", page + 1);
		// The tag is the page, counted from 0, that `onPageButton` reads; the label counts from 1.
		bar->addChild(button, 0, page);
	}
	const bool scrolls = pages > samples;
	// `back` is reached only with more than six pages, so an empty vector does no harm. With
	// eight, the last button is 560 to the right of the sample, and the bar ends 49 after it.
	bar->setInnerSize({scrolls ? pageButtons_.back()->getPositionX() + endMargin : bar->getSize().width, barHeight});
	UIWidgetUtil::setVisible(group_, "img_arrow_L", scrolls);
	UIWidgetUtil::setVisible(group_, "img_arrow_R", scrolls);
}

void ItemInventoryLayer::changePage(int page)
{
	static constexpr Point firstPlace{-205, -140};
	static constexpr Size cell{205, 210};
	static constexpr float belowFullPage = 340;

	ui::playTap();
	for (const Ref<Widget>& button : pageButtons_)
		ui::setChosen(button, button->getTag() == page);
	auto* const scroll = group_->getByName<ScrollView>("scroll_11_17");
	Widget* const holder = group_->getByName("img_all");
	if (!scroll || !holder)
		return;

	// The old cells lose their parent here, which is how `longPressedLP` recognises one that is
	// out of date.
	holder->removeAllChildren();
	// With 30 items, page 2 starts at index 24 and has 6 cells.
	const int first = page * pageLength, count = std::min(int(getCurrentList().size()) - first, pageLength);
	for (int n = 0; n < count; ++n) {
		const Ref<Widget> parts = createItemParts(getCurrentList()[std::size_t(first + n)]);
		// The index in the whole list, not on the page, since `longPressedLP` looks it up there.
		parts->setUserInt(first + n);
		// Cell 4 is in column 1 of row 1, at (0, -350) from the holder.
		parts->setPosition(firstPlace + Point{cell.width * float(n % columns), -cell.height * float(n / columns)});
		holder->addChild(parts, 0, cellTag);
	}
	const int rows = (count + columns - 1) / columns;
	// Six cells make 2 rows and a height of 420. Ten to twelve make 4 rows, so 840 and the extra
	// 340.
	scroll->setInnerSize(
	    {scroll->getSize().width, cell.height * float(rows) + (rows == pageLength / columns ? belowFullPage : 0)});
	// Must follow the resize: the holder hangs from the top of the inner area, and its cells go
	// down from there.
	holder->setPosition(scroll->getSize().width / 2, scroll->getInnerSize().height);
	scroll->stopMotion();
	scroll->jumpToTop();
}

Ref<Widget> ItemInventoryLayer::createItemParts(const Item& item) const
{
	const Ref<ItemData> data = ItemData::createHaveItemData(item.id);
	const Ref<Widget> parts = cellSample_->clone();
	UIWidgetUtil::setImage(parts, "img_thumb", FileResource::getItemIcon(data->gra_id()));
	UIWidgetUtil::setLabel(parts, "txt_num0", data->shortshort_name());
	UIWidgetUtil::setLabel(parts, "txt_num1",
	                       comController::addComma(ItemData::getHaveItemCount(item.id)) + data->count_name());
	UIWidgetUtil::setLabel(parts, "txt_num2", item.topLimit);
	UIWidgetUtil::setLabel(parts, "txt_num3", item.bottomLimit);
	UIWidgetUtil::setLabel(parts, "txt_num5", item.topLimit);
	// Two limits share the lines `txt_num2` and `txt_num3`; otherwise `txt_num5` alone is shown.
	UIWidgetUtil::setVisible(parts, "txt_num2", item.hasTwoLimits());
	UIWidgetUtil::setVisible(parts, "txt_num3", item.hasTwoLimits());
	UIWidgetUtil::setVisible(parts, "txt_num5", !item.hasTwoLimits());
	return parts;
}

bool ItemInventoryLayer::touchBegan(Touch& touch)
{
	static constexpr float bottom = 150, top = 840;

	const Point at = touch.getLocation();
	const Widget* const holder = group_->getByName("img_all");
	// Cells that are scrolled out of this band still exist but take no press, nor does any cell
	// while a popup is open.
	if (!holder || at.y <= bottom || at.y >= top || UIWidgetUtil::isShowedKamoStudioBasePopup())
		return false;
	for (const Ref<Widget>& parts : holder->getWidgets())
		if (const Widget* const thumb = parts->getByName("img_thumb"); thumb && thumb->isHit(at)) {
			LOG_DEBUG("hit %d", parts->getUserInt());
			setPressDataLP(at, UIWidgetUtil::getBoundingBox(thumb, true), parts);
			return true;
		}
	return false;
}

void ItemInventoryLayer::longPressedLP(Object* cell)
{
	if (!as<Node>(cell)->getParent()) // another finger has turned the page meanwhile
		return;
	ui::playTap();
	// The index fits the current list because a change of tab also replaces the cells, and the
	// check above has turned away replaced ones.
	const Item& item = getCurrentList()[std::size_t(as<Node>(cell)->getUserInt())];
	if (const auto dialog = ItemDetailDialogLayer::create(
	        item.id, item.hasTwoLimits() ? item.topLimit + item.bottomLimit : item.topLimit))
		dialog->show();
}
