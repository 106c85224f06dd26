/*
 * Offers a list of names as buttons, two to a row, and reports the one pressed. The names are
 * copied at the start, and the table asks for rows that are worked out from their number. Each
 * button carries its place in the list as its tag, which is how onSelect knows the name. Both a
 * choice and a close go to pressed_, the latter as null; the dialog doesn't remove itself in
 * either case.
 */
#include "Classes/WithFooterScene/Common/SortDialog.h"

#include "Classes/WithFooterScene/Common/BackKeyBlock.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/TouchOrder.h"

static constexpr Size rowSize{640, 80};
static constexpr int buttonsInRow = 2, rowTag = 100;

Ref<SortDialog> SortDialog::create(const Array* names, Pressed pressed, int shownCount)
{
	return make<SortDialog>(names, pressed, shownCount);
}

bool SortDialog::init(const Array* names, Pressed pressed, int shownCount)
{
	if (!kamostudioBasePopup::init())
		return false;
	setButtonNames(names);
	pressed_ = pressed;
	shownCount_ = shownCount;
	initLayer();
	return true;
}

void SortDialog::setButtonNames(const Array* names)
{
	names_.clear();
	// Copies the texts, so the array isn't needed after init. A null array gives no buttons.
	for (int i = 0; names && i < names->size(); ++i)
		names_.push_back(textOf(names->get<Text>(i)));
}

void SortDialog::initLayer()
{
	static constexpr int tableZ = 10;
	setDialogWithViewName(getLayoutFile("6_2_5_sort_dialog"));
	rowTemplate_ = ui::tryLoad("6_2_5_sort_dialog/6_2_5_sort_dialog_parts");
	ui::setTap(getLayoutGroup(), "btn_close", {this, &SortDialog::onClose});
	addChild(BackKeyBlock::create());

	Widget* const place = getDialogPartsWidget("scroll_layer");
	auto* const parent = place ? as<Widget>(place->getParent()) : nullptr;
	// Without the marker there is no table, but the close button is already wired and the dialog
	// can be left.
	if (!parent)
		return;
	const Ref<TableView> table = TableView::create(this, place->getSize());
	table->setPosition(place->getPosition());
	table->setTopDown(true);
	table->setTouchPriority(touchOrder::popup);
	parent->addNode(table, tableZ);
	// The marker goes last, after its size, position and parent have been used for the table.
	place->removeFromParent();
}

// --- the table -------------------------------------------------------------------------------------------------------

int SortDialog::getButtonCount() const
{
	const int all = int(names_.size());
	// A negative shownCount_ means all. Otherwise it is capped by the names there are: 8 wanted of
	// 5 gives 5.
	return shownCount_ < 0 ? all : std::min(shownCount_, all);
}

int SortDialog::numberOfCellsInTableView(TableView*)
{
	// Rounds up: 5 buttons give 4 / 2 + 1 = 3 rows, 4 give 3 / 2 + 1 = 2. With none, -1 / 2 is 0
	// and one row remains, its buttons hidden.
	return (getButtonCount() - 1) / buttonsInRow + 1;
}

Size SortDialog::cellSizeForTable(TableView*)
{
	return rowSize;
}

Ref<TableCell> SortDialog::tableCellAtIndex(TableView* table, int row)
{
	// A spare cell already has its row group under rowTag, so only new cells build one; the loop
	// below refills both alike.
	Ref<TableCell> cell = table->takeSpareCell();
	if (!cell) {
		if (!rowTemplate_)
			LOG_ERROR("m_pWidgetParts = NULL");
		const Ref<LayoutGroup> group = ui::createGroup(rowTemplate_ ? rowTemplate_->clone() : nullptr);
		group->setTouchPriority(touchOrder::show);
		cell = TableCell::create();
		cell->addChild(group, 0, rowTag);
	}

	const WidgetTree buttons = cell->getChildByTag<LayoutGroup>(rowTag);
	for (int i = 0; i < buttonsInRow; ++i) {
		const int place = row * buttonsInRow + i;
		const std::string button = format("btn_sort_%d", i);
		// Visibility is set both ways, since a reused cell may come from a row with a hidden
		// button. With 5 names, row 2 shows place 4 and hides place 5.
		UIWidgetUtil::setVisible(buttons, button, place < getButtonCount());
		if (place >= getButtonCount())
			continue;
		UIWidgetUtil::setLabel(buttons, format("txt_sort_%d", i), names_[std::size_t(place)]);
		UIWidgetUtil::setButtonSelector(buttons, button, {this, &SortDialog::onSelect}, place);
	}
	return cell;
}

// --- answers ---------------------------------------------------------------------------------------------------------

void SortDialog::onSelect(Widget* button)
{
	ui::playTap();
	report(button->getTag(), button->getTag());
}

void SortDialog::report(int place, int index)
{
	const Ref<Dictionary> choice = Dictionary::create();
	choice->set("index", index);
	// place picks the name and index is the number reported; onSelect passes the same value for
	// both. A place outside the list makes at() throw.
	choice->set("name", names_.at(std::size_t(place)));
	pressed_(choice);
}

void SortDialog::onClose()
{
	ui::playTap();
	pressed_(nullptr);
}

void SortDialog::keyBackClicked()
{
	LOG_INFO("SortDialog::keyBackClicked()");
	if (DialogLayer::isShowedPopup())
		LOG_INFO("SortDialog::keyBackClicked() dialoglayer open");
	else
		onClose();
}
