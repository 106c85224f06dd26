/*
 * Paints one rectangle in a colour whose alpha is kept as the widget's opacity and not beside the
 * other three channels. Giving it a rectangle also sets the widget's size. A copy takes two steps:
 * createSame makes a fresh widget, and copyFrom gives it colour and rectangle.
 */
#include "Classes/org/WidgetRect.h"

#include "engine/graphics/Canvas.h"

Ref<WidgetRect> WidgetRect::spriteWithSize(Size size)
{
	return spriteWithRect({0, 0, size.width, size.height});
}

Ref<WidgetRect> WidgetRect::spriteWithRect(const Rect& rect)
{
	Ref<WidgetRect> widget = create();
	widget->initWithRect(rect);
	return widget;
}

bool WidgetRect::initWithRectSize(Size size)
{
	return initWithRect({0, 0, size.width, size.height});
}

bool WidgetRect::initWithRect(const Rect& rect)
{
	rect_ = rect;
	setAnchorPoint(0, 0);
	setSize(rect.getSize());
	return true;
}

void WidgetRect::setColor4f(float red, float green, float blue, float alpha)
{
	red_ = red;
	green_ = green;
	blue_ = blue;
	setOpacity(toInt(alpha * 255) & 0xFF);
}

void WidgetRect::draw(Canvas& canvas)
{
	Widget::draw(canvas);
	// Opacity goes back from 0 to 255 to a fraction: 255 gives 1, 51 gives 0.2.
	canvas.fillRect(rect_, {red_, green_, blue_, float(getShownOpacity()) / 255});
}

Ref<Widget> WidgetRect::createSame() const
{
	return create();
}

void WidgetRect::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	if (const auto* const rect = as<const WidgetRect>(&other)) {
		red_ = rect->red_;
		green_ = rect->green_;
		blue_ = rect->blue_;
		rect_ = rect->rect_;
	}
}
