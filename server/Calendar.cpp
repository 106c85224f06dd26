#include "server/Calendar.h"

#include <chrono>

namespace server::calendar {

namespace {

using namespace std::chrono;

constexpr hours japan{9}; // ahead of the world's time, all year long

sys_days getDate(std::int64_t time)
{
	return floor<days>(sys_seconds(seconds(time)) + japan);
}

Period makePeriod(int number, sys_days first, sys_days next)
{
	const auto getMidnight = [](sys_days date) { return sys_seconds(date - japan).time_since_epoch().count(); };
	return {number, getMidnight(first), getMidnight(next) - 1};
}

sys_days getMonday(sys_days date)
{
	return date - (weekday(date) - Monday);
}

} // namespace

Period getDay(std::int64_t time)
{
	const sys_days date = getDate(time);
	return makePeriod(int(date.time_since_epoch().count()), date, date + days(1));
}

Period getWeek(std::int64_t time)
{
	const sys_days monday = getMonday(getDate(time));
	return makePeriod(int(floor<weeks>(monday.time_since_epoch()).count()), monday, monday + weeks(1));
}

Period getMonth(std::int64_t time)
{
	const year_month_day date = getDate(time);
	const year_month month = date.year() / date.month();
	return makePeriod(int(date.year()) * 12 + int(unsigned(date.month())) - 1, month / 1, (month + months(1)) / 1);
}

std::vector<Period> getWeeksOfMonth(std::int64_t time)
{
	const Period month = getMonth(time);
	std::vector<Period> weeks;
	for (Period week = getWeek(month.begin); week.begin <= month.end; week = getWeek(week.end + 1))
		weeks.push_back(week);
	return weeks;
}

std::string getNameOfWeek(std::int64_t time)
{
	static constexpr const char* months[] = {"睦月", "如月", "弥生", "卯月",   "皐月", "水無月",
	                                         "文月", "葉月", "長月", "神無月", "霜月", "師走"};
	static constexpr const char* numbers[] = {"一", "二", "三", "四", "五"};
	const year_month_day monday = getMonday(getDate(time));
	return std::string(months[unsigned(monday.month()) - 1]) + "の" + numbers[(unsigned(monday.day()) - 1) / 7] +
	       "の陣";
}

} // namespace server::calendar
