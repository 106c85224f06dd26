// The game's server in small, so that the client can be played and tested with nothing else: real HTTP, the real
// cipher, the sample world of content/ to download and to play in.
//
//     server::LocalServer server;
//     if (server.start({.content = "build/release/content", .memory = folders::getData() + "/server"}))
//         setenv("VELMORA_LOGIN_HOST", server.getAddress().c_str(), 1);
//
// It works on a thread of its own and shares nothing with the game. It is meant for one machine: it listens to this
// machine only and keeps account keys in a plain file.
#pragma once

#include "server/Trouble.h"

#include <memory>
#include <string>
#include <vector>

namespace server {

class LocalServer {
public:
	struct Options {
		/// The built sample world: "served" is what the client downloads, "server" what the server itself reads.
		std::string content = "";
		/// The folder in which players and the numbers of files are kept; "" forgets them at the end.
		std::string memory = "";
		/// The highest number that the game has stored of these files. New ones lie above it, even when the memory is
		/// lost.
		int newestFile = 0;
		/// 0 takes any free port.
		int port = 0;
		/// The key of the body cipher; "" is the client's own (device::options::bodyCipherKey).
		std::string key = "";
		/// Small files travel in archives. Without it every file travels by itself.
		bool hasArchives = true;
		/// For `takeRequests`.
		bool notesRequests = false;
	};

	LocalServer();
	~LocalServer();

	/// False, with one log line, when the content is missing or the port is taken.
	bool start(const Options& options);
	/// "http://127.0.0.1:40123", without a final "/"; "" when it isn't running.
	std::string getAddress() const;
	/// Returns when no request is worked on any more.
	void stop();

	/// Goes wrong from now on. The first trouble whose place fits meets a request; `cure` ends them all.
	void cause(const Trouble& trouble);
	void cure();

	// --- behind the scenes, for walks; values are JSON texts ---------------------------------------------------------

	/// The game's reply to a form, without HTTP and cipher.
	std::string ask(const std::string& path, const std::string& form);
	/// The game's requests since the last time, each as "path?form".
	std::vector<std::string> takeRequests();
	/// Another value in a file of content/server ("war.state") or in a master table ("tables.card_data.101.cost").
	void changeWorld(const std::string& path, const std::string& value);
	/// Another value in what every player has ("pc.coin"), or in what the server has noted of him ("notes.guild").
	void changePlayers(const std::string& path, const std::string& value);
	/// Such a value of the first player; "null" when there is none.
	std::string getPlayer(const std::string& path);

private:
	struct Running;
	std::unique_ptr<Running> running_;
};

} // namespace server
