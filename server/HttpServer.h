// A small HTTP server for this machine, with bounds against strangers: any program here can reach it, and so can any
// web page that a browser shows here.
//
// One thread serves all connections and never waits for a client. Each connection brings one request: what a refused
// one leaves behind would otherwise be read as the next, which then looks like anybody's.
#pragma once

#include "server/Trouble.h"

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace server {

struct HttpRequest {
	std::string method, path, query; ///< the path without escapes, the query as it came
	std::string body;
	std::function<std::string(const char* name)> getHeader; ///< "" when it is missing
};

struct HttpReply {
	int status = 200;
	const char* type = "text/plain";
	std::shared_ptr<const std::string> body = std::make_shared<std::string>(); ///< many replies may share one
	/// The server does those that lie in the sending: `slow`, `cutOff` and `silent`.
	std::optional<Trouble::Kind> trouble = std::nullopt;
};

class HttpServer {
public:
	/// Called on the server's thread, and all clients wait for it.
	using Handler = std::function<HttpReply(const HttpRequest&)>;

	/// A client may take so long for the whole request, and then for each further piece of the answer.
	explicit HttpServer(Handler handler, std::chrono::seconds patience = std::chrono::seconds(10));
	/// Returns when no request is worked on any more. Whoever is still sending one, or reading its answer, is cut off.
	~HttpServer();
	HttpServer(const HttpServer&) = delete;
	HttpServer& operator=(const HttpServer&) = delete;

	/// Its address, such as "http://127.0.0.1:40123"; "" when the port can't be had. 0 takes any free one.
	std::string bind(int port);
	/// Answers from now on, also those who have come since `bind`.
	void start();

private:
	struct Running;
	const std::unique_ptr<Running> running_;
};

} // namespace server
