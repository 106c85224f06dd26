// The words of layout files (docs/layouts.md) in one table. Reading the short form, checking a file and building from
// it all go by it.
#pragma once

#include "engine/base/Geometry.h"

#include <rapidjson/document.h>

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::layouts {

using Json = rapidjson::Value;

enum class Kind { panel, button, image, text, digits, bar, check, scroll, field, slider };

std::optional<Kind> findKind(std::string_view name);

struct Word {
	enum class Type {
		text,
		picture, // the name of a frame or a file
		pictureFile,
		number,
		whole,
		truth,
		color,  // "#rrggbb"
		pair,   // [x, y]
		size,   // [width, height], not negative
		rect,   // [x, y, width, height]
		scale,  // a number, or one for each direction
		choice, // one of `choices`
	};
	std::string_view name;
	Type type;
	unsigned kinds; // a bit for each kind
	float least = -mostNumber, most = mostNumber;
	std::string_view choices = {}; // "left|center|right"

	/// Beyond it nothing can be drawn, and arithmetic begins to go wrong.
	static constexpr float mostNumber = 1e7f;
};

/// A word of a widget of that kind, or null.
const Word* findWord(std::string_view name, Kind kind);
/// A word of a key of an animation, or null.
const Word* findKeyWord(std::string_view name);

/// What the word takes, for messages: "two numbers".
std::string describe(const Word& word);
bool fits(const Json& value, const Word& word);
/// The place of the text among the choices, from 0.
int getChoice(const Word& word, std::string_view text);
Color toColor(std::string_view hex);

/// A file is refused when it has more widgets, or nests them deeper.
constexpr int mostWidgets = 20000, mostLevels = 60;

/// All that is wrong with a parsed file, each with its place: "root/btn_ok: size takes two numbers". Unknown words are
/// reported only on demand: the game reads over them.
std::vector<std::string> findFaults(const Json& file, bool alsoUnknownWords);

} // namespace engine::layouts
