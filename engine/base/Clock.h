// The clocks of the program. Game logic counts frames and the seconds that they hand on; these are for dates and for
// measuring. Tests may set the date.
#pragma once

#include <cstdint>
#include <optional>

namespace engine::clock {

struct Date {
	int year, month, day; // month 1 to 12
	int hour = 0, minute = 0, second = 0;
	int weekday = 0; // 0 = Sunday; ignored on the way back
};

/// Seconds since 1970.
std::int64_t getUnixSeconds();
/// Stands still at this second until called with none.
void setUnixSeconds(std::optional<std::int64_t> seconds);

/// Local calendar, and back. `daylight` false reads the date in standard time.
Date toDate(std::int64_t unixSeconds);
std::int64_t toUnixSeconds(const Date& date, bool daylight = true);

/// Seconds on a clock that never jumps.
double getSteadySeconds();
/// Seconds of processor time that the program has used.
double getProcessorSeconds();

} // namespace engine::clock
