/*
 * Checks how moments are sorted into days, weeks and months of local time, in several time zones.
 * A TimeZone object sets the zone for its scope, and both the expected times and the calendar's
 * answers are worked out while it lives. Periods include their last second, so the next one begins
 * at end + 1. The tests look at the edges of midnight, at days on which clocks change and at long
 * runs of periods.
 */
#include "server/Calendar.h"

#include "tests/engine/base/TimeZone.h"

#include "server/World.h"

#include "engine/base/Clock.h"

#include <chrono>
#include <gtest/gtest.h>

using namespace server;
using namespace std::chrono;

namespace {

// Reads the date as local time of the zone in force, so it must be called after the TimeZone is
// made.
std::int64_t getTime(year_month_day date, int hour = 0, int minute = 0, int second = 0)
{
	return engine::clock::toUnixSeconds(
	    {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), hour, minute, second});
}

std::int64_t countHours(const calendar::Period& period)
{
	// The end is the last second that belongs to the period: 0 to 86,399 gives 86,400 / 3600 = 24.
	return (period.end + 1 - period.begin) / 3600;
}

} // namespace

TEST(CalendarTest, TurnsAtMidnight)
{
	const struct {
		year_month_day date;
		int hour, minute, second;
		year_month_day monday, first, nextFirst;
		// A week is named after the month of its Monday: January 3, 2027 still belongs to
		// December's fourth week, which began on the 28th.
		const char* week;
	} cases[] = {
	    {2026y / 12 / 31, 23, 59, 59, 2026y / 12 / 28, 2026y / 12 / 1, 2027y / 1 / 1, "師走の四の陣"},
	    {2027y / 1 / 1, 0, 0, 0, 2026y / 12 / 28, 2027y / 1 / 1, 2027y / 2 / 1, "師走の四の陣"},
	    {2027y / 1 / 3, 23, 59, 59, 2026y / 12 / 28, 2027y / 1 / 1, 2027y / 2 / 1, "師走の四の陣"},
	    {2027y / 1 / 4, 0, 0, 0, 2027y / 1 / 4, 2027y / 1 / 1, 2027y / 2 / 1, "睦月の一の陣"},
	    {2028y / 2 / 29, 8, 0, 0, 2028y / 2 / 28, 2028y / 2 / 1, 2028y / 3 / 1, "如月の四の陣"},
	};
	for (const char* const name : {"Asia/Tokyo", "UTC", "America/New_York"}) {
		const TimeZone zone(name);
		for (const auto& [date, hour, minute, second, monday, first, nextFirst, week] : cases) {
			SCOPED_TRACE(testing::Message() << name << " " << unsigned(date.month()) << "/" << unsigned(date.day()));
			const std::int64_t time = getTime(date, hour, minute, second);
			EXPECT_EQ(calendar::getDay(time).begin, getTime(date));
			EXPECT_EQ(calendar::getDay(time).end, getTime(date, 23, 59, 59));
			EXPECT_EQ(calendar::getWeek(time).begin, getTime(monday));
			EXPECT_EQ(calendar::getWeek(time).end, getTime(sys_days(monday) + days(7)) - 1);
			EXPECT_EQ(calendar::getMonth(time).begin, getTime(first));
			EXPECT_EQ(calendar::getMonth(time).end, getTime(nextFirst) - 1);
			EXPECT_EQ(calendar::getNameOfWeek(time), week);
		}
	}
}

TEST(CalendarTest, DaysAreShorterOrLongerWhereClocksChange)
{
	// In Havana they do so at midnight: a day begins at 1:00, and another has its first hour twice. Only in the past is
	// it certain when.
	for (const auto& [name, spring, autumn] : {std::tuple("Europe/Berlin", 2024y / 3 / 31, 2024y / 10 / 27),
	                                           std::tuple("America/Havana", 2024y / 3 / 10, 2024y / 11 / 3)}) {
		const TimeZone zone(name);
		// Noon exists exactly once on each of these days, unlike midnight in Havana.
		EXPECT_EQ(countHours(calendar::getDay(getTime(spring, 12))), 23) << name;
		EXPECT_EQ(countHours(calendar::getDay(getTime(autumn, 12))), 25) << name;
		EXPECT_EQ(countHours(calendar::getWeek(getTime(autumn, 12))), 7 * 24 + 1) << name;
		// Has to step by calendar day: on a day of 25 hours, adding 24 would end an hour too
		// early.
		Json midnight = "today+1d-1s";
		settle(midnight, getTime(autumn, 12));
		EXPECT_EQ(midnight, calendar::getDay(getTime(autumn, 12)).end) << name;
	}
}

TEST(CalendarTest, CountsOnWithoutAGap)
{
	for (const char* const name : {"Asia/Tokyo", "America/Havana"}) {
		const TimeZone zone(name);
		for (std::int64_t time = getTime(2026y / 1 / 1), end = getTime(2029y / 1 / 1); time < end; time += 24 * 3600)
			for (const auto get : {calendar::getDay, calendar::getWeek, calendar::getMonth}) {
				const calendar::Period period = get(time), next = get(period.end + 1);
				ASSERT_EQ(next.number, period.number + 1);
				ASSERT_EQ(next.begin, period.end + 1);
			}
	}
}

TEST(CalendarTest, ListsTheWeeksOfAMonth)
{
	// January 2027 begins on a Friday, so the week from December 28 counts as its first.
	const auto weeks = calendar::getWeeksOfMonth(getTime(2027y / 1 / 15));
	ASSERT_EQ(weeks.size(), 5U);
	EXPECT_EQ(weeks.front().begin, getTime(2026y / 12 / 28));
	EXPECT_EQ(weeks.back().begin, getTime(2027y / 1 / 25));
}
