// A small server on this machine that answers each connection with one text of the test's choice, byte for byte, so
// that it can be cut off, broken or silent.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <functional>
#include <string>
#include <thread>
#include <vector>

class LoopbackServer {
public:
	/// From a whole request, headers and body, to what is sent back before the connection is closed. Called on threads
	/// of its own.
	using Answer = std::function<std::string(const std::string& request)>;

	explicit LoopbackServer(Answer answer) : answer_(std::move(answer)), socket_(::socket(AF_INET, SOCK_STREAM, 0))
	{
		sockaddr_in address{};
		address.sin_family = AF_INET;
		address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
		socklen_t size = sizeof address;
		::bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
		::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
		port_ = ntohs(address.sin_port);
		::listen(socket_, 64);
		accepting_ = std::thread([this] { accept(); });
	}
	~LoopbackServer()
	{
		isEnding = true;
		::shutdown(socket_, SHUT_RDWR);
		accepting_.join();
		for (std::thread& thread : connections_)
			thread.join();
		::close(socket_);
	}

	std::string getUrl(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }

	std::atomic<bool> isEnding = false; // for answers that wait
	/// Connections stay open after the answer, and close without one when a further request comes: as if each had been
	/// about to close, and the client hadn't known.
	std::atomic<bool> isClosing = false;
	std::atomic<int> lateCount = 0; ///< how often something came when the answer was already out

private:
	void accept()
	{
		for (int connection; (connection = ::accept(socket_, nullptr, nullptr)) >= 0;)
			connections_.emplace_back([this, connection] {
				const std::string reply = answer_(receive(connection));
				for (std::size_t sent = 0; sent < reply.size();) {
					const ssize_t count = ::send(connection, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
					if (count <= 0)
						break;
					sent += std::size_t(count);
				}
				if (!isClosing)
					::shutdown(connection, SHUT_WR);
				// Closing with something unread would tear away what is still on its way to the client.
				const timeval moment{0, 10'000};
				::setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &moment, sizeof moment);
				char rest[1024];
				while (!isEnding) {
					const ssize_t count = ::recv(connection, rest, sizeof rest, 0);
					if (count == 0 || (count < 0 && errno != EAGAIN))
						break;
					lateCount += count > 0;
					if (isClosing && count > 0)
						break;
				}
				::close(connection);
			});
	}

	static std::string receive(int connection)
	{
		std::string request;
		char block[65536];
		for (;;) {
			const std::size_t head = request.find("\r\n\r\n");
			const std::size_t length = request.find("Content-Length: ");
			if (head != std::string::npos &&
			    request.size() >= head + 4 + (length < head ? std::stoul(request.substr(length + 16)) : 0))
				return request;
			const ssize_t count = ::recv(connection, block, sizeof block, 0);
			if (count <= 0)
				return request;
			request.append(block, std::size_t(count));
		}
	}

	Answer answer_;
	int socket_;
	int port_ = 0;
	std::thread accepting_;
	std::vector<std::thread> connections_;
};
