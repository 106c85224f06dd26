/*
 * Shows helpers in a table through a list of indices: `parts_` holds all that were added, `shown_`
 * the places in it that the current filter and sort give, in their order. A new filter or sort
 * goes through `setDispItem`, which rebuilds `shown_`, and then needs `updateLayer`, which reloads
 * the table and redraws the filter buttons. Outside the tutorial the order is also kept by save
 * type and written out when the list exits.
 */
#include "Classes/WithFooterScene/Quest/ForeignPlayerList.h"

#include "Classes/SceneController.h"
#include "Classes/WithFooterScene/Common/SortDialog2.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/TouchOrder.h"
#include "model/Records.h"
#include "net/ZKNetConnection.h"
#include "util/comController.h"

/// By attribute, after the one for all.
static constexpr struct {
	// A row's place here is the filter number in the button's tag and in `order_.filter`, not the
	// digit in its name: btn_sort_a4 is 2 and btn_sort_a3 is 3. Reordering the rows would change
	// what a kept filter means.
	const char *button, *picture;
} filters[] = {{"btn_sort_a1", "all"},
               {"btn_sort_a2", "hohei"},
               {"btn_sort_a4", "kihei"},
               {"btn_sort_a3", "yumi"},
               {"btn_sort_a5", "toku"}};

static Ref<Array> makeSortNames(HelperOrder::SaveType type)
{
	static constexpr const char* names[] = {"攻撃力",     "防衛力",   "兵力",     "武将戦力", "カードLv",
	                                        "レアリティ", "武運優先", "知運優先", "祭運優先"};
	Ref<Array> items = Array::create();
	for (int sort = HelperOrder::attack; sort <= HelperOrder::rarity; ++sort)
		items->append(SortDialog2::createItem(names[sort], sort));
	// The save type's own number is the distance from rarity to its extra sort, so the enums and
	// `names` must stay in step: with rarity at 5, a type of 1 picks entry 6.
	if (const int boon = HelperOrder::rarity + int(type); type != HelperOrder::noEvent)
		items->append(SortDialog2::createItem(names[boon], boon));
	return items;
}

Ref<ForeignPlayerList> ForeignPlayerList::create(Size size, Point position, Widget* controls, SaveType type)
{
	return make<ForeignPlayerList>(size, position, controls, type);
}

bool ForeignPlayerList::init(Size size, Point position, Widget* controls, SaveType type)
{
	if (!LayoutGroup::init())
		return false;
	sortNames_ = makeSortNames(type);
	if (SceneController::sharedController().isTutorial()) {
		HelperOrder::forget();
	} else {
		saveType_ = type;
		// This is a copy; `setDispItem` writes changes back to the kept one.
		order_ = HelperOrder::getKept(type);
	}

	controls_ = controls;
	for (int attribute = 0; attribute < int(std::size(filters)); ++attribute)
		UIWidgetUtil::setButtonSelector(controls, filters[attribute].button, {this, &ForeignPlayerList::onFilter},
		                                attribute);
	UIWidgetUtil::setButtonSelector(controls, "btn_sort", {this, &ForeignPlayerList::onSort});

	const Ref<Widget> file = ui::tryLoad("3_3_1_foreignplayer/3_3_1_foreignplayer_parts");
	// Without a template `init` still succeeds, but the table reports no cells, so
	// `tableCellAtIndex` isn't asked to use the null template.
	if (const Widget* const row = WidgetTree(file).find("img_foreignplayer_0"))
		rowTemplate_ = row->clone();
	else
		LOG_ERROR("m_playerListParts = NULL");
	const Ref<TableView> table = TableView::create(this, size);
	table->setTopDown(true);
	table->setPosition(position);
	table->setTouchPriority(touchOrder::onPage);
	addChild(table, 100, tableTag);
	table_ = table;
	return true;
}

