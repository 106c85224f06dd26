/*
 * Parses JSON text from outside without throwing, after a cheap scan for nesting depth has kept
 * too deep a text from the recursive work.
 */
#include "server/Json.h"

#include <algorithm>

namespace server {

/// In JSON; what is none isn't parsed beyond its first mistake.
static int measureDepth(std::string_view text)
{
	int depth = 0, deepest = 0;
	bool isInText = false;
	for (std::size_t i = 0; i < text.size(); ++i) {
		const char letter = text[i];
		// A backslash inside a text skips the next letter, so `\"` doesn't end it.
		if (letter == '"')
			isInText = !isInText;
		else if (isInText)
			i += letter == '\\';
		else if (letter == '[' || letter == '{')
			deepest = std::max(deepest, ++depth);
		else if (letter == ']' || letter == '}')
			--depth;
	}
	return deepest;
}

Json parse(std::string_view text, int deepest)
{
	return measureDepth(text) > deepest ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

} // namespace server
