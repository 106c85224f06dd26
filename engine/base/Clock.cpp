/*
 * Reads the system's clocks and converts between Unix seconds and the local calendar. A second set
 * by setUnixSeconds() replaces only the date's clock; the steady and processor clocks run on.
 */
#include "engine/base/Clock.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <limits>

namespace engine::clock {

namespace {

// Marks that no second is set, so that one atomic holds both the state and the time.
constexpr std::int64_t running = std::numeric_limits<std::int64_t>::min();
std::atomic<std::int64_t> stoppedAt = running;

double read(clockid_t clock)
{
	timespec time{};
	clock_gettime(clock, &time);
	return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

} // namespace

std::int64_t getUnixSeconds()
{
	// Read once, so that the test and the answer agree while another thread sets it.
	const std::int64_t stopped = stoppedAt;
	return stopped != running ? stopped : std::int64_t(std::time(nullptr));
}

void setUnixSeconds(std::optional<std::int64_t> seconds)
{
	stoppedAt = seconds.value_or(running);
}

Date toDate(std::int64_t unixSeconds)
{
	const std::time_t time = std::time_t(unixSeconds);
	std::tm parts{};
	if (!localtime_r(&time, &parts))
		return {1970, 1, 1, 0, 0, 0, 4}; // a year beyond all calendars
	return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour,
	        parts.tm_min,         parts.tm_sec,     parts.tm_wday};
}

std::int64_t toUnixSeconds(const Date& date, bool daylight)
{
	std::tm parts{};
	parts.tm_year = date.year - 1900;
	parts.tm_mon = date.month - 1;
	parts.tm_mday = date.day;
	parts.tm_hour = date.hour;
	parts.tm_min = date.minute;
	parts.tm_sec = date.second;
	// -1 lets mktime find out whether summer time holds on that date.
	parts.tm_isdst = daylight ? -1 : 0;
	return std::mktime(&parts);
}

double getSteadySeconds()
{
	return read(CLOCK_MONOTONIC);
}

double getProcessorSeconds()
{
	return read(CLOCK_PROCESS_CPUTIME_ID);
}

} // namespace engine::clock
