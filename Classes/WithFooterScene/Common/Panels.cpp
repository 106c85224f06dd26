/*
 * Does the geometry for pages stacked from panels. A page typically takes a place from a mark,
 * adds a loaded panel there, and then grows or moves the others by the heights answered here.
 */
#include "Classes/WithFooterScene/Common/Panels.h"

#include "Classes/WithFooterScene/Common/PageSetup.h"
#include "engine/ui/ScrollView.h"

namespace panels {

Ref<Widget> load(std::string_view layout, std::string_view child)
{
	const Ref<Widget> part = PageSetup::takePart(layout, child);
	// The part still has its position from the layout file; it is reset so that the caller's place
	// counts from zero.
	part->setPosition(0, 0);
	return part;
}

Point getPlace(const Widget* widget)
{
	return widget ? widget->getPosition() : Point{};
}

float getHeight(const Widget* widget)
{
	return widget ? widget->getSize().height : 0;
}

Point takePlace(Widget* mark)
{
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

void moveDown(Widget* widget, float way)
{
	// The y axis points upwards, so going down subtracts: from 300 by 40 to 260.
	if (widget)
		widget->setPositionY(widget->getPositionY() - way);
}

void setHeight(Widget* widget, float height)
{
	if (widget)
		widget->setSize(widget->getSize().width, height);
}

void grow(Widget* widget, float more)
{
	setHeight(widget, getHeight(widget) + more);
}

float remove(Widget* widget)
{
	if (widget)
		widget->removeFromParent();
	return getHeight(widget);
}

void setScrollHeight(Widget* scrollView, Widget* content, float height)
{
	auto* const view = as<ScrollView>(scrollView);
	if (!view || !content)
		return;
	view->setInnerSize({view->getInnerSize().width, height});
	// The height is read back from the view, which may have kept a greater one than was asked for.
	content->setPositionY(view->getInnerSize().height);
}

} // namespace panels
