// Reads the server's replies and the master tables into a tree of values.
//
// Numbers become Doubles, null a GQNull. True and false are dropped, as a key or as an element: flags of the server are
// numbers. Keys keep the order of the text; one that comes twice has the later value and the later place.
//
// The client's own JSON texts go through util/PicoJson.h, which keeps truth values and sorts keys.
#pragma once

#include "util/Game.h"

#include <rapidjson/fwd.h>

class QVJsonParser {
public:
	/// The object at the root; null, with a log line, for broken text, and null for any other root. The text is read
	/// where it lies: whoever doesn't need it any more hands it over.
	static Ref<Dictionary> parse(std::string json);

	/// One value of a parsed document by the same rules; null for a dropped one, or one of another kind.
	static Ref<Object> parseValue(const rapidjson::Value& value);
	static Ref<Dictionary> parseObject(const rapidjson::Value& value);
	static Ref<Array> parseArray(const rapidjson::Value& value);

	/// Logs a value's kind, for developers.
	static void testis(const rapidjson::Value& value);
};
