#include "server/HttpServer.h"

#include "server/Connections.h"

#include <algorithm>
#include <chrono>
#include <cstdint>

#include <sys/socket.h>
#include <unistd.h>

namespace server {

namespace {

/// The library reads a request's lines for as long as they come, and keeps them all.
constexpr std::size_t longestHead = std::size_t(32) << 10;
constexpr std::chrono::seconds patience(10);
/// So much is written at once: each piece is a wait of its own, and so a client who reads on never waits for long.
constexpr std::size_t pieceSize = std::size_t(64) << 10;

/// A connection that ends, for its reader, when the head of the request is too long, or all of it takes too long.
class Connection : public httplib::Stream {
public:
	Connection(httplib::Stream& stream, Connections& connections) : stream_(stream), connections_(connections) {}

	/// From here on comes the body, which has a bound of its own.
	void endHead() { isInHead_ = false; }

	ssize_t read(char* to, std::size_t size) override
	{
		if ((isInHead_ && headSize_ >= longestHead) || std::chrono::steady_clock::now() > end_)
			return -1;
		const Connections::Wait wait(connections_, socket());
		const ssize_t count = stream_.read(to, size);
		headSize_ += std::size_t(std::max<ssize_t>(count, 0));
		return count;
	}

	ssize_t write(const char* bytes, std::size_t size) override
	{
		const Connections::Wait wait(connections_, socket());
		return stream_.write(bytes, std::min(size, pieceSize));
	}
	bool is_readable() const override
	{
		const Connections::Wait wait(connections_, socket());
		return stream_.is_readable();
	}
	bool is_writable() const override
	{
		const Connections::Wait wait(connections_, socket());
		return stream_.is_writable();
	}
	void get_remote_ip_and_port(std::string& ip, int& port) const override { stream_.get_remote_ip_and_port(ip, port); }
	void get_local_ip_and_port(std::string& ip, int& port) const override { stream_.get_local_ip_and_port(ip, port); }
	socket_t socket() const override { return stream_.socket(); }

private:
	httplib::Stream& stream_;
	Connections& connections_;
	const std::chrono::steady_clock::time_point end_ = std::chrono::steady_clock::now() + patience;
	std::size_t headSize_ = 0;
	bool isInHead_ = true;
};

} // namespace

HttpServer::HttpServer()
{
	new_task_queue = [this] { return connections_ = new Connections; }; // the library deletes it
}

int HttpServer::bind(const std::string& host, int port)
{
	if (port <= 0)
		port = bind_to_any_port(host);
	else if (port > UINT16_MAX || !bind_to_port(host, port))
		port = -1;
	::listen(svr_sock_, SOMAXCONN); // the library lets five wait; who comes then tries again after a second
	return port;
}

bool HttpServer::process_and_close_socket(socket_t socket)
{
	// An inner function of the library, the same up to its version 0.16.
	const bool isAnswered = httplib::detail::process_client_socket(
	    socket, read_timeout_sec_, read_timeout_usec_, write_timeout_sec_, write_timeout_usec_,
	    [this, socket](httplib::Stream& stream) {
		    Connection connection(stream, *connections_);
		    bool isClosed = true;
		    if (!process_request(connection, true, isClosed, [&](httplib::Request&) { connection.endHead(); }))
			    return false;
		    // What nobody has read would take the answer along when the socket closes.
		    ::shutdown(socket, SHUT_WR);
		    connection.endHead();
		    char rest[4096];
		    while (connection.read(rest, sizeof rest) > 0)
			    continue;
		    return true;
	    });
	::close(socket);
	return isAnswered;
}

} // namespace server
