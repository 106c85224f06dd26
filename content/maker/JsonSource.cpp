/*
 * Parses JSON and, while the parser walks through the text, notes how far the stream has come at
 * each member and list element. Later checks name a value by its way from the top, and the noted
 * position becomes a line by counting the newlines before it. The text is kept for that count.
 */
#include "content/maker/JsonSource.h"

#include "content/maker/Plan.h"

#include <algorithm>
#include <sstream>

namespace content {

JsonSource::JsonSource(std::string path, std::string text) : path_(std::move(path)), text_(std::move(text))
{
	using Event = Json::parse_event_t;
	std::istringstream stream(text_);
	Way way; // to the value that is read; a list begins before its first place
	auto note = [&](int, Event event, const Json& value) {
		if (event == Event::object_end || event == Event::array_end) {
			way.pop_back();
			return true;
		}
		const bool isInList = !way.empty() && way.back().is_number();
		// For {"rows": [5, 6]} the way grows to {"rows", -1}; 5 turns the last step into 0 and 6
		// into 1. In an object the key replaces the last step instead.
		if (isInList || event == Event::key) {
			way.back() = isInList ? Json(way.back().get<int>() + 1) : value;
			if (!positions_.emplace(way, stream.tellg()).second)
				throw Failure(getLine(stream.tellg()) + ": " + value.dump() + " stands here a second time");
		}
		if (event == Event::object_start || event == Event::array_start)
			way.push_back(event == Event::array_start ? Json(-1) : Json(""));
		return true;
	};
	try {
		json_ = Json::parse(stream, note);
	} catch (const Json::parse_error& error) {
		// The library counts bytes from 1, positions here from 0.
		throw Failure(getLine(std::streamoff(error.byte) - 1) + ": " + getReason(error));
	}
}

std::string JsonSource::getLine(std::streamoff position) const
{
	return path_ + ":" + std::to_string(1 + std::count(text_.begin(), text_.begin() + position, '\n'));
}

std::string JsonSource::getPlace(const Way& way) const
{
	const auto found = positions_.find(way);
	return getLine(found == positions_.end() ? 0 : found->second);
}

void JsonSource::fail(const Way& way, const std::string& message) const
{
	throw Failure(getPlace(way) + ": " + message);
}

std::string getReason(const std::exception& error)
{
	const std::string text = error.what();
	return text.starts_with("[json.") ? text.substr(text.find("] ") + 2) : text;
}

} // namespace content
