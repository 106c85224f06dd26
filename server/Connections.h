// Runs the server's connections, each on a thread of its own, so that no slow one keeps another waiting. A thread that
// is free takes the next. When none is, all clients who keep the server waiting lose theirs.
#pragma once

#include <chrono>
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
	void enqueue(std::function<void()> connection) override;
	/// Returns when no request is worked on any more. Whoever is still sending one, or reading its answer, is cut off.
	void shutdown() override;

	/// Stands around all that can wait for a client: until he sends, or has room for more.
	class Wait {
	public:
		Wait(Connections& connections, int socket);
		~Wait();
		Wait(const Wait&) = delete;
		Wait& operator=(const Wait&) = delete;

	private:
		Connections& connections_;
		const int socket_;
	};

private:
	/// A game opens up to 64 at once, and several may play here. This also bounds how many of the game's files are
	/// open, and how many answers are in its memory.
	static constexpr std::size_t most = 250;

	using Clock = std::chrono::steady_clock;
	struct Waiting {
		int socket;
		Clock::time_point since;
	};

	void work();
	bool hasRoom() const { return free_ > arrived_.size() || threads_.size() < most; }

	std::mutex mutex_; // of what follows
	std::condition_variable arrival_, departure_;
	std::deque<std::function<void()>> arrived_;
	std::vector<std::thread> threads_;
	std::size_t free_ = 0;
	std::vector<Waiting> waits_; // the longest first
	bool isEnding_ = false;
};

} // namespace server
