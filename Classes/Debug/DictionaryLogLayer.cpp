/*
 * Shows one container of a nested tree of dictionaries and arrays as a table of key and value
 * rows. A touched row that holds a container leads into it, and the back entry leads out again.
 * The last element of path_ decides what is shown: enter pushes, onBack pops, and both call show,
 * which renews keys_ before the table reloads. The row methods read through getCount, getKey and
 * getValue, so keys_ must belong to path_.back() whenever the table asks.
 */
#include "Classes/Debug/DictionaryLogLayer.h"

#include "Classes/layer/TouchOrder.h"
#include "engine/scene/Label.h"
#include "util/AppUtil.h"

static constexpr Size cellSize{640, 106};
static constexpr int keyTag = 100, valueTag = 101;

/// A text entry whose upper corner lies near that of the screen; entries count from its middle.
static Ref<MenuEntry> makeCornerEntry(std::string_view text, Callback<Node*> chosen, bool isRight)
{
	static constexpr float edge = 8;
	Ref<MenuEntry> entry = MenuEntry::create(text, chosen);
	const Size size = entry->getContentSize();
	const float x = 320 - edge - size.width / 2;
	// Positions are those of the entry's middle. An entry 100 wide gets x = 320 - 8 - 50 = 262, so
	// its outer side ends 8 short of the border at 320.
	entry->setPosition(isRight ? x : -x, 480 - edge - size.height / 2);
	entry->setColor({0, 0, 200});
	entry->setCascadeColor(true);
	return entry;
}

bool DictionaryLogLayer::init(Dictionary* root)
{
	static constexpr float menuFontSize = 40, usualFontSize = 32;

	addChild(ColorLayer::create({255, 255, 255}));
	// The size is shared by entries made later, so it is raised just for these two and set to the
	// usual one straight after.
	MenuEntry::setFontSize(menuFontSize);
	menu_ = Menu::create({makeCornerEntry("閉じる", {this, &DictionaryLogLayer::onClose}, true),
	                      makeCornerEntry("<< 戻る", {this, &DictionaryLogLayer::onBack}, false)});
	MenuEntry::setFontSize(usualFontSize);
	addChild(menu_);

	table_ = TableView::create(this, {640, 860});
	table_->setTopDown(true);
	table_->setTouchPriority(touchOrder::beforePopup - 1);
	addChild(table_);
	// Comes after the table is made, since show reloads it.
	enter(root);
	return true;
}

// --- the container that is shown -------------------------------------------------------------------------------------

void DictionaryLogLayer::enter(Ref<Object> container)
{
	path_.push_back(std::move(container));
	show();
}

void DictionaryLogLayer::show()
{
	const auto* const dictionary = as<Dictionary>(path_.back());
	// A null keys_ marks an array. For a dictionary the list is taken once per visit, so that a
	// row number means the same key in getKey and getValue.
	keys_ = dictionary ? dictionary->getKeys() : nullptr;
	table_->reload();
}

int DictionaryLogLayer::getCount() const
{
	if (keys_)
		return keys_->size();
	// A root that is neither dictionary nor array gives an empty table.
	const auto* const array = as<Array>(path_.back());
	return array ? array->size() : 0;
}

std::string DictionaryLogLayer::getKey(int row) const
{
	return keys_ ? textOf(keys_->get(row)) : std::to_string(row);
}

Object* DictionaryLogLayer::getValue(int row) const
{
	if (const auto* const array = as<Array>(path_.back()))
		return array->get(row);
	const auto* const dictionary = as<Dictionary>(path_.back());
	if (!dictionary)
		return nullptr;
	// The dictionary has to be asked with the kind of key it was filled with, so number keys are
	// turned back from the listed object instead of going through their text.
	return dictionary->hasIntKeys() ? dictionary->get(intOf(keys_->get(row))) : dictionary->get(getKey(row));
}

void DictionaryLogLayer::onBack()
{
	// The root stays in path_, since show and the row methods call back() without a check.
	if (path_.size() < 2)
		return;
	path_.pop_back();
	show();
}

// --- rows ------------------------------------------------------------------------------------------------------------

Size DictionaryLogLayer::cellSizeForTable(TableView*)
{
	return cellSize;
}

static Ref<TableCell> makeCell()
{
	static constexpr float fontSize = 30;
	Ref<TableCell> cell = TableCell::create();
	for (const int tag : {keyTag, valueTag}) {
		const Ref<Label> label = Label::create("", "", fontSize);
		label->setAnchorPoint(0, 0);
		label->setPosition(0, tag == keyTag ? 50 : 0);
		label->setFillColor({0, 0, 0});
		cell->addChild(label, 0, tag);
	}
	const Ref<ColorLayer> line = ColorLayer::create({128, 128, 128}, 255, {cellSize.width, 1});
	line->setPosition(0, cellSize.height - 2);
	cell->addChild(line);
	return cell;
}

Ref<TableCell> DictionaryLogLayer::tableCellAtIndex(TableView* table, int row)
{
	static constexpr Color container{0, 150, 0}, leaf{200, 0, 0};

	Ref<TableCell> cell = table->takeSpareCell();
	if (!cell)
		cell = makeCell();
	// A spare cell still carries the texts and colour of its former row, so both labels and the
	// value's colour are set for each row, new cell or not.
	cell->getChildByTag<Label>(keyTag)->setText(getKey(row));

	const Object* const value = getValue(row);
	const bool isDictionary = is<Dictionary>(value), isArray = is<Array>(value);
	std::string text = isDictionary ? "Dictionary" : isArray ? "Array" : "";
	if (text.empty())
		AppUtil::getObjectText(value, text);
	auto* const label = cell->getChildByTag<Label>(valueTag);
	label->setText(text);
	label->setFillColor(isDictionary || isArray ? container : leaf);
	return cell;
}

void DictionaryLogLayer::tableCellTouched(TableView*, TableCell* cell, const RowTouch&)
{
	// The cell knows its row by its index. Touching a plain value does nothing.
	Object* const value = getValue(cell->getIndex());
	if (is<Dictionary>(value) || is<Array>(value))
		enter(value);
}

void DictionaryLogLayer::onEnter()
{
	// The layer claims each touch that reaches it, which keeps the screens below still. The menu
	// and the table therefore stand one step before it.
	listenToTouches(touchOrder::beforePopup);
	Layer::onEnter();
	menu_->setTouchHandlerPriority(touchOrder::beforePopup - 1);
}
