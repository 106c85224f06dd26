#include "server/Chat.h"

#include "server/World.h"

#include "engine/base/Utf8.h"

#include <algorithm>
#include <ctime>

namespace server {

namespace {

constexpr std::size_t newest = 30, mostKept = 300;
constexpr int longestText = 200; // characters

std::string escape(std::string_view text)
{
	std::string escaped;
	for (char c : engine::utf8::cut(text, 0, longestText))
		switch (c) {
		case '&':
			escaped += "&amp;";
			break;
		case '<':
			escaped += "&lt;";
			break;
		case '>':
			escaped += "&gt;";
			break;
		case '"':
			escaped += "&quot;";
			break;
		case '\'':
			escaped += "&#39;";
			break;
		default:
			escaped += c;
		}
	return escaped;
}

/// The client reads it as the machine's standard time, also while clocks there are an hour ahead.
std::string writeDate(std::time_t time)
{
	std::tm parts{};
	localtime_r(&time, &parts);
	const std::time_t standard = time + parts.tm_gmtoff - (parts.tm_isdst > 0 ? 3600 : 0);
	char date[20] = "";
	std::strftime(date, sizeof date, "%Y-%m-%d %H:%M:%S", gmtime_r(&standard, &parts));
	return date;
}

} // namespace

void Chat::add(const std::string& room, const std::string& name, const std::string& tag, const std::string& text,
               std::int64_t time)
{
	Json& messages = rooms_[room];
	if (!messages.is_array())
		messages = Json::array();
	// The first number begins at the clock, in minutes since 2024: a client remembers what it has read, and numbers
	// must rise even when the rooms have been lost. It reads no negative ones, so earlier clocks count as that year's.
	const int last =
	    messages.empty() ? int((time - 1704067200) / 60) : std::stoi(getText(messages.back(), "messageNumber"));
	const int number = std::max(last, 0) + 1;
	messages.push_back({{"messageNumber", std::to_string(number)},
	                    {"messageData", text},
	                    {"nickName", name},
	                    {"tagName", tag},
	                    {"createAt", writeDate(time)}});
	if (messages.size() > mostKept)
		messages.erase(messages.begin());
}

void Chat::begin(const std::string& room, const Json& messages, std::int64_t now)
{
	if (room.empty() || rooms_.contains(room))
		return;
	std::int64_t time = now - std::int64_t(messages.size() + 1) * 240;
	for (const Json& message : messages)
		add(room, getText(message, "name"), getText(message, "tag"), getText(message, "text"), time += 240);
}

std::string Chat::answer(const Speaker& speaker, const std::string& address, std::string_view path, int from,
                         const std::string& body, std::int64_t now)
{
	if (path == "/user") {
		Json entry = Json::array();
		if (!speaker.room.empty())
			entry.push_back({{"chatEndPointUrl", address}, {"chatId", speaker.room}});
		return Json{{"chatEntry", std::move(entry)}, {"friendEntry", Json::array()}}.dump();
	}
	const std::string messages = "/chat/message/" + speaker.room;
	if (path.starts_with("/chat/message/") && path != messages && path != messages + "/0")
		return Json{{"errorCode", "2017"}}.dump(); // the room of a guild that he has left: the client starts anew
	if (speaker.room.empty() || !path.starts_with(messages))
		return Json{{"chatId", speaker.room}}.dump();
	if (path.substr(messages.size()) == "/0") {
		const Json posted = parse(body);
		if (posted.is_object())
			add(speaker.room, speaker.name, speaker.tag, escape(getText(posted, "messageData")), now);
		return Json{{"messageStatus", "0"}}.dump();
	}
	Json found = Json::array();
	const Json& all = rooms_[speaker.room];
	for (std::size_t i = from > 0 || all.size() < newest ? 0 : all.size() - newest; i < all.size(); ++i)
		if (std::stoi(getText(all[i], "messageNumber")) >= from)
			found.push_back(all[i]);
	return Json{{"entry", std::move(found)}}.dump(-1, ' ', false, Json::error_handler_t::replace);
}

} // namespace server
