// Local notifications: they wait here and are shown by the desktop when they are due, also while the game's loop stands
// still. None outlives the program.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace device {

class Reminders {
public:
	struct Notification {
		std::string text;
		std::int64_t time = 0; // Unix seconds
		int id = 0;

		bool operator==(const Notification&) const = default;
	};

	/// An equal id replaces. One that isn't to be `shown` only waits.
	void add(Notification notification, bool shown);
	void remove(const std::string& text, int id);
	void removeAll();

	/// Those that wait, in order of their times.
	std::vector<Notification> getWaiting() const;

	/// Forgets all and ends the thread that watches the clock.
	void stop();

private:
	void watch(std::stop_token stopped);

	mutable std::mutex mutex_;
	std::condition_variable_any changed_;
	std::vector<Notification> waiting_;
	std::jthread watcher_;
};

} // namespace device
