// The chat service: a room for each guild, spoken to over HTTP by a token that each player has.
#pragma once

#include "server/Json.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace server {

class Chat {
public:
	struct Speaker {
		std::string name, tag;
		std::string room; ///< the guild's id, "" for a player without one
	};

	/// Answers a request as JSON text. `address` is where the service is reached, `path` what follows it. `from` is the
	/// first message wanted, 0 for the newest ones; `body` the message that is posted.
	std::string answer(const Speaker& speaker, const std::string& address, std::string_view path, int from,
	                   const std::string& body, std::int64_t now);

	/// Puts the first messages into a room that has none.
	void begin(const std::string& room, const Json& messages, std::int64_t now);

	/// A word of the system, such as "<E:name>".
	void announce(const std::string& room, const std::string& text, std::int64_t now) { add(room, "", "", text, now); }

	/// All rooms, to be kept and given back.
	const Json& getRooms() const { return rooms_; }
	void setRooms(Json rooms) { rooms_ = std::move(rooms); }

private:
	void add(const std::string& room, const std::string& name, const std::string& tag, const std::string& text,
	         std::int64_t time);

	Json rooms_ = Json::object();
};

} // namespace server
