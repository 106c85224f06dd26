// Reads a JSON text into a tree whose leaves are all texts, as the tables on the disk are read.
//
// True is "1" and false "0"; null is left out. A number is its whole part ("2" for 2.5), or six decimals when that is 0
// ("0.250000", "0.000000"), in single precision.
#pragma once

#include "engine/storage/JsonTree.h"
#include "util/Game.h"

class GQJson {
public:
	/// A Dictionary, an Array or a Text; null for broken text.
	static Ref<Object> JSONObjectWithString(std::string_view json);
	/// The dictionary in a file; an empty one when the file is missing or broken.
	static Ref<Dictionary> readTable(const std::string& path);

	/// One node converted; a node that has a name comes in a dictionary, under that name.
	static Ref<Object> dictionaryWithJson(const JsonTree* node);
	/// One node; null for none and for JSON's null.
	static Ref<Object> parseValue(const JsonTree* node);
	/// All members from this one on.
	static Ref<Dictionary> parseObject(const JsonTree* firstMember);
	/// All elements of an array node.
	static Ref<Array> parseArray(const JsonTree* array);
};
