/*
 * Runs delegates from a stack of fixed size, the newest first, on a worker thread or on the thread
 * that calls `runQueued`. Adding one wakes the worker, which sleeps while nothing waits. Release
 * lets the worker finish its running delegate and drops those still waiting.
 */
#include "sound/runtime/DelegateManager.h"

#include "sound/runtime/Log.h"
#include "sound/runtime/Mutex.h"
#include "sound/runtime/Thread.h"

#include <algorithm>
#include <array>

namespace ZORV {

namespace {

Mutex mutex; // guards all below but the thread
Condition wake;
std::array<IDelegate*, DelegateManager::mostDelegates> waiting;
int count = 0;
IDelegate* current = nullptr;
bool quitting = false;
Thread worker;

/// False when nothing waits. The lock is released while the delegate runs.
bool runNewest(std::unique_lock<Mutex>& lock)
{
	if (count == 0)
		return false;
	IDelegate* newest = current = waiting[std::size_t(--count)];
	// Without the lock held, a delegate can add others itself; `current` lets IsExist find it
	// while it runs.
	lock.unlock();
	newest->Invoke();
	lock.lock();
	current = nullptr;
	return true;
}

void work(void*)
{
	std::unique_lock lock(mutex);
	while (!quitting)
		if (!runNewest(lock))
			wake.wait(lock);
}

} // namespace

int DelegateManager::Initialize()
{
	const Lock lock(mutex);
	quitting = false;
	count = 0;
	return worker.Create({work, nullptr});
}

void DelegateManager::Release()
{
	{
		// Let go before Join, since the worker needs the lock to see `quitting`.
		const Lock lock(mutex);
		quitting = true;
		wake.notify_all();
	}
	worker.Join();
	const Lock lock(mutex);
	count = 0;
}

int DelegateManager::AddDelegate(IDelegate* delegate)
{
	const Lock lock(mutex);
	if (count == mostDelegates) {
		SD_WARNING("Delegate full!!");
		return -1;
	}
	waiting[std::size_t(count++)] = delegate;
	wake.notify_all();
	return 0;
}

int DelegateManager::IsExist(const IDelegate* delegate)
{
	const Lock lock(mutex);
	// Places from `count` on may hold old pointers, so they aren't searched.
	return delegate == current ||
	       std::find(waiting.begin(), waiting.begin() + count, delegate) != waiting.begin() + count;
}

void DelegateManager::runQueued()
{
	std::unique_lock lock(mutex);
	while (runNewest(lock)) {
	}
}

} // namespace ZORV
