// A small file server on this machine that keeps its connections, so that many files can come quickly.
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

// One thread accepts and each connection has a thread that answers its requests in order. Files,
// trouble and requests are under one mutex, the connections under another.
class FileServer {
public:
	FileServer() : socket_(::socket(AF_INET, SOCK_STREAM, 0))
	{
		// The port stays zero, so the system picks a free one, and getsockname tells which.
		sockaddr_in address{};
		address.sin_family = AF_INET;
		address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
		socklen_t size = sizeof address;
		::bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
		::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
		port_ = ntohs(address.sin_port);
		::listen(socket_, 64);
		// Started last, when the socket already listens: the thread uses the members set before.
		accepting_ = std::thread([this] { accept(); });
	}
	~FileServer()
	{
		::shutdown(socket_, SHUT_RDWR);
		// The shutdown makes the waiting accept fail, which ends that thread. After this join no
		// connection can be added, so the loop below needs no lock.
		accepting_.join();
		for (Connection& connection : connections_)
			::shutdown(connection.socket, SHUT_RDWR);
		joinConnections();
		::close(socket_);
	}

	/// Without a final "/".
	std::string getAddress() const { return "http://127.0.0.1:" + std::to_string(port_); }

	/// By path, such as "/dllist.txt"; others are 404.
	void setFile(const std::string& path, std::string bytes)
	{
		const std::scoped_lock lock(mutex_);
		files_[path] = std::move(bytes);
	}
	/// What comes instead, byte for byte, before the connection is closed; none for the file itself.
	void setTrouble(std::function<std::optional<std::string>(const std::string& path)> trouble)
	{
		const std::scoped_lock lock(mutex_);
		trouble_ = std::move(trouble);
	}
	/// The paths asked for since the last call, the oldest first.
	std::vector<std::string> takeRequests()
	{
		const std::scoped_lock lock(mutex_);
		return std::exchange(requests_, {});
	}
	/// Once all clients have gone: ends the threads that served them.
	void joinConnections()
	{
		// The serving threads never take this mutex, so joining under it can't lock up. A client
		// that keeps its connection open would make this wait without end.
		const std::scoped_lock lock(connectionsMutex_);
		for (Connection& connection : connections_) {
			connection.thread.join();
			::close(connection.socket);
		}
		connections_.clear();
	}

	std::size_t getRequestCount()
	{
		const std::scoped_lock lock(mutex_);
		return requests_.size();
	}

private:
	// The serving thread may shut its socket down but doesn't close it. It is closed after the
	// join, so its number can't go to another connection meanwhile.
	struct Connection {
		int socket;
		std::thread thread;
	};

	void accept()
	{
		for (int socket; (socket = ::accept(socket_, nullptr, nullptr)) >= 0;) {
			// Sends small replies at once instead of holding them back to be merged.
			const int on = 1;
			::setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
			const std::scoped_lock lock(connectionsMutex_);
			connections_.push_back({socket, std::thread([this, socket] { serve(socket); })});
		}
	}

	void serve(int socket)
	{
		std::string request;
		char block[4096];
		for (ssize_t count; (count = ::recv(socket, block, sizeof block, 0)) > 0;) {
			request.append(block, std::size_t(count));
			// One read may bring part of a request or several, so whole ones are cut off the front
			// and the rest waits. In "GET /a.png HTTP/1.1" the path starts at 4 and ends before
			// the space at 10. Requests with a body aren't understood.
			for (std::size_t end; (end = request.find("\r\n\r\n")) != std::string::npos; request.erase(0, end + 4))
				if (!answer(socket, request.substr(4, request.find(' ', 4) - 4))) {
					::shutdown(socket, SHUT_RDWR);
					return;
				}
		}
	}

	// False ends the connection, after trouble or a failed send. A 404 keeps it open.
	bool answer(int socket, const std::string& path)
	{
		std::string reply;
		bool isRight = true;
		{
			const std::scoped_lock lock(mutex_);
			requests_.push_back(path);
			const auto file = files_.find(path);
			// Trouble goes before the file, and even an empty text counts: nothing is sent and the
			// connection ends. The function runs under the mutex, so it must not call this
			// server's methods that lock it.
			if (auto instead = trouble_ ? trouble_(path) : std::nullopt) {
				isRight = false;
				reply = std::move(*instead);
			} else if (file == files_.end()) {
				reply = "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n";
			} else {
				reply = "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(file->second.size()) + "\r\n\r\n";
				reply += file->second;
			}
		}
		for (std::size_t sent = 0; sent < reply.size();) {
			// May take part of the reply, hence the loop. The flag turns a vanished client into an
			// error instead of a signal that ends the process.
			const ssize_t count = ::send(socket, reply.data() + sent, reply.size() - sent, MSG_NOSIGNAL);
			if (count <= 0)
				return false;
			sent += std::size_t(count);
		}
		return isRight;
	}

	int socket_;
	int port_ = 0;
	std::mutex mutex_; // guards these
	std::map<std::string, std::string> files_;
	std::function<std::optional<std::string>(const std::string& path)> trouble_;
	std::vector<std::string> requests_;

	std::mutex connectionsMutex_;
	std::list<Connection> connections_;
	std::thread accepting_;
};
