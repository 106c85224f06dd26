// The game behind the server: a reply for every request, and the players it remembers. Safe from any thread.
//
// A reply comes from two places: content/server/replies.json says what is always sent, and the families of handlers
// (Families.h) do what changes something.
#pragma once

#include "server/Chat.h"
#include "server/Player.h"
#include "server/Visit.h"

#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace server {

class Game {
public:
	/// Error codes that the client knows.
	enum Code {
		success = 0,
		refused = 1,
		unusableName = 3000,
		wrongName = 3001,
		accountGone = 3011,
		fatal = 9000,
		maintenance = 9001,
		dataUpdate = 9002,
		oldVersion = 9003
	};

	/// Where the server listens for the chat service, behind its address.
	static constexpr char chatPath[] = "/chatapi";

	struct Options {
		std::string content;  ///< the built sample world
		std::string memory;   ///< the file in which players are kept; "" for none
		std::string address;  ///< of the server, without a final "/"
		std::string pictures; ///< the address below which "/publicimg/" lies
		std::string dataVersion, pictureVersion;
		std::vector<std::string> pictureList;
	};
	/// False, with one log line, when the memory is there and can't be read.
	bool open(Options options);

	/// The reply to "login/createSession" and the like, as JSON text. `body` is the opened form.
	std::string answer(std::string_view path, std::string_view body);
	/// The chat service's reply; "" when the token is nobody's. Throws a Refusal when nothing can be kept.
	std::string answerChat(const std::string& token, std::string_view path, int from, const std::string& body);
	/// A reply with this error code.
	std::string refuse(int code) const;

	/// What LocalServer says of these.
	void changeWorld(std::string_view path, const Json& value);
	void changePlayers(std::string_view path, const Json& value);
	Json getPlayer(std::string_view path);

private:
	// A request works on a copy of its player. Only `keep` makes it last, so whatever is refused has not happened.

	/// The requests that come before a session; none for all others.
	std::optional<Player> enter(const std::string& path, const Form& form, std::int64_t now, Json& reply) const;
	Player takeOver(const Form& form, std::int64_t now) const;
	std::optional<Player> findByKey(const std::string& key) const;
	const Player& findPlayer(const Form& form) const;
	Player makePlayer(const std::string& key, const std::string& name, const std::string& sample,
	                  std::int64_t now) const;
	void startSession(Player& player) const;
	Json makeLoading() const;

	void keep(Player player);
	void keep(Chat chat);
	/// Refuses when the disk doesn't take it; then the file is as it was.
	void write(const std::string& name, const Json& value);

	Options options_;
	World world_;
	Chat chat_;
	std::mutex mutex_;
	std::map<std::string, Player> players_; // by id
	/// What stands in the file of players under each name, as JSON texts: a request writes only its own player anew.
	std::map<std::string, std::string> written_;
	std::string file_; // all of it; fresh memory for each request would cost more than the writing
};

} // namespace server
