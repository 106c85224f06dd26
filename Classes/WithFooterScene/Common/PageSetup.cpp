/*
 * Loads layouts, takes widgets out of them or adjusts them by name, and fills the header of the
 * hub. Widgets that a name doesn't find are passed over, so pages can call these steps in a row
 * without checking each one. Loading gives an empty widget instead of null, while `take` does
 * answer null.
 */
#include "Classes/WithFooterScene/Common/PageSetup.h"

#include "Classes/WithFooterScene/FooterSceneHeader.h"
#include "Classes/WithFooterScene/FooterSceneMainLayerBase.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/LayoutFile.h"
#include "Classes/kamostudioUtil/LayoutGroups.h"
#include "Classes/kamostudioUtil/UIWidgetUtil.h"

Ref<Widget> PageSetup::load(std::string_view layout)
{
	const Ref<Widget> root = UIWidgetUtil::widgetFromJsonFile(getLayoutFile(layout));
	return root ? root : Widget::create();
}

Ref<Widget> PageSetup::takePart(std::string_view layout, std::string_view widget)
{
	// The loaded root lives only for this line; the part outlasts it because `take` answers an
	// owning reference.
	const Ref<Widget> part = take(load(layout), widget);
	if (!part)
		return Widget::create();
	part->setTouchable(false);
	return part;
}

Ref<LayoutGroup> PageSetup::addLayout(Node& parent, std::string_view layout, int z, int tag)
{
	const Ref<LayoutGroup> group = loadLayoutGroup(layout);
	parent.addChild(group, z, tag);
	return group;
}

Point PageSetup::takePlace(WidgetTree tree, std::string_view name)
{
	// The reference keeps the mark alive after its removal, so that its position can still be
	// read.
	const Ref<Widget> mark = take(tree, name);
	return mark ? mark->getPosition() : Point();
}

Ref<Widget> PageSetup::take(WidgetTree tree, std::string_view name)
{
	// Must be an owning reference: the parent may hold the only other one, and removal would then
	// destroy the widget.
	const Ref<Widget> widget = tree.find(name);
	if (widget)
		widget->removeFromParent();
	return widget;
}

void PageSetup::raise(WidgetTree tree, std::string_view name, float points)
{
	if (Widget* const widget = tree.find(name))
		widget->setPositionY(widget->getPositionY() + points);
}

void PageSetup::grow(WidgetTree tree, std::string_view name, float points)
{
	if (Widget* const widget = tree.find(name))
		widget->setSize(widget->getSize().width, widget->getSize().height + points);
}

void PageSetup::setChosen(Widget* tab, bool isChosen)
{
	if (!tab)
		return;
	tab->setFocused(isChosen);
	// Set both ways, so that a tab that is no longer chosen takes taps again.
	tab->setTouchable(!isChosen);
}

void PageSetup::setTap(WidgetTree tree, std::string_view name, Callback<Widget*> tap)
{
	if (Widget* const widget = tree.find(name)) {
		// Touch is switched on as well, since a plain image or label may not take any by itself.
		widget->setTouchable(true);
		widget->setTap(std::move(tap));
	}
}

void PageSetup::showHeader(const FooterSceneMainLayerBase& page, std::string_view panel, std::optional<int> backPageID)
{
	const WithFooterScene* const hub = page.getWithFooterScene();
	FooterSceneHeader* const header = hub ? hub->getHeader() : nullptr;
	if (!header)
		return;
	// Without a new ID the header's own value is written back, which leaves it unchanged.
	header->backPageID = backPageID.value_or(header->backPageID);
	header->setHeaderLayer(panel);
	header->updateLayer();
}
