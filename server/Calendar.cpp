/*
 * Turns a moment into the day, week or month around it. The moment first becomes a local date
 * without a clock, all steps from date to date are made on that, and only the borders are turned
 * back into seconds. Changes of the clock therefore can't shift a border.
 */
#include "server/Calendar.h"

#include "engine/base/Clock.h"

#include <chrono>

namespace server::calendar {

namespace {

using namespace std::chrono;
namespace clock = engine::clock;

sys_days getDate(std::int64_t time)
{
	const clock::Date date = clock::toDate(time);
	return year(date.year) / date.month / date.day;
}

/// The first second of a date: 1:00 where summer time begins at midnight. Where it ends then, the hour before 1:00
/// comes twice, and the first one counts.
std::int64_t getBegin(sys_days date)
{
	constexpr int hour = 3600;
	const year_month_day day = date;
	const std::int64_t time =
	    clock::toUnixSeconds({int(day.year()), int(unsigned(day.month())), int(unsigned(day.day()))});
	// On an ordinary day an hour before midnight is the previous date, and `time` stands.
	return getDate(time - hour) == date ? time - hour : time;
}

Period makePeriod(int number, sys_days first, sys_days next)
{
	// Ends one second before the next begins, so periods leave no gap, however long they are.
	return {number, getBegin(first), getBegin(next) - 1};
}

sys_days getMonday(sys_days date)
{
	// The difference of weekdays runs from 0 to 6, so a Sunday goes back six days.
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
	// Monday 5 January 1970 is day 4 and gives 0, the next one is day 11 and gives 1.
	return makePeriod(int(floor<weeks>(monday.time_since_epoch()).count()), monday, monday + weeks(1));
}

Period getMonth(std::int64_t time)
{
	const year_month_day date = getDate(time);
	const year_month month = date.year() / date.month();
	return makePeriod(int(date.year()) * 12 + int(unsigned(date.month())) - 1, month / 1, (month + months(1)) / 1);
}

std::int64_t addDays(std::int64_t time, int days)
{
	clock::Date date = clock::toDate(time);
	date.day += days; // the calendar carries it on
	return clock::toUnixSeconds(date);
}

std::vector<Period> getWeeksOfMonth(std::int64_t time)
{
	const Period month = getMonth(time);
	std::vector<Period> weeks;
	// The first week may begin in the month before, and the last may end in the next.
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
	// Monday the 22nd gives 21 / 7 = 3, the fourth name; the 31st gives 4, the last.
	return std::string(months[unsigned(monday.month()) - 1]) + "の" + numbers[(unsigned(monday.day()) - 1) / 7] +
	       "の陣";
}

} // namespace server::calendar
