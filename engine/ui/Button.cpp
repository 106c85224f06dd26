/*
 * Draws a button from a normal, a pressed and a disabled picture with a title in its middle, and
 * lets it grow softly while it is pressed. The state of the widget decides in draw which picture
 * is used and what replaces a missing one. The laid-out title is kept in titleSet_: the title
 * setters drop it, and draw makes it again when it needs it. The zoom is handled around
 * Widget::visit, apart from the drawing itself.
 */
#include "engine/ui/Widgets.h"

namespace engine {

namespace {
constexpr float pressedZoom = 1.06f;
/// How much of a picture's own light is added to it when it is pressed and has no picture for that.
constexpr int pressedLight = 56;
constexpr Color disabledTitle{180, 180, 180};

Color mix(Color a, Color b)
{
	// Multiplies channel by channel, so 255 leaves the other value as it is and 200 with 180 gives
	// 141.
	return {std::uint8_t(a.r * b.r / 255), std::uint8_t(a.g * b.g / 255), std::uint8_t(a.b * b.b / 255)};
}
} // namespace

Ref<Button> Button::create()
{
	return make<Button>();
}

Ref<Button> Button::create(std::string_view normal, std::string_view pressed, std::string_view disabled,
                           PictureFrom from)
{
	const Ref<Button> button = make<Button>();
	button->setPictures(normal, pressed, disabled, from);
	return button;
}

Button::Button()
{
	setTouchable(true);
}

void Button::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled, PictureFrom from)
{
	setNormalPicture(normal, from);
	setPressedPicture(pressed, from);
	setDisabledPicture(disabled, from);
}

void Button::change(Picture& picture, std::string_view name, PictureFrom from)
{
	// A name that isn't found keeps the frame so far, while for an empty name the result is taken
	// even if it is nothing. Only the frame changes; the picture's other properties stay.
	if (Frame frame = Picture::find(name, from).frame; frame || name.empty())
		picture.frame = std::move(frame);
}

void Button::setNormalPicture(std::string_view name, PictureFrom from)
{
	change(normal_, name, from);
	// The button takes the size of its normal picture, except when its size is fixed or the
	// picture is a nine-slice, which is made to be stretched.
	if (normal_.frame && !fixedSize_ && !normal_.nineSlice)
		setSize(normal_.frame.getSize());
}

void Button::setPressedPicture(std::string_view name, PictureFrom from)
{
	change(pressed_, name, from);
}

void Button::setDisabledPicture(std::string_view name, PictureFrom from)
{
	change(disabled_, name, from);
}

void Button::setTitle(std::string_view text)
{
	// The same title again keeps the finished layout.
	if (title_ == text)
		return;
	title_ = text;
	titleSet_ = nullptr;
}

void Button::setTitleStyle(std::string_view font, float size, Color color)
{
	titleFont_ = font;
	titleSize_ = size;
	titleColor_ = color;
	// Font and size are part of the layout, so it must be made anew.
	titleSet_ = nullptr;
}

void Button::draw(Canvas& canvas)
{
	const Rect rect = getOwnRect();
	const Color color = getShownColor();
	const int opacity = getShownOpacity();
	// Focus lights a button up like a press, but a dim button is not lit at all.
	const bool dim = !isBright(), lit = !dim && (isPressed() || isFocused());

	if (dim) {
		if (disabled_.frame)
			disabled_.draw(canvas, rect, color, opacity);
		else
			normal_.getGrey().draw(canvas, rect, color, opacity);
	} else if (lit && pressed_.frame) {
		pressed_.draw(canvas, rect, color, opacity);
	} else {
		normal_.draw(canvas, rect, color, opacity);
		// The normal picture is added onto itself with 56/255 of the opacity: 255 gives 56, 128
		// gives 28.
		if (lit)
			normal_.draw(canvas, rect, color, opacity * pressedLight / 255, false, false, Blend::add);
	}

	if (title_.empty() || opacity == 0)
		return;
	if (!titleSet_) {
		TextStyle style;
		style.font = titleFont_;
		style.size = titleSize_;
		titleSet_ = Typeset::create(title_, style);
	}
	const Transform transform = canvas.getTransform();
	const Point middle = rect.getCenter();
	const Size size = titleSet_->getSize();
	// Moves the origin so that the two middles meet: in a button 100 wide, a title 40 wide begins
	// at 30.
	canvas.setTransform(transform * Transform{.tx = middle.x - size.width / 2, .ty = middle.y - size.height / 2});
	titleSet_->draw(canvas, mix(mix(titleColor_, color), dim ? disabledTitle : Color()), std::uint8_t(opacity));
	canvas.setTransform(transform);
}

void Button::visit(Canvas& canvas)
{
	// Half of what is missing each time it is drawn: it grows and shrinks softly.
	const float goal = zoom_ && isPressed() ? pressedZoom : 1;
	// On the way from 1 to 1.06 it takes the values 1.03, 1.045, 1.0525 and 1.05625, then the goal
	// itself. Without that last jump the exact comparison with 1 below could fail long after the
	// button looks at rest.
	grown_ = std::abs(goal - grown_) < 0.005f ? goal : (grown_ + goal) / 2;
	if (grown_ == 1)
		return Widget::visit(canvas);

	const Transform transform = canvas.getTransform();
	const Point middle = getTransform().apply(getOwnRect().getCenter());
	// Zooms about the button's middle, which is given in the parent's coordinates: with the middle
	// at 100 and a zoom of 1.06 the shift is -6, and 100 * 1.06 - 6 is 100 again.
	canvas.setTransform(transform * Transform{grown_, 0, 0, grown_, middle.x * (1 - grown_), middle.y * (1 - grown_)});
	Widget::visit(canvas);
	canvas.setTransform(transform);
}

Ref<Widget> Button::createSame() const
{
	return Button::create();
}

void Button::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	// From another kind of widget only the common part is taken.
	if (const auto* button = as<const Button>(&other)) {
		normal_ = button->normal_;
		pressed_ = button->pressed_;
		disabled_ = button->disabled_;
		title_ = button->title_;
		titleFont_ = button->titleFont_;
		titleSize_ = button->titleSize_;
		titleColor_ = button->titleColor_;
		// Both buttons share the layout from here on. The setters replace the pointer and not what
		// it points to, so a new title on one leaves the other alone.
		titleSet_ = button->titleSet_;
		zoom_ = button->zoom_;
		fixedSize_ = button->fixedSize_;
	}
}

} // namespace engine
