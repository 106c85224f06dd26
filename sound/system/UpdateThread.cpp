/*
 * Repeats the library's pass on a thread of its own until it is stopped. The mutex is free during
 * a pass, so wake and stop can leave their flags at any time.
 */
#include "sound/system/UpdateThread.h"

#include "sound/bank/BankRegistry.h"
#include "sound/runtime/Mutex.h"
#include "sound/runtime/Thread.h"
#include "sound/runtime/Timer.h"
#include "sound/system/SoundSystem.h"

#include <atomic>
#include <chrono>

namespace ZORV {

namespace {

Thread thread;
std::atomic<std::int64_t> passTime = 0;

Mutex mutex; // guards the two below
Condition change;
bool isStopping = false, isWoken = false;

void run(void*)
{
	std::unique_lock lock(mutex);
	while (!isStopping) {
		// Cleared before the pass, so that a wake arriving during it still brings the next one at
		// once.
		isWoken = false;
		lock.unlock();
		UpdateThread::pass();
		lock.lock();
		// A pass of 5000 microseconds leaves 11 ms to wait; one longer than the interval leaves no
		// wait.
		const std::chrono::milliseconds rest(UpdateThread::interval - passTime / 1000);
		change.wait_for(lock, rest, [] { return isStopping || isWoken; });
	}
}

} // namespace

int UpdateThread::start()
{
	isStopping = false;
	return thread.Create({run, nullptr});
}

void UpdateThread::stop()
{
	{
		const Lock lock(mutex);
		isStopping = true;
		change.notify_all();
	}
	thread.Join();
}

void UpdateThread::wake()
{
	const Lock lock(mutex);
	isWoken = true;
	change.notify_all();
}

void UpdateThread::pass()
{
	const std::int64_t start = Timer::GetUTime();
	BankRegistry::update();
	SoundSystem::Update();
	passTime = Timer::GetUTime() - start;
}

std::int64_t UpdateThread::getPassTime()
{
	return passTime;
}

} // namespace ZORV
