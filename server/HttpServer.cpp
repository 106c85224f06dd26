#include "server/HttpServer.h"

#include "engine/base/Log.h"
#include "engine/base/Strings.h"

#include <algorithm>
#include <chrono>
#include <list>
#include <thread>

#define BOOST_ASIO_HAS_CO_AWAIT 1       // Boost 1.74 doesn't see that clang has coroutines
#define BOOST_ASIO_DISABLE_FENCED_BLOCK // one thread needs no fences, and GCC's thread checker doesn't know them
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/parser.hpp>
#include <curl/curl.h>

namespace server {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::use_awaitable;
using asio::ip::tcp;

namespace {

constexpr char host[] = "127.0.0.1";
constexpr std::size_t longestHead = 32 << 10, longestBody = 64 << 10; // the game needs a few KB
/// A game opens up to 64 at once, and several may play here. This also bounds how many of the game's files are open.
constexpr std::size_t mostConnections = 250;

using Clock = std::chrono::steady_clock;
using Head = http::request_parser<http::empty_body>;

std::string unescape(const std::string& text)
{
	int size = 0;
	const std::unique_ptr<char, void (*)(void*)> plain(
	    curl_easy_unescape(nullptr, text.c_str(), int(text.size()), &size), curl_free);
	return plain ? std::string(plain.get(), std::size_t(size)) : "";
}

/// Web pages of others may neither send forms to this machine nor reach it under a name of their own.
bool comesFromElsewhere(const http::fields& headers)
{
	const std::string to(headers[http::field::host]), name = to.substr(0, to.find(':'));
	return headers.count(http::field::origin) > 0 || (!to.empty() && name != host && name != "localhost");
}

/// The status with which a request is refused before its body comes, else 0.
int getRefusal(const Head& head)
{
	const auto& request = head.get();
	if (comesFromElsewhere(request))
		return 403;
	if (!request.target().starts_with('/'))
		return 400;
	if (request.method() == http::verb::get)
		return 0;
	if (request.method() != http::verb::post && request.method() != http::verb::put)
		return 405;
	// A body must say its length beforehand and travel as it is; ours all do.
	if (!head.content_length() || request.count(http::field::content_encoding) > 0)
		return 411;
	return *head.content_length() > longestBody ? 413 : 0;
}

} // namespace

struct HttpServer::Running {
	struct Client {
		tcp::socket socket;
		Clock::time_point end; ///< until then he must have sent his request, or taken a further piece of the answer
	};

	const Handler handler;
	const std::chrono::seconds patience;
	asio::io_context context{1};
	tcp::acceptor acceptor{context};
	std::list<Client> clients{};
	std::thread thread{};

	asio::awaitable<void> accept()
	{
		for (;;) {
			boost::system::error_code error; // such as no file left in this process; never one of a client
			tcp::socket socket = co_await acceptor.async_accept(asio::redirect_error(use_awaitable, error));
			const bool hasPushedOut = (error || clients.size() >= mostConnections) && pushOut();
			if (!error) {
				const auto client = clients.insert(clients.end(), {std::move(socket), Clock::now() + patience});
				asio::co_spawn(context, serve(*client), [this, client](std::exception_ptr) { clients.erase(client); });
			} else if (!hasPushedOut) {
				co_await wait(std::chrono::milliseconds(100));
			}
		}
	}

	/// Cuts off who has kept the server waiting the longest; false when there is nobody.
	bool pushOut()
	{
		Client* longest = nullptr;
		for (Client& each : clients)
			if (each.socket.is_open() && (!longest || each.end < longest->end))
				longest = &each;
		if (longest)
			cutOff(*longest);
		return longest != nullptr;
	}

	asio::awaitable<void> cutOffTheLate()
	{
		for (;;) {
			const Clock::time_point next = Clock::now() + std::chrono::seconds(1);
			co_await wait(std::chrono::seconds(1));
			const Clock::duration delay = Clock::now() - next; // the game was thinking: it is nobody's fault
			for (Client& client : clients)
				if ((client.end += delay) < Clock::now())
					cutOff(client);
		}
	}

