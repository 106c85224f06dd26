#include "server/Connections.h"

#include "engine/base/Strings.h"

#include <filesystem>

#include <arpa/inet.h>
#include <sys/socket.h>

namespace server {

void Connections::enqueue(std::function<void()> connection)
{
	const std::lock_guard lock(mutex_);
	waiting_.push_back(std::move(connection));
	if (free_ >= waiting_.size() || threads_.size() >= most)
		changed_.notify_one();
	else
		threads_.emplace_back([this] { work(); });
}

void Connections::work()
{
	std::unique_lock lock(mutex_);
	while (true) {
		++free_;
		changed_.wait(lock, [this] { return !waiting_.empty() || isEnding_; });
		--free_;
		if (waiting_.empty())
			return;
		const std::function<void()> connection = std::move(waiting_.front());
		waiting_.pop_front();
		lock.unlock();
		connection();
		lock.lock();
	}
}

/// The library keeps its sockets to itself, but the system knows them: those of ours that use the server's port.
static void cutOff(int port)
{
	std::error_code error;
	for (const auto& entry : std::filesystem::directory_iterator("/proc/self/fd", error)) {
		const int file = engine::parseInt(entry.path().filename().native());
		sockaddr_in own{};
		socklen_t size = sizeof own;
		if (::getsockname(file, reinterpret_cast<sockaddr*>(&own), &size) == 0 && own.sin_family == AF_INET &&
		    ntohs(own.sin_port) == port)
			::shutdown(file, SHUT_RDWR);
	}
}

void Connections::shutdown()
{
	{
		const std::lock_guard lock(mutex_);
		isEnding_ = true;
	}
	changed_.notify_all();
	cutOff(port_);
	for (std::thread& thread : threads_)
		thread.join();
}

} // namespace server
