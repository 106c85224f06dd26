/*
 * Loads layouts for screens, cuts widgets out of them, places and resizes them, and connects taps
 * and choices. Loading goes through tryLoad, which may give null; load and loadPart put an empty
 * widget in its place, so their callers needn't test. Most functions that take a tree and a name
 * look the widget up and pass it to a form that ignores null, so a layout without that widget is
 * simply left alone. Nothing is remembered between calls: a row finds its group by tag, and a
 * choice is known by its place in the list of names.
 */
#include "Classes/kamostudioUtil/Ui.h"

#include "Classes/kamostudioUtil/kamostudioBasePopup.h"
#include "engine/scene/Action.h"
#include "engine/scene/Stage.h"
#include "engine/ui/ScrollView.h"
#include "sound/SoundManager.h"

namespace ui {

// --- loading ---------------------------------------------------------------------------------------------------------

Ref<Widget> tryLoad(std::string_view layout)
{
	return UIWidgetUtil::widgetFromJsonFile(getLayoutFile(layout));
}

Ref<Widget> load(std::string_view layout)
{
	const Ref<Widget> root = tryLoad(layout);
	return root ? root : Widget::create();
}

Ref<Widget> loadPart(std::string_view layout, std::string_view widget)
{
	// The part is cut out of its layout and kept by this reference; the root it came from isn't
	// kept.
	const Ref<Widget> part = take(tryLoad(layout), widget);
	if (!part)
		return Widget::create();
	part->setTouchable(false);
	return part;
}

Ref<Widget> loadPanel(std::string_view layout, std::string_view widget)
{
	const Ref<Widget> part = loadPart(layout, widget);
	// Drops the place that the part had in its layout, so the caller's own placing starts from the
	// origin.
	part->setPosition(0, 0);
	return part;
}

Ref<LayoutGroup> createGroup(Ref<Widget> widget)
{
	Ref<LayoutGroup> group = LayoutGroup::create();
	// A missing layout still gives a group, only an empty one, so callers of loadGroup and
	// addLayout can go on filling by name without effect.
	if (widget)
		group->addWidget(std::move(widget));
	return group;
}

Ref<LayoutGroup> loadGroup(std::string_view layout)
{
	return createGroup(tryLoad(layout));
}

Ref<LayoutGroup> addLayout(Node& parent, std::string_view layout, int z, int tag)
{
	const Ref<LayoutGroup> group = loadGroup(layout);
	parent.addChild(group, z, tag);
	return group;
}

Ref<LayoutGroup> addPopup(Node& owner, std::string_view layout, int tag)
{
	const Ref<kamostudioBasePopup> popup = kamostudioBasePopup::create();
	popup->setDialogWithViewName(getLayoutFile(layout));
	owner.addChild(popup, 0, tag);
	// The tag belongs to the popup, not to the group that is returned for filling.
	return popup->getLayoutGroup();
}

void addToScene(Node* popup, int tag)
{
	// Without a running scene nothing happens. A tag of -1 means that the popup keeps its own.
	if (Scene* const scene = Stage::isOpen() ? Stage::get().getRunningScene() : nullptr)
		scene->addChild(popup, popup->getZOrder(), tag == -1 ? popup->getTag() : tag);
}

// --- rows of a table -------------------------------------------------------------------------------------------------

Cell takeCell(TableView& table, const Widget& sample, Point offset, int touchPriority)
{
	// A spare cell comes back with the texts, pictures and taps of its former row, so the caller
	// has to set everything that differs between rows. `offset` and `touchPriority` only take
	// effect when a cell is built.
	Ref<TableCell> cell = table.takeSpareCell();
	if (!cell) {
		const Ref<LayoutGroup> group = createGroup(sample.clone());
		group->setPosition(offset);
		group->setTouchPriority(touchPriority);
		cell = TableCell::create();
		cell->addChild(group, 0, Cell::groupTag);
	}
	// The copy of the sample is the only widget put into the group, so it is the first one under
	// the group's root, in new and spare cells alike.
	return {cell, cell->getChildByTag<LayoutGroup>(Cell::groupTag)->getRoot()->getWidgets().front()};
}

// --- places and sizes ------------------------------------------------------------------------------------------------

Point getPlace(const Widget* widget)
{
	return widget ? widget->getPosition() : Point{};
}

Point getPlace(WidgetTree tree, std::string_view name)
{
	return getPlace(tree.find(name));
}

float getHeight(const Widget* widget)
{
	return widget ? widget->getSize().height : 0;
}

Point takePlace(WidgetTree tree, std::string_view mark)
{
	const Ref<Widget> taken = take(tree, mark);
	// The reference above keeps the mark alive, so its position can still be read after the
	// removal. A missing mark gives 0, 0.
	return getPlace(taken);
}

Point hideMark(Widget* mark)
{
	// The mark stays in the tree, so its place can be asked for again; takePlace answers only
	// once.
	if (mark)
		mark->setVisible(false);
	return getPlace(mark);
}

void add(Widget* parent, Ref<Widget> child, Point place)
{
	if (!parent || !child)
		return;
	child->setPosition(place);
	parent->addChild(std::move(child));
}

Ref<Widget> take(WidgetTree tree, std::string_view name)
{
	// Referenced before the removal, so that the widget outlives it and can be handed to the
	// caller.
	const Ref<Widget> widget = tree.find(name);
	remove(widget);
	return widget;
}

float remove(Widget* widget)
{
	if (widget)
		widget->removeFromParent();
	return getHeight(widget);
}

void moveBy(Widget* widget, Point way)
{
	if (widget)
		widget->setPosition(widget->getPosition() + way);
}

void moveBy(WidgetTree tree, std::string_view name, Point way)
{
	moveBy(tree.find(name), way);
}

void setHeight(Widget* widget, float height)
{
	if (widget)
		widget->setSize(widget->getSize().width, height);
}

void grow(Widget* widget, float more)
{
	// A negative `more` shrinks the widget.
	setHeight(widget, getHeight(widget) + more);
}

void grow(WidgetTree tree, std::string_view name, float more)
{
	grow(tree.find(name), more);
}

void setScrollHeight(Widget* scrollView, Widget* content, float height)
{
	auto* const view = as<ScrollView>(scrollView);
	if (!view || !content)
		return;
	view->setInnerSize({view->getInnerSize().width, height});
	// Read back from the view and not taken from `height`, so the content follows the size the
	// view really has; this has to come after setting it.
	content->setPositionY(view->getInnerSize().height);
}

// --- taps and signs --------------------------------------------------------------------------------------------------

void setTap(WidgetTree tree, std::string_view name, Callback<Widget*> tap, std::optional<int> tag)
{
	Widget* const widget = tree.find(name);
	if (!widget)
		return;
	widget->setTouchable(true);
	widget->setTap(std::move(tap));
	if (tag)
		widget->setTag(*tag);
}

void setTapOfAll(WidgetTree tree, std::string_view name, const Callback<Widget*>& tap)
{
	// Unlike setTap, this leaves touchability and tags as they are.
	if (const Widget* const start = tree.getStart())
		for (Widget* const button : start->getAllByName(name))
			button->setTap(tap);
}

void playTap()
{
	SoundManager::sharedInstance()->playSE(se::button);
}

void setChosen(Widget* tab, bool isChosen)
{
	if (!tab)
		return;
	tab->setBright(true);
	tab->setFocused(isChosen);
	// The chosen tab can't be tapped again until another one is chosen.
	tab->setTouchable(!isChosen);
}

void bindChoices(WidgetTree tree, Names buttons, const Callback<Widget*>& tap)
{
	// Each button's tag is its place in the list, by which the callback tells them apart: three
	// names get 0, 1 and 2. A missing button still uses up its number, so showChoice needs the
	// same list in the same order.
	for (int place = 0; const char* const name : buttons)
		setTap(tree, name, tap, place++);
}

void showChoice(WidgetTree tree, Names buttons, int chosen)
{
	for (int place = 0; const char* const name : buttons)
		setChosen(tree.find<Button>(name), place++ == chosen);
}

void setVisible(WidgetTree tree, std::initializer_list<const char*> names, bool visible)
{
	for (const char* const name : names)
		UIWidgetUtil::setVisible(tree, name, visible);
}

void setBlinking(Widget* sign, bool on)
{
	if (!sign)
		return;
	// Ends every action of the sign, not just the blinking, so repeated calls don't pile up; start
	// other actions after this.
	sign->stopAllActions();
	sign->setVisible(on);
	if (on)
		sign->runAction(UIWidgetUtil::createBlinkAction());
}

void setBlinking(WidgetTree tree, std::string_view name, bool on)
{
	setBlinking(tree.find(name), on);
}

} // namespace ui
