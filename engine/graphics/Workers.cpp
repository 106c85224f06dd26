/*
 * Runs jobs on a fixed number of threads, which take them from the front of one shared queue;
 * `doFirst` puts a job ahead of all that wait.
 */
#include "engine/graphics/Workers.h"

namespace engine {

Workers::Workers(int count)
{
	for (int i = 0; i < count; ++i)
		threads_.emplace_back([this](const std::stop_token& end) { work(end); });
}

void Workers::doFirst(Job job)
{
	const std::lock_guard lock(mutex_);
	jobs_.push_front(std::move(job));
	changed_.notify_one();
}

void Workers::doLast(Job job)
{
	const std::lock_guard lock(mutex_);
	jobs_.push_back(std::move(job));
	changed_.notify_one();
}

void Workers::work(const std::stop_token& end)
{
	for (;;) {
		std::unique_lock lock(mutex_);
		changed_.wait(lock, end, [this] { return !jobs_.empty(); });
		if (end.stop_requested())
			return;
		const Job job = std::move(jobs_.front());
		jobs_.pop_front();
		// Unlocked so that others can take jobs meanwhile and this one may add more.
		lock.unlock();
		job();
	}
}

} // namespace engine
