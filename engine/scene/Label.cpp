/*
 * Two nodes that show text. The first hands its text and style to a Typeset, made anew whenever
 * either changes, and takes its content size from it, so drawing only has to pass on colour and
 * opacity. The second needs no layout: its size is the character count times the cell size, and
 * the cells are picked from the texture on every draw. Both use the colour and opacity that Node
 * has worked out from the parents.
 */
#include "engine/scene/Label.h"

#include "engine/base/Utf8.h"
#include "engine/graphics/Canvas.h"

namespace engine {

namespace {

constexpr Point middle{0.5f, 0.5f};

Color tint(Color color, Color by)
{
	// Adding 127 rounds to the nearest value, so 255 leaves the other colour as it is: (255 * 90 +
	// 127) / 255 = 90.
	const auto mix = [](int a, int b) { return std::uint8_t((a * b + 127) / 255); };
	return {mix(color.r, by.r), mix(color.g, by.g), mix(color.b, by.b)};
}

} // namespace

// --- Label -----------------------------------------------------------------------------------------------------------

Label::Label()
{
	setAnchorPoint(middle);
	set();
}

Ref<Label> Label::create(std::string_view text, const TextStyle& style)
{
	return make<Label>(text, style);
}

Ref<Label> Label::create(std::string_view text, std::string_view font, float size)
{
	TextStyle style;
	style.font = font;
	style.size = size;
	return create(text, style);
}

bool Label::init(std::string_view text, const TextStyle& style)
{
	text_ = text;
	style_ = style;
	set();
	return true;
}

void Label::set()
{
	typeset_ = Typeset::create(text_, style_);
	setContentSize(typeset_->getSize());
}

void Label::setText(std::string_view text)
{
	if (text == text_)
		return;
	text_ = text;
	set();
}

void Label::setStyle(const TextStyle& style)
{
	if (style == style_)
		return;
	style_ = style;
	set();
}

void Label::setFontSize(float size)
{
	// Changed in a copy, because `setStyle` compares with `style_`; writing there first would look
	// like no change and skip the new layout.
	TextStyle style = style_;
	style.size = size;
	setStyle(style);
}

void Label::setAlign(Align align)
{
	TextStyle style = style_;
	style.align = align;
	setStyle(style);
}

int Label::getLineCount() const
{
	// The constructor has run `set` already, so there is a layout to ask even before `init`.
	return typeset_->getLineCount();
}

void Label::draw(Canvas& canvas)
{
	typeset_->draw(canvas, tint(fill_, getShownColor()), std::uint8_t(getShownOpacity()));
}

// --- DigitLabel ------------------------------------------------------------------------------------------------------

DigitLabel::DigitLabel()
{
	setAnchorPoint(middle);
}

Ref<DigitLabel> DigitLabel::create(std::string_view text, std::string_view sheet, int cellWidth, int cellHeight,
                                   char firstCharacter)
{
	return make<DigitLabel>(text, sheet, cellWidth, cellHeight, firstCharacter);
}

bool DigitLabel::init(std::string_view text, std::string_view sheet, int cellWidth, int cellHeight, char firstCharacter)
{
	sheet_ = sheet;
	texture_ = textures::load(sheet);
	cellWidth_ = cellWidth;
	cellHeight_ = cellHeight;
	first_ = firstCharacter;
	// With the old text gone, `setText` can't skip the new size when `init` brings the same text
	// again. An empty text does return early there, hence the size set here first.
	text_.clear();
	setContentSize(0, float(cellHeight));
	setText(text);
	return true;
}

void DigitLabel::setText(std::string_view text)
{
	if (text == text_)
		return;
	text_ = text;
	setContentSize(float(cellWidth_) * float(utf8::count(text)), float(cellHeight_));
}

void DigitLabel::drawDigits(Canvas& canvas, const Texture* texture, std::string_view text, int cellWidth,
                            int cellHeight, char firstCharacter, Color color, std::uint8_t opacity)
{
	// Also keeps the divisions below from dividing by zero.
	if (!texture || cellWidth <= 0 || cellHeight <= 0)
		return;
	const int columns = texture->getWidth() / cellWidth, rows = texture->getHeight() / cellHeight;
	const float width = float(cellWidth), height = float(cellHeight);
	Rect to{0, 0, width, height};
	// One step is a whole UTF-8 character, not a byte. Moving `to` in the loop header lets a
	// skipped character advance as well.
	for (std::size_t at = 0; at < text.size(); at += utf8::getCharacterLength(text, at), to.x += width) {
		// Only the first byte counts. In a sheet that starts at '0' and has 4 columns, '7' is cell
		// 55 - 48 = 7: column 3, row 1.
		const int cell = std::uint8_t(text[at]) - std::uint8_t(firstCharacter);
		if (cell < 0 || cell >= columns * rows)
			continue;
		const Rect from{float(cell % columns) * width, float(cell / columns) * height, width, height};
		canvas.drawPart(*texture, from, to, {color, opacity});
	}
}

void DigitLabel::draw(Canvas& canvas)
{
	drawDigits(canvas, texture_, text_, cellWidth_, cellHeight_, first_, getShownColor(),
	           std::uint8_t(getShownOpacity()));
}

} // namespace engine
