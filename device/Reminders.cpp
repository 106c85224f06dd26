/*
 * Keeps notifications in a list sorted by time and hands each to the desktop's notify-send when
 * its second has come. One mutex guards the list. The first add with shown set starts a thread
 * that sleeps until the front entry is due, and add wakes it so that an earlier entry isn't
 * missed. stop ends that thread, then clears the list.
 */
#include "device/Reminders.h"

#include "device/Programs.h"

#include <algorithm>
#include <chrono>

namespace device {

void Reminders::add(Notification notification, bool shown)
{
	const std::lock_guard lock(mutex_);
	std::erase_if(waiting_, [&](const Notification& other) { return other.id == notification.id; });
	waiting_.insert(std::upper_bound(waiting_.begin(), waiting_.end(), notification,
	                                 [](const Notification& a, const Notification& b) { return a.time < b.time; }),
	                std::move(notification));
	if (shown && !watcher_.joinable())
		watcher_ = std::jthread([this](std::stop_token stopped) { watch(std::move(stopped)); });
	changed_.notify_all();
}

void Reminders::remove(const std::string& text, int id)
{
	const std::lock_guard lock(mutex_);
	// The watcher needn't be woken: it looks at the front again after its sleep, so what was
	// removed isn't shown.
	std::erase_if(waiting_, [&](const Notification& other) { return other.id == id && other.text == text; });
}

void Reminders::removeAll()
{
	const std::lock_guard lock(mutex_);
	waiting_.clear();
}

std::vector<Reminders::Notification> Reminders::getWaiting() const
{
	const std::lock_guard lock(mutex_);
	return waiting_;
}

void Reminders::stop()
{
	// The mutex must be free here, for the watcher needs it to leave its wait.
	watcher_ = {}; // asks it to end and waits
	removeAll();
}

void Reminders::watch(std::stop_token stopped)
{
	using Clock = std::chrono::system_clock;
	std::unique_lock lock(mutex_);
	while (!stopped.stop_requested()) {
		if (waiting_.empty()) {
			changed_.wait(lock, stopped, [this] { return !waiting_.empty(); });
			continue;
		}
		const std::int64_t next = waiting_.front().time;
		if (const auto due = Clock::time_point(std::chrono::seconds(next)); due > Clock::now()) {
			changed_.wait_until(lock, stopped, due, [&] { return waiting_.empty() || waiting_.front().time != next; });
			continue;
		}
		const Notification notification = std::move(waiting_.front());
		waiting_.erase(waiting_.begin());
		// Others may change the list while the program starts; the entry has already been taken
		// out of it.
		lock.unlock();
		programs::start("notify-send", {"--app-name=Velmora", "--", notification.text});
		lock.lock();
	}
}

} // namespace device
