// Days, weeks and months as the game counts them: by the machine's own date, as the client shows it. All of it follows
// from a moment alone, in seconds since 1970. Where clocks change for the summer, a day has 23 or 25 hours.
//
// Every contest runs for one of these, and the next one begins with the next: the siege, the endless quest and the
// guild war for a week from Monday on, an event, the miles and the vote for a month.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace server::calendar {

struct Period {
	int number;              ///< those of one kind count on for ever
	std::int64_t begin, end; ///< the first second, and the last one
};

Period getDay(std::int64_t time);
Period getWeek(std::int64_t time);
Period getMonth(std::int64_t time);

/// The same hour so many days later, or earlier.
std::int64_t addDays(std::int64_t time, int days);

/// The weeks of which the month holds at least a day.
std::vector<Period> getWeeksOfMonth(std::int64_t time);

/// What the contests of a week are called, after the old name of the month in which it begins: "師走の四の陣".
std::string getNameOfWeek(std::int64_t time);

} // namespace server::calendar
