// Reads the client's own JSON texts: the version file, chat replies, battle tables, texts that hold JSON inside server
// data. Replies of the game server go through QVJsonParser.
//
// Numbers become Doubles, true and false Booleans, null a GQNull; keys come in order of their bytes. ZKNetConnection
// offers the same under the names parseJson and parseJsonArray.
#pragma once

#include "util/Game.h"

namespace picojson {
class value;
}

class PicoJson {
public:
	/// The object, or the array, at the root. Null, with a log line, for broken text, and null for any other root.
	static Ref<Dictionary> parseObject(std::string_view json);
	static Ref<Array> parseArray(std::string_view json);

	/// One value of a parsed document.
	static Ref<Object> toObject(const picojson::value& value);

	/// The document itself, for readers with other rules. After an error it holds what was read before, and the answer
	/// is "syntax error at line 3", without a word of the text, which may hold secrets. Empty when all is well.
	static std::string parse(std::string_view json, picojson::value& value);
};
