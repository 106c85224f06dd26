// For loops that wait for another thread, another program or a server:
//
//     for (const Patience patience; patience && !hasCome();)
//         std::this_thread::sleep_for(std::chrono::milliseconds(1));
//
// A busy machine may hold any of them up for long, so this ends only what would wait for ever.
#pragma once

#include <chrono>

class Patience {
public:
	explicit operator bool() const { return Clock::now() < end_; }

private:
	using Clock = std::chrono::steady_clock;
	const Clock::time_point end_ = Clock::now() + std::chrono::minutes(1);
};
