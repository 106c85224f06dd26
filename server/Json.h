// The server's data. Keys that are numbers stand in order of number, as a client wants its cards and presents; a
// reference to a value holds as long as the value does.
#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string_view>

namespace server {

struct KeyOrder {
	using is_transparent = void;

	bool operator()(std::string_view a, std::string_view b) const
	{
		const bool isNumber = isDigits(a);
		if (isNumber != isDigits(b))
			return isNumber;
		return isNumber && a.size() != b.size() ? a.size() < b.size() : a < b;
	}

private:
	static bool isDigits(std::string_view text)
	{
		for (const char letter : text)
			if (letter < '0' || letter > '9')
				return false;
		return !text.empty();
	}
};

template <class Key, class Value, class, class Allocator>
using JsonObject = std::map<Key, Value, KeyOrder, Allocator>;
using Json = nlohmann::basic_json<JsonObject>;

/// For every text from outside: a discarded value when it is no JSON, or nested deeper than anything of ours. What
/// copies, compares and writes trees calls itself for each level. A file that keeps such texts may be deeper than they.
Json parse(std::string_view text, int deepest = 50);

} // namespace server
