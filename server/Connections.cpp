/*
 * Hands connections to threads, starting a new one when too few are free. One mutex guards the
 * queue, the count of free threads and the list of waits; work lets go of it while a connection
 * runs. When there is no room, enqueue shuts sockets that have kept a thread waiting, so that
 * their blocked calls return and the threads come free.
 */
#include "server/Connections.h"

#include <algorithm>

#include <sys/socket.h>

namespace server {

void Connections::enqueue(std::function<void()> connection)
{
	static constexpr std::chrono::milliseconds longest(200), moment(20);
	std::unique_lock lock(mutex_);
	while (!hasRoom()) {
		const auto isLong = [now = Clock::now()](const Waiting& each) { return now - each.since > longest; };
		const auto end = std::ranges::find_if_not(waits_, isLong);
		std::for_each(waits_.begin(), end, [](const Waiting& each) { ::shutdown(each.socket, SHUT_RDWR); });
		waits_.erase(waits_.begin(), end);
		// After 20 ms the list is looked through again even without a departure, since a wait may
		// have grown past 200 ms meanwhile.
		departure_.wait_for(lock, moment, [this] { return hasRoom(); });
	}
	arrived_.push_back(std::move(connection));
	if (free_ >= arrived_.size())
		arrival_.notify_one();
	else
		threads_.emplace_back([this] { work(); });
}

void Connections::work()
{
	std::unique_lock lock(mutex_);
	while (true) {
		++free_;
		departure_.notify_one();
		arrival_.wait(lock, [this] { return !arrived_.empty() || isEnding_; });
		--free_;
		if (arrived_.empty())
			return;
		const std::function<void()> connection = std::move(arrived_.front());
		arrived_.pop_front();
		lock.unlock();
		connection();
		lock.lock();
	}
}

Connections::Wait::Wait(Connections& connections, int socket) : connections_(connections), socket_(socket)
{
	const std::lock_guard lock(connections_.mutex_);
	connections_.waits_.push_back({socket_, Clock::now()});
	// The loop in shutdown has missed a wait that begins after it.
	if (connections_.isEnding_)
		::shutdown(socket_, SHUT_RDWR);
}

Connections::Wait::~Wait()
{
	const std::lock_guard lock(connections_.mutex_);
	std::erase_if(connections_.waits_, [this](const Waiting& each) { return each.socket == socket_; });
}

void Connections::shutdown()
{
	{
		const std::lock_guard lock(mutex_);
		isEnding_ = true;
		for (const Waiting& each : waits_)
			::shutdown(each.socket, SHUT_RDWR);
	}
	arrival_.notify_all();
	for (std::thread& thread : threads_)
		thread.join();
}

} // namespace server
