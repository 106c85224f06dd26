// The library's clock. It never jumps; only differences of its times mean something.
#pragma once

#include <cstdint>
#include <optional>

namespace ZORV {

class Timer {
public:
	static int Initialize() { return 0; }
	/// Milliseconds.
	static std::int64_t GetTime() { return GetUTime() / 1000; }
	/// Microseconds.
	static std::int64_t GetUTime();

	/// Stands still at this time, in microseconds, until called with none.
	static void setTime(std::optional<std::int64_t> time);
};

} // namespace ZORV