void ForeignPlayerList::onEnter()
{
	// Parts added before the list enters get into `shown_` here, ahead of the reload below.
	setSort(order_.sort);
	LayoutGroup::onEnter();
	updateLayer();
}

void ForeignPlayerList::onExit()
{
	if (saveType_)
		HelperOrder::saveSettingDictionary();
	// The dialog hangs in the scene, not in this list, so it wouldn't leave with it, and its
	// callback points here.
	if (sortDialog_)
		sortDialog_->removeFromParent();
	LayoutGroup::onExit();
}

// Both go together, since indices left in `shown_` would point past the end of `parts_`.
void ForeignPlayerList::clearParts()
{
	parts_.clear();
	shown_.clear();
}

// --- the order -------------------------------------------------------------------------------------------------------

void ForeignPlayerList::onFilter(Widget* button)
{
	ui::playTap();
	order_.filter = button->getTag();
	setDispItem();
	updateLayer();
}

void ForeignPlayerList::onSort()
{
	if (sortDialog_)
		return;
	const Ref<SortDialog2> dialog = SortDialog2::create(sortNames_, {this, &ForeignPlayerList::onSortChosen});
	ui::addToScene(dialog);
	sortDialog_ = dialog.get();
}

void ForeignPlayerList::onSortChosen(Dictionary* choice)
{
	// A null or incomplete choice leaves the order alone and just closes the dialog.
	if (choice && choice->has("index") && choice->has("name")) {
		setSort(comController::getDictParamInt(choice, "index"), Records::getText(choice, "name"));
		updateLayer();
	}
	if (Node* const dialog = std::exchange(sortDialog_, nullptr))
		dialog->removeFromParent();
}

void ForeignPlayerList::setSort(int sort)
{
	setSort(sort, SortDialog2::getButtonNameByTag(sortNames_, sort));
}

void ForeignPlayerList::setSort(int sort, std::string_view name)
{
	order_.sort = sort;
	UIWidgetUtil::setLabel(controls_, "txt_sort", name);
	setDispItem();
}

void ForeignPlayerList::setDispItem()
{
	if (saveType_)
		HelperOrder::getKept(*saveType_) = order_;
	std::vector<HelperOrder::Helper> helpers;
	// Helpers are listed in the order of `parts_`, none skipped, so that the indices from
	// `arrange` fit `parts_` too.
	for (const Ref<ForeignPlayerListPartsData>& parts : parts_)
		helpers.push_back({parts->getDictionary(), parts->getCardData()});
	shown_ = order_.arrange(helpers);
}

// --- the table -------------------------------------------------------------------------------------------------------

void ForeignPlayerList::updateLayer()
{
	// Taken once before the reload, so that all rows reckon with the same time, even those made
	// later while scrolling.
	now_ = ZKNetConnection::getCurrentTime();
	table_->reload();
	UIWidgetUtil::setVisible(controls_, "img_nobody", shown_.empty());
	for (int attribute = 0; attribute < int(std::size(filters)); ++attribute)
		if (Button* const button = UIWidgetUtil::getButtonWidget(controls_, filters[attribute].button))
			button->setNormalPicture(
			    format("btn_sort_%s_%s.png", filters[attribute].picture, attribute == order_.filter ? "on" : "def"),
			    PictureFrom::frame);
}

Ref<TableCell> ForeignPlayerList::tableCellAtIndex(TableView* table, int index)
{
	const auto [cell, row] = ui::takeCell(*table, *rowTemplate_, {320, 85}, touchOrder::onPage - 1);
	// With `shown_` as {4, 0}, row 0 shows `parts_[4]`; the part is given its row number, not its
	// place in `parts_`.
	parts_[shown_[index]]->updateLayer(row, index, now_);
	return cell;
}

LayoutGroup* ForeignPlayerList::getCellUILayer(int row) const
{
	const TableCell* const cell = table_->getCell(row);
	return cell ? cell->getChildByTag<LayoutGroup>(ui::Cell::groupTag) : nullptr;
}
