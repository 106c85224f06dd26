// Runs the server's connections, each on a thread of its own, so that no slow one keeps another waiting. A thread that
// is free takes the next.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <httplib.h>
#include <mutex>
#include <thread>
#include <vector>

namespace server {

class Connections : public httplib::TaskQueue {
public:
	explicit Connections(int port) : port_(port) {}

	void enqueue(std::function<void()> connection) override;
	/// Returns when no request is worked on any more. Whoever is still sending one, or reading its answer, is cut off.
	void shutdown() override;

private:
	static constexpr std::size_t most = 250; // later ones wait

	void work();

	const int port_;
	std::mutex mutex_; // of what follows
	std::condition_variable changed_;
	std::deque<std::function<void()>> waiting_;
	std::vector<std::thread> threads_;
	std::size_t free_ = 0;
	bool isEnding_ = false;
};

} // namespace server
