// A few threads that take jobs from one queue. Jobs that haven't begun when it ends are dropped.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

class Workers {
public:
	using Job = std::function<void()>;

	explicit Workers(int count);

	/// For what somebody will soon wait for.
	void doFirst(Job job);
	void doLast(Job job);

private:
	void work(const std::stop_token& end);

	std::mutex mutex_;
	std::condition_variable_any changed_;
	std::deque<Job> jobs_;
	std::vector<std::jthread> threads_; // last, so that they end first
};

} // namespace engine
