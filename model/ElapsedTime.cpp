/*
 * Words a span of seconds in the largest unit that fits, from minutes to years of 365 days.
 */
#include "model/ElapsedTime.h"

#include "engine/base/Clock.h"

std::string getElapsedTimeText(std::int64_t unixSeconds)
{
	return unixSeconds < 1 ? "" : getDurationAgoText(clock::getUnixSeconds() - unixSeconds);
}

std::string getDurationAgoText(std::int64_t seconds)
{
	constexpr long minute = 60, hour = 60 * minute, day = 24 * hour, year = 365 * day;
	const long elapsed = long(seconds);
	if (elapsed < 0) // this device's clock is behind the server's
		return "";
	// Divisions drop the rest: 59 seconds give 0 minutes, 3599 give 59, and 3600 give 1 hour.
	if (elapsed < hour)
		return format("%ld分前", elapsed / minute);
	if (elapsed < day)
		return format("%ld時間前", elapsed / hour);
	if (elapsed < year)
		return format("%ld日前", elapsed / day);
	return format("%ld年前", elapsed / year);
}