	/// What waits for him ends with an exception, and so does `serve`.
	static void cutOff(Client& client)
	{
		boost::system::error_code ignored;
		client.socket.close(ignored);
	}

	asio::awaitable<void> wait(std::chrono::milliseconds time)
	{
		asio::steady_timer timer(context, time);
		co_await timer.async_wait(use_awaitable);
	}

	asio::awaitable<void> serve(Client& client)
	{
		std::string received;
		boost::system::error_code error;
		const std::size_t headSize =
		    co_await asio::async_read_until(client.socket, asio::dynamic_buffer(received, longestHead), "\r\n\r\n",
		                                    asio::redirect_error(use_awaitable, error));
		Head head;
		head.header_limit(longestHead);
		head.body_limit(UINT64_MAX); // `getRefusal` has one of its own
		if (!error)
			head.put(asio::buffer(received.data(), headSize), error);

		HttpReply reply{.status = error ? 400 : getRefusal(head)};
		if (reply.status == 0) {
			std::string body;
			if (head.get().method() != http::verb::get) {
				body = received.substr(headSize, *head.content_length());
				const std::size_t size = body.size();
				body.resize(*head.content_length());
				co_await asio::async_read(client.socket, asio::buffer(body) + size, use_awaitable);
			}
			reply = answer(head.get(), std::move(body));
		}

		if (reply.trouble == Trouble::Kind::slow)
			co_await wait(std::chrono::milliseconds(500));
		const bool isHalf = reply.trouble == Trouble::Kind::cutOff || reply.trouble == Trouble::Kind::silent;
		co_await send(client, engine::format("HTTP/1.1 %d \r\nContent-Type: %s\r\nContent-Length: %zu\r\n"
		                                     "Connection: close\r\n\r\n",
		                                     reply.status, reply.type, reply.body->size()));
		co_await send(client, std::string_view(*reply.body).substr(0, reply.body->size() / (isHalf ? 2 : 1)));

		if (reply.trouble == Trouble::Kind::silent)
			client.end += std::chrono::hours(24);
		else
			client.socket.shutdown(tcp::socket::shutdown_send);
		// What nobody has read would take the answer along when the socket closes.
		for (char bytes[4 << 10];;)
			co_await client.socket.async_read_some(asio::buffer(bytes), use_awaitable);
	}

	asio::awaitable<void> send(Client& client, std::string_view bytes)
	{
		while (!bytes.empty()) {
			client.end = Clock::now() + patience;
			bytes.remove_prefix(co_await client.socket.async_write_some(asio::buffer(bytes), use_awaitable));
		}
	}

	HttpReply answer(const Head::value_type& request, std::string body) const
	{
		const std::string target(request.target());
		const std::size_t pathSize = std::min(target.find('?'), target.size());
		const std::string path = unescape(target.substr(0, pathSize));
		try {
			return handler({.method = std::string(request.method_string()),
			                .path = path,
			                .query = target.substr(std::min(pathSize + 1, target.size())),
			                .body = std::move(body),
			                .getHeader = [&](const char* name) { return std::string(request[name]); }});
		} catch (...) {
			LOG_ERROR("server: no answer to '%s'", path.c_str());
			return {.status = 500};
		}
	}
};

HttpServer::HttpServer(Handler handler, std::chrono::seconds patience)
    : running_(new Running{.handler = std::move(handler), .patience = patience})
{}

HttpServer::~HttpServer()
{
	running_->context.stop();
	if (running_->thread.joinable())
		running_->thread.join();
}

std::string HttpServer::bind(int port)
{
	if (port < 0 || port > UINT16_MAX)
		return "";
	try {
		const tcp::endpoint address(asio::ip::make_address(host), std::uint16_t(port));
		running_->acceptor = tcp::acceptor(running_->context, address);
		return engine::format("http://%s:%d", host, int(running_->acceptor.local_endpoint().port()));
	} catch (const boost::system::system_error&) {
		return "";
	}
}

void HttpServer::start()
{
	asio::co_spawn(running_->context, running_->accept(), asio::detached);
	asio::co_spawn(running_->context, running_->cutOffTheLate(), asio::detached);
	running_->thread = std::thread([this] { running_->context.run(); });
}

} // namespace server
