// Text on the stage. The size is right as soon as the text is set. Anchors start in the middle.
#pragma once

#include "engine/graphics/Frame.h"
#include "engine/graphics/Typeset.h"
#include "engine/scene/Node.h"

namespace engine {

class Label : public Node {
public:
	static Ref<Label> create(std::string_view text = {}, const TextStyle& style = {});
	static Ref<Label> create(std::string_view text, std::string_view font, float size);
	Label();
	bool init(std::string_view text, const TextStyle& style);

	void setText(std::string_view text);
	const std::string& getText() const { return text_; }

	void setStyle(const TextStyle& style);
	const TextStyle& getStyle() const { return style_; }
	void setFontSize(float size);
	void setAlign(Align align);

	/// The colour that shows; the node's own colour tints it.
	void setFillColor(Color color) { fill_ = color; }

	int getLineCount() const;

	void draw(Canvas& canvas) override;

private:
	void set();

	std::string text_;
	TextStyle style_;
	Color fill_;
	Ref<Typeset> typeset_;
};

/// Text from a sheet of equal cells that follow the character codes. A character outside the sheet, a blank too,
/// advances one cell and draws nothing.
class DigitLabel : public Node {
public:
	static Ref<DigitLabel> create(std::string_view text, std::string_view sheet, int cellWidth, int cellHeight,
	                              char firstCharacter);
	DigitLabel();
	bool init(std::string_view text, std::string_view sheet, int cellWidth, int cellHeight, char firstCharacter);

	void setText(std::string_view text);
	const std::string& getText() const { return text_; }
	const std::string& getSheet() const { return sheet_; }
	int getCellWidth() const { return cellWidth_; }
	int getCellHeight() const { return cellHeight_; }
	char getFirstCharacter() const { return first_; }

	/// Draws such a text with its lower left corner at (0, 0); also for widgets.
	static void drawDigits(Canvas& canvas, const Texture* texture, std::string_view text, int cellWidth, int cellHeight,
	                       char firstCharacter, Color color, std::uint8_t opacity);

	void draw(Canvas& canvas) override;

private:
	std::string text_, sheet_;
	Ref<Texture> texture_;
	int cellWidth_ = 0, cellHeight_ = 0;
	char first_ = '0';
};

} // namespace engine
