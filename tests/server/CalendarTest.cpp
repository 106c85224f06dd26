#include "server/Calendar.h"

#include <chrono>
#include <gtest/gtest.h>

using namespace server;
using namespace std::chrono;

namespace {

std::int64_t inJapan(year_month_day date, seconds time = {})
{
	return (sys_days(date) + time - 9h).time_since_epoch() / 1s;
}

} // namespace

TEST(CalendarTest, TurnsAtMidnightInJapan)
{
	const struct {
		std::int64_t time;
		year_month_day day, monday, first, nextFirst;
		const char* week;
	} cases[] = {
	    {inJapan(2026y / 12 / 31, 24h - 1s), 2026y / 12 / 31, 2026y / 12 / 28, 2026y / 12 / 1, 2027y / 1 / 1,
	     "師走の四の陣"},
	    {inJapan(2027y / 1 / 1), 2027y / 1 / 1, 2026y / 12 / 28, 2027y / 1 / 1, 2027y / 2 / 1, "師走の四の陣"},
	    {inJapan(2027y / 1 / 3, 24h - 1s), 2027y / 1 / 3, 2026y / 12 / 28, 2027y / 1 / 1, 2027y / 2 / 1,
	     "師走の四の陣"},
	    {inJapan(2027y / 1 / 4), 2027y / 1 / 4, 2027y / 1 / 4, 2027y / 1 / 1, 2027y / 2 / 1, "睦月の一の陣"},
	    {inJapan(2028y / 2 / 29, 8h), 2028y / 2 / 29, 2028y / 2 / 28, 2028y / 2 / 1, 2028y / 3 / 1, "如月の四の陣"},
	};
	for (const auto& [time, day, monday, first, nextFirst, week] : cases) {
		EXPECT_EQ(calendar::getDay(time).begin, inJapan(day)) << time;
		EXPECT_EQ(calendar::getDay(time).end, inJapan(day, 24h) - 1) << time;
		EXPECT_EQ(calendar::getWeek(time).begin, inJapan(monday)) << time;
		EXPECT_EQ(calendar::getWeek(time).end, inJapan(monday, 7 * 24h) - 1) << time;
		EXPECT_EQ(calendar::getMonth(time).begin, inJapan(first)) << time;
		EXPECT_EQ(calendar::getMonth(time).end, inJapan(nextFirst) - 1) << time;
		EXPECT_EQ(calendar::getNameOfWeek(time), week) << time;
	}
}

TEST(CalendarTest, CountsOnWithoutAGap)
{
	for (std::int64_t time = inJapan(2026y / 1 / 1), end = inJapan(2029y / 1 / 1); time < end; time += 24 * 3600)
		for (const auto get : {calendar::getDay, calendar::getWeek, calendar::getMonth}) {
			const calendar::Period period = get(time), next = get(period.end + 1);
			ASSERT_EQ(next.number, period.number + 1);
			ASSERT_EQ(next.begin, period.end + 1);
		}
}

TEST(CalendarTest, ListsTheWeeksOfAMonth)
{
	const auto weeks = calendar::getWeeksOfMonth(inJapan(2027y / 1 / 15));
	ASSERT_EQ(weeks.size(), 5U);
	EXPECT_EQ(weeks.front().begin, inJapan(2026y / 12 / 28));
	EXPECT_EQ(weeks.back().begin, inJapan(2027y / 1 / 25));
}
