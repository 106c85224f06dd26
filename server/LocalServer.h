// The game's server in small, so that the client can be played and tested with nothing else: real HTTP, the real
// cipher, the sample world of content/ to download and to play in.
//
//     server::LocalServer server;
//     if (server.start({.content = "build/release/content", .memory = folders::getData() + "/server"}))
//         setenv("VELMORA_LOGIN_HOST", server.getAddress().c_str(), 1);
//
// It works on threads of its own and shares nothing with the game. It is meant for one machine: it listens to this
// machine only and keeps account keys in a plain file.
#pragma once

#include "server/Trouble.h"

#include <memory>
#include <string>

namespace server {

class LocalServer {
public:
	struct Options {
		/// The built sample world: "served" is what the client downloads, "server" what the server itself reads.
		std::string content = "";
		/// The folder in which players and the numbers of files are kept; "" forgets them at the end.
		std::string memory = "";
		/// 0 takes any free port.
		int port = 0;
		/// The key of the body cipher; "" is the client's own (device::options::bodyCipherKey).
		std::string key = "";
		/// Small files travel in archives. Without it every file travels by itself.
		bool hasArchives = true;
	};

	LocalServer();
	~LocalServer();

	/// False, with one log line, when the content is missing or the port is taken.
	bool start(const Options& options);
	/// "http://127.0.0.1:40123", without a final "/"; "" when it isn't running.
	std::string getAddress() const;
	/// Returns when the last request has been answered.
	void stop();

	/// Goes wrong from now on. The first trouble whose place fits meets a request; `cure` ends them all.
	void cause(const Trouble& trouble);
	void cure();

private:
	struct Running;
	std::unique_ptr<Running> running_;
};

} // namespace server
