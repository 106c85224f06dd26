// A source in JSON that knows on which line each of its values begins, for messages that lead there.
#pragma once

#include <ios>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

namespace content {

class JsonSource {
public:
	using Json = nlohmann::ordered_json;
	/// From the top to a value, by members and places in lists: {"rows", 3}.
	using Way = std::vector<Json>;

	/// `path` is for messages. Fails where the text isn't JSON, and where a member stands twice: one would be lost.
	JsonSource(std::string path, std::string text);

	const Json& get() const { return json_; }

	/// "tables/item_data.json:12"; the first line for what isn't there.
	std::string getPlace(const Way& way) const;
	[[noreturn]] void fail(const Way& way, const std::string& message) const;

private:
	std::string getLine(std::streamoff position) const;

	std::string path_, text_;
	std::map<Way, std::streamoff> positions_;
	Json json_;
};

/// What went wrong, without the JSON library's own number for it.
std::string getReason(const std::exception& error);

} // namespace content
