/*
 * Shows a text whose characters are cells of equal size in one picture. The widget's size follows
 * from the cell size and the length of the text, so both setText and setSheet work it out again.
 * The drawing is left to DigitLabel::drawDigits.
 */
#include "engine/scene/Label.h"
#include "engine/ui/Widgets.h"

namespace engine {

Ref<DigitWidget> DigitWidget::create(std::string_view text, std::string_view sheet, int cellWidth, int cellHeight,
                                     char firstCharacter)
{
	const Ref<DigitWidget> digits = make<DigitWidget>();
	digits->setSheet(sheet, cellWidth, cellHeight, firstCharacter);
	digits->setText(text);
	return digits;
}

DigitWidget::DigitWidget() = default;

void DigitWidget::setText(std::string_view text)
{
	text_ = text;
	// One cell for each byte: "125" with cells of 20 by 30 makes 60 by 30.
	setSize(float(cellWidth_) * float(text_.size()), float(cellHeight_));
}

void DigitWidget::setSheet(std::string_view sheet, int cellWidth, int cellHeight, char firstCharacter)
{
	// The same sheet is not loaded twice, but a texture that is still missing is asked for again.
	if (sheet_ != sheet || !texture_) {
		sheet_ = sheet;
		texture_ = textures::load(sheet);
	}
	cellWidth_ = cellWidth;
	cellHeight_ = cellHeight;
	first_ = firstCharacter;
	// Works out the size for the new cells. The copy keeps text_ from being assigned from a view
	// of itself.
	setText(std::string(text_));
}

void DigitWidget::draw(Canvas& canvas)
{
	const int opacity = texture_ && !text_.empty() ? getShownOpacity() : 0;
	if (opacity == 0)
		return;
	const Transform transform = canvas.getTransform();
	const Rect rect = getOwnRect();
	// drawDigits gets no position, so the origin is moved to the corner of the widget and put back
	// afterwards.
	canvas.setTransform(transform * Transform{.tx = rect.x, .ty = rect.y});
	DigitLabel::drawDigits(canvas, texture_, text_, cellWidth_, cellHeight_, first_, getShownColor(),
	                       std::uint8_t(opacity));
	canvas.setTransform(transform);
}

Ref<Widget> DigitWidget::createSame() const
{
	return make<DigitWidget>();
}

void DigitWidget::copyFrom(const Widget& other)
{
	Widget::copyFrom(other);
	// The fields are copied directly, not through the setters, so the texture is shared and not
	// loaded again.
	if (const auto* digits = as<const DigitWidget>(&other)) {
		text_ = digits->text_;
		sheet_ = digits->sheet_;
		texture_ = digits->texture_;
		cellWidth_ = digits->cellWidth_;
		cellHeight_ = digits->cellHeight_;
		first_ = digits->first_;
	}
}

} // namespace engine
