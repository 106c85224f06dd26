/*
 * A container that can fill its rectangle with a colour, lay a picture over it and clip what is
 * drawn within. draw paints the two backgrounds, and visit puts the clip around the whole of
 * Widget::visit.
 */
#include "engine/graphics/Canvas.h"
#include "engine/ui/Widgets.h"

namespace engine {

Ref<Panel> Panel::create()
{
	return make<Panel>();
}

Panel::Panel()
{
	setAnchorPoint(0, 0);
}

void Panel::setSize(Size size)
{
	// A content size that was set by itself stays: the children go on counting from where they did.
	if (getContentSize() == getSize())
		setContentSize(size);
	// Comes last, since the comparison above needs the old size.
	Widget::setSize(size);
}

void Panel::setBackground(Color color, int opacity)
{
	backgroundColor_ = color;
	backgroundOpacity_ = std::clamp(opacity, 0, 255);
}

void Panel::setBackground(Picture picture)
{
	background_ = std::move(picture);
}

void Panel::draw(Canvas& canvas)
{
	if (backgroundOpacity_ == 0 && !background_.frame)
		return;
	const Color color = getShownColor();
	const int opacity = getShownOpacity();
	if (backgroundOpacity_ > 0) {
		// Multiplies two values of 0 to 255 and brings them to 0 to 1: 255 and 128 give 32640 /
		// 65025, about 0.5.
		const auto channel = [](int own, int shown) { return float(own * shown) / (255 * 255); };
		canvas.fillRect(getOwnRect(), {channel(backgroundColor_.r, color.r), channel(backgroundColor_.g, color.g),
		                               channel(backgroundColor_.b, color.b), channel(backgroundOpacity_, opacity)});
	}
	background_.draw(canvas, getOwnRect(), color, opacity);
}

void Panel::visit(Canvas& canvas)
{
	if (!clipping_ || !isEnabled())
		return Widget::visit(canvas);
	// The canvas doesn't have this panel's own transform yet, so it is multiplied in here. Each
	// push needs its pop, or the clip would stay on for whatever is drawn next.
	canvas.pushClip((canvas.getTransform() * getTransform()).apply(getOwnRect()));
	Widget::visit(canvas);
	canvas.popClip();
}

Ref<Widget> Panel::createSame() const
{
	return Panel::create();
}

void Panel::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	// From a widget of another kind only the common part is taken.
	if (const auto* panel = as<const Panel>(&other)) {
		clipping_ = panel->clipping_;
		backgroundColor_ = panel->backgroundColor_;
		backgroundOpacity_ = panel->backgroundOpacity_;
		background_ = panel->background_;
	}
}

} // namespace engine
