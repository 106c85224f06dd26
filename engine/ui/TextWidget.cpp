/*
 * Lays a text out whenever something about it changes and keeps the result, so that drawing only
 * has to place it. The setters return early when nothing changes; otherwise they store the new
 * value and end in `set()`, which rebuilds `typeset_` and may take the widget's size from it.
 * TextField adds only stored properties.
 */
#include "engine/graphics/Canvas.h"
#include "engine/ui/Widgets.h"

namespace engine {

Ref<TextWidget> TextWidget::create(std::string_view text, std::string_view font, float size)
{
	const Ref<TextWidget> widget = make<TextWidget>();
	widget->style_.font = font;
	widget->style_.size = size;
	widget->setText(text);
	return widget;
}

TextWidget::TextWidget() = default;

void TextWidget::set()
{
	typeset_ = text_.empty() && boxKept_ ? nullptr : Typeset::create(text_, style_);
	// A kept box of 200 × 0 fixes no height, so the size still comes from the typeset text. The
	// base `setSize` is called because the override would mark the box as kept and come back here.
	if (!boxKept_ || style_.box.height <= 0)
		Widget::setSize(typeset_ ? typeset_->getSize() : style_.box);
}

void TextWidget::setText(std::string_view text)
{
	if (text_ == text && (typeset_ || text.empty()))
		return;
	text_ = text;
	set();
}

void TextWidget::setBoxKept(bool kept)
{
	if (boxKept_ == kept)
		return;
	boxKept_ = kept;
	// The box starts at the size shown now, so keeping it makes no jump.
	style_.box = kept ? getSize() : Size();
	set();
}

void TextWidget::setSize(Size size)
{
	if (boxKept_ && style_.box == size)
		return;
	boxKept_ = true;
	style_.box = size;
	Widget::setSize(size);
	set();
}

void TextWidget::setFont(std::string_view name)
{
	if (style_.font == name)
		return;
	style_.font = name;
	set();
}

void TextWidget::setFontSize(float size)
{
	if (style_.size == size)
		return;
	style_.size = size;
	set();
}

void TextWidget::setAlign(Align align)
{
	if (style_.align == align)
		return;
	style_.align = align;
	set();
}

void TextWidget::setVerticalAlign(VerticalAlign align)
{
	if (style_.verticalAlign == align)
		return;
	style_.verticalAlign = align;
	set();
}

void TextWidget::draw(Canvas& canvas)
{
	const int opacity = typeset_ && !text_.empty() ? getShownOpacity() : 0;
	if (opacity == 0)
		return;
	const Transform transform = canvas.getTransform();
	const Rect rect = getOwnRect();
	// The typeset text is drawn from the rectangle's corner; the canvas gets its old transform
	// back afterwards.
	canvas.setTransform(transform * Transform{.tx = rect.x, .ty = rect.y});
	typeset_->draw(canvas, getShownColor(), std::uint8_t(opacity));
	canvas.setTransform(transform);
}

Ref<Widget> TextWidget::createSame() const
{
	return make<TextWidget>();
}

void TextWidget::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	if (const auto* text = as<const TextWidget>(&other)) {
		text_ = text->text_;
		style_ = text->style_;
		boxKept_ = text->boxKept_;
		// Sharing is enough: `set()` replaces the pointer and leaves the other widget's typeset
		// text alone.
		typeset_ = text->typeset_;
	}
}

// --- TextField -------------------------------------------------------------------------------------------------------

Ref<TextField> TextField::create()
{
	return make<TextField>();
}

TextField::TextField()
{
	setTouchable(true);
}

Ref<Widget> TextField::createSame() const
{
	return make<TextField>();
}

void TextField::copyFrom(const Widget& other)
{
	TextWidget::copyFrom(other);
	if (const auto* field = as<const TextField>(&other)) {
		placeholder_ = field->placeholder_;
		longest_ = field->longest_;
		masked_ = field->masked_;
	}
}

} // namespace engine
