// What the server can do wrong on purpose, so that tests and players see how the client takes it.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace server {

struct Trouble {
	enum class Kind {
		slow,        ///< half a second late, then right
		cutOff,      ///< half of the body, then the connection is gone
		silent,      ///< half of the body, then nothing, and the connection stays
		badStatus,   ///< 503 with an error page
		garbage,     ///< 200 with bytes that mean nothing
		empty,       ///< 200 without a body
		maintenance, ///< these four are answers of the game: error codes 9001, 9003, 9002 and 9000
		oldVersion,
		dataUpdate,
		fatal,
		answer, ///< the game isn't asked: `text` is the reply
	};

	Kind kind = Kind::slow;
	std::string where; ///< part of the address, such as "dllist.txt" or "/protocol/"; "" is everywhere
	int times = -1;    ///< how many requests it meets; -1 is all of them
	std::string text = "";

	/// From "kind", "kind:where" or "kind:where:times", with the names above; none for anything else.
	static std::optional<Trouble> parse(std::string_view text);
};

} // namespace server
