/*
 * Draws a bar with a handle and turns a finger's place along it into a value from 0 to 100,
 * through `follow` and `setPercent` on the press and each move.
 */
#include "engine/ui/Widgets.h"

namespace engine {

Ref<Slider> Slider::create()
{
	return make<Slider>();
}

Slider::Slider()
{
	setTouchable(true);
}

void Slider::setPictures(std::string_view bar, std::string_view handle, PictureFrom from)
{
	// A name that finds nothing leaves the old picture, unless the name is empty.
	if (Frame frame = Picture::find(bar, from).frame; frame || bar.empty())
		bar_.frame = std::move(frame);
	if (Frame frame = Picture::find(handle, from).frame; frame || handle.empty())
		handle_.frame = std::move(frame);
	if (bar_.frame)
		setSize(bar_.frame.getSize());
}

void Slider::setPercent(float percent)
{
	// Written so that NaN becomes 0 as well.
	percent_ = percent > 0 ? std::min(percent, 100.f) : 0;
}

void Slider::follow(const Touch& touch)
{
	const Rect rect = getOwnRect();
	// Without a width there is nothing to divide by. A touch 50 along a bar of 200 gives 25.
	if (rect.width > 0)
		setPercent((touch.getLocationIn(this).x - rect.x) / rect.width * 100);
}

bool Slider::touchBegan(Touch& touch)
{
	// Comes first, so that whatever the base class calls finds the new value.
	follow(touch);
	return Widget::touchBegan(touch);
}

void Slider::touchMoved(Touch& touch)
{
	follow(touch);
	Widget::touchMoved(touch);
}

void Slider::draw(Canvas& canvas)
{
	const Rect rect = getOwnRect();
	const Color color = getShownColor();
	const int opacity = getShownOpacity();
	bar_.draw(canvas, rect, color, opacity);
	const Size size = handle_.frame.getSize();
	// Centred on the value, so half of the handle sticks out at 0 and at 100.
	handle_.draw(canvas,
	             {rect.x + rect.width * percent_ / 100 - size.width / 2, rect.getCenter().y - size.height / 2,
	              size.width, size.height},
	             color, opacity);
}

Ref<Widget> Slider::createSame() const
{
	return make<Slider>();
}

void Slider::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	if (const auto* slider = as<const Slider>(&other)) {
		bar_ = slider->bar_;
		handle_ = slider->handle_;
		percent_ = slider->percent_;
	}
}

} // namespace engine
