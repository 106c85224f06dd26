// A plain JSON tree to walk by first child and next sibling.
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct JsonTree {
	enum class Kind { null, truth, number, text, array, object };

	Kind kind = Kind::null;
	std::string name; // of a member of an object
	std::string text;
	int integer = 0;
	float number = 0; // single precision, on which readers rely
	std::unique_ptr<JsonTree> firstChild, nextSibling;

	~JsonTree();

	/// Null for broken text, or one nested deeper than 512 levels.
	static std::unique_ptr<JsonTree> parse(std::string_view json);
};

} // namespace engine
