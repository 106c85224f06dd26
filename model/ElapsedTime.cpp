#include "model/ElapsedTime.h"

#include "engine/base/Clock.h"

std::string getElapsedTimeText(std::int64_t unixSeconds)
{
	constexpr long minute = 60, hour = 60 * minute, day = 24 * hour, year = 365 * day;
	if (unixSeconds < 1)
		return "";
	const long elapsed = long(clock::getUnixSeconds() - unixSeconds);
	if (elapsed < hour)
		return format("%ld分前", elapsed / minute);
	if (elapsed < day)
		return format("%ld時間前", elapsed / hour);
	if (elapsed < year)
		return format("%ld日前", elapsed / day);
	return format("%ld年前", elapsed / year);
}
