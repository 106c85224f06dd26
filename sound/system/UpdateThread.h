// Drives the library: every 16 ms the banks forget what has gone, and the sound system moves on.
#pragma once

#include <cstdint>

namespace ZORV {

class UpdateThread {
public:
	static constexpr int interval = 16; // milliseconds

	static int start();
	/// Returns when it has ended.
	static void stop();
	/// The next pass comes at once, for a caller who waits for its result.
	static void wake();

	/// What it does each time; without threads whoever steps the library calls it.
	static void pass();
	/// Microseconds.
	static std::int64_t getPassTime();
};

} // namespace ZORV
