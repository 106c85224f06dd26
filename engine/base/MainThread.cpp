/*
 * Queues work from any thread under a mutex and runs it, in order of posting, on the thread that
 * calls `run`.
 */
#include "engine/base/MainThread.h"

#include <atomic>
#include <mutex>
#include <thread>
#include <vector>

namespace engine::mainThread {

namespace {

struct Queue {
	std::mutex mutex;
	std::vector<std::function<void()>> work;
};

Queue& getQueue()
{
	static auto* queue = new Queue; // never destroyed: threads may post until the very end
	return *queue;
}

std::atomic<std::thread::id> mainId = std::this_thread::get_id();
std::atomic<bool> hasRun = false;

} // namespace

void post(std::function<void()> work)
{
	if (!work)
		return;
	Queue& queue = getQueue();
	const std::lock_guard lock(queue.mutex);
	queue.work.push_back(std::move(work));
}

void run()
{
	if (!hasRun.exchange(true))
		mainId = std::this_thread::get_id();

	Queue& queue = getQueue();
	std::vector<std::function<void()>> due;
	{
		const std::lock_guard lock(queue.mutex);
		// Taken out under the lock but run without it, so that work may post again without a
		// deadlock.
		due.swap(queue.work);
	}
	for (std::function<void()>& work : due) {
		work();
		// Frees what the work holds before the next one starts.
		work = nullptr;
	}
}

bool isHere()
{
	return mainId.load() == std::this_thread::get_id();
}

} // namespace engine::mainThread
