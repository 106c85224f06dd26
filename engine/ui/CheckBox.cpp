/*
 * A box that a touch switches on and off, drawn as a box picture with a cross over it while it is
 * selected. touchEnded flips the state and reports it to the listener; draw reads the state and
 * chooses among usual, pressed and disabled pictures, with grey ones where a disabled picture is
 * missing.
 */
#include "engine/ui/Widgets.h"

namespace engine {

Ref<CheckBox> CheckBox::create()
{
	return make<CheckBox>();
}

CheckBox::CheckBox()
{
	setTouchable(true);
}

void CheckBox::setPictures(std::string_view box, std::string_view cross, PictureFrom from)
{
	// A name that isn't found leaves the former frame in place.
	if (Frame frame = Picture::find(box, from).frame; frame || box.empty())
		box_.frame = std::move(frame);
	if (Frame frame = Picture::find(cross, from).frame; frame || cross.empty())
		cross_.frame = std::move(frame);
	// The box alone gives the size; the cross has no say in it.
	if (box_.frame)
		setSize(box_.frame.getSize());
}

void CheckBox::touchEnded(Touch& touch)
{
	// The listener may let go of the last other reference, and the widget is still needed after
	// the event.
	const Ref<CheckBox> self(this);
	if (isHit(touch.getLocation())) {
		// Flipped before the event, so that a listener that asks sees the new state.
		selected_ = !selected_;
		event_(this, selected_ ? Event::selected : Event::unselected);
	}
	Widget::touchEnded(touch);
}

void CheckBox::draw(Canvas& canvas)
{
	const Rect rect = getOwnRect();
	const Color color = getShownColor();
	const int opacity = getShownOpacity();
	const auto draw = [&](const Picture& usual, const Picture& disabled) {
		// Crosses may be smaller than the box, or stick out of it.
		const Picture& picture = !isBright() && disabled.frame ? disabled : usual;
		// The address tells the box from the cross. The box fills the widget, the cross keeps its
		// own size around the middle: 50 wide on a box of 40, it begins at -5.
		const Size size = &usual == &box_ ? rect.getSize() : picture.frame.getSize();
		const Rect to{rect.getCenter().x - size.width / 2, rect.getCenter().y - size.height / 2, size.width,
		              size.height};
		(isBright() || disabled.frame ? picture : picture.getGrey()).draw(canvas, to, color, opacity);
	};
	if (isPressed() && isBright() && boxPressed_.frame)
		boxPressed_.draw(canvas, rect, color, opacity);
	else
		draw(box_, boxDisabled_);
	// After the box, so that it lies on top.
	if (selected_)
		draw(cross_, crossDisabled_);
}

Ref<Widget> CheckBox::createSame() const
{
	return make<CheckBox>();
}

void CheckBox::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	if (const auto* check = as<const CheckBox>(&other)) {
		box_ = check->box_;
		boxPressed_ = check->boxPressed_;
		boxDisabled_ = check->boxDisabled_;
		cross_ = check->cross_;
		crossDisabled_ = check->crossDisabled_;
		selected_ = check->selected_;
	}
}

} // namespace engine
