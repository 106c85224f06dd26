// Text set in lines and ready to be drawn. Equal texts share one setting, and all texts share their glyphs, so an
// unchanged text costs next to nothing.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/graphics/Letters.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Canvas;

enum class Align { left = 0, center = 1, right = 2 };
enum class VerticalAlign { top = 0, middle = 1, bottom = 2 };

struct TextStyle {
	/// Any name; all lead to the program's Japanese font with its emoji fallback.
	std::string font = {};
	float size = 20;
	/// 0 × 0: the size follows the text. (w, 0): wraps at w, the height follows. (w, h): fixed.
	Size box = {};
	Align align = Align::left;
	VerticalAlign verticalAlign = VerticalAlign::top;

	bool operator==(const TextStyle&) const = default;
};

class Typeset : public Object {
public:
	/// Never null. The size is right at once. Bytes that are no UTF-8, such as a character cut at the end, are left
	/// out.
	static Ref<Typeset> create(std::string_view text, const TextStyle& style);

	/// The box, or what the text takes. A line's height depends on font and size only.
	Size getSize() const { return size_; }
	int getLineCount() const { return lines_; }

	/// With its lower left corner at (0, 0) of the canvas's transform. Emoji keep their own colours.
	void draw(Canvas& canvas, Color color, std::uint8_t opacity) const;

private:
	Typeset() = default;
	friend struct Typesetter;
	void prepare(float scale) const;

	std::string text_;
	TextStyle style_;
	Size size_;
	int lines_ = 0;
	struct Placed {
		Ref<Letter> letter;
		Point pen; // on the base line
	};
	std::vector<Placed> letters_;

	/// The letters' pictures for the window's scale, made when the text is first drawn with it.
	struct Drawn {
		Ref<Letter> letter;
		Rect to;
	};
	mutable std::vector<Drawn> drawn_;
	mutable float scale_ = 0;
};

/// The height of one line.
float getLineHeight(std::string_view font, float size);

/// Forgets settings and glyphs that nothing shows.
void purgeTypesets();

} // namespace engine
