/*
 * Reads a trouble from text: "cutOff:dllist.txt:2" is cutOff for two requests to that address.
 */
#include "server/Trouble.h"

#include "engine/base/Strings.h"

namespace server {

std::optional<Trouble> Trouble::parse(std::string_view text)
{
	// In the order of Kind, since the index is cast to it; "answer" has no name here and can't be
	// parsed.
	static constexpr std::string_view names[] = {"slow",  "cutOff",      "silent",     "badStatus",  "garbage",
	                                             "empty", "maintenance", "oldVersion", "dataUpdate", "fatal"};
	const std::vector<std::string> words = engine::split(text, ":");
	for (std::size_t i = 0; i < std::size(names); ++i)
		if (!words.empty() && words[0] == names[i])
			return Trouble{Kind(i), words.size() > 1 ? words[1] : "",
			               words.size() > 2 ? engine::parseInt(words[2]) : -1};
	return std::nullopt;
}

} // namespace server
