// One request of one player while it is answered.
//
// What the player has is a tree like the client's data pool, "pool". A handler changes it and says what goes into the
// reply. If it refuses, nothing has happened.
#pragma once

#include "server/Form.h"
#include "server/Json.h"
#include "server/World.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace server {

/// Thrown to refuse a request; the client shows it in a dialog.
struct Refusal {
	int code;
	std::string title, text;
};

struct Visit {
	const World& world;
	const Form& form;
	std::int64_t now;
	Json& pool;  ///< what the client may see, in its own form
	Json& notes; ///< what only the server knows
	Json reply = Json::object();

	/// Copies a branch of the pool into the reply, "pc.coin"; null when it is gone. With "#" in front the client
	/// replaces what it has instead of adding to it: for tables that have lost entries.
	void send(std::string_view path);

	[[noreturn]] void refuse(std::string text, std::string title = "確認") const;
};

using Handler = void (*)(Visit&);
/// By path in small letters without the final "/".
using Handlers = std::map<std::string, Handler, std::less<>>;

} // namespace server
